#include "social/accounts/ConnectAccount.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

constexpr double secondsToSave = 0.1;

using Callback = QuvoAuthenticationManager::Callback;
using Link = std::function<void(Callback)>;

std::string NameOf(Authentication_Type network) {
    return boost::to_lower_copy(std::string(boost::describe::enum_to_string(network, "")));
}

AuthProvider ProviderOf(Authentication_Type network) { return AuthProvider(NameOf(network)); }

// Wraps `callback`. If linking succeeds, first saves the provider's id of the player in the profile.
using AssignId = void (UserData::*)(const std::string&);
Callback SaveIdWhenLinked(Callback callback, AssignId assign, const std::string& id) {
    return [callback = std::move(callback), assign, id](AccountResult result) {
        if (result == AccountResult::ACCOUNT_LINKED) (Player().*assign)(id);
        callback(result);
    };
}

bool IsSigningIn() {
    return CloudProfileDataManager::Instance() && CloudProfileDataManager::Instance()->SocialAuthInProgress;
}

// Returns an empty function if the player doesn't sign in.
Task<Link> SignInWithFacebook() {
    const std::optional<FacebookCredentials> credentials = AWAIT(SignInProviders().facebookAuthManager.LoginFB());
    if (!credentials) co_return Link();
    co_return Link([credentials](Callback callback) {
        AccountLinks().LinkWithFacebook(credentials->AuthToken, SignInProviders().facebookAuthManager.PlayerName(),
                                        credentials->UserID, std::move(callback));
    });
}

Task<Link> SignInWithGoogle() {
    const std::optional<GoogleSignIn::Credentials> credentials = AWAIT(SignInProviders().googleAuthManager.LogIn());
    if (!credentials) co_return Link();
    co_return Link([credentials](Callback callback) {
        AccountLinks().LinkWithGoogle(
            credentials->AuthToken,
            SaveIdWhenLinked(std::move(callback), &UserData::AssignGoogleUserId, credentials->UserID));
    });
}

Task<Link> SignInWithApple() {
    const std::optional<AppleCredentials> credentials = AWAIT(SignInProviders().appleAuthManager.LogIn());
    if (!credentials) co_return Link();
    co_return Link([credentials](Callback callback) {
        AccountLinks().LinkWithApple(
            credentials->Token,
            SaveIdWhenLinked(std::move(callback), &UserData::AssignAppleUserId, credentials->UserId));
    });
}

Task<Link> SignIn(Authentication_Type network) {
    switch (network) {
        case Authentication_Type::FACEBOOK:
            return SignInWithFacebook();
        case Authentication_Type::GOOGLE:
            return SignInWithGoogle();
        case Authentication_Type::APPLE:
            return SignInWithApple();
    }
    return FinishedTask(Link());
}

Task<std::optional<AccountResult>> SignInAndLink(Authentication_Type network) {
    const SignInScope underWay;
    CustomDataManager::Instance()->SyncPendingData();
    AWAIT(Delay(secondsToSave));
    const Link link = AWAIT(SignIn(network));
    if (!link) co_return std::nullopt;
    const TaskSource<AccountResult> outcome;
    link([outcome](AccountResult result) { outcome.SetResult(result); });
    co_return AWAIT(outcome.GetTask());
}

void OnAccountLinked(Authentication_Type network, AccountResult result) {
    if (network == Authentication_Type::FACEBOOK) SignInProviders().facebookAuthManager.GetFriends();
    ReportConnection(network, "connect");
    if (result == AccountResult::ACCOUNT_LOGIN) return RestartGame();
    RememberedLinks::Set(ProviderOf(network), true);
    // This may be the first account that the backend has given this device since the start.
    if (!Account().IsProfileLoaded()) CloudProfileDataManager::Instance()->DownloadProfileData();
}

void ShowFailure(bool now) { PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = now}); }

Task<> Connect(Authentication_Type network, std::function<void(bool)> answered) {
    const std::optional<AccountResult> result = AWAIT(SignInAndLink(network));
    if (result && result != AccountResult::FAILED) {
        // Drop the error popup of an earlier attempt if it hasn't opened yet.
        if (PopupManager::Instance()) PopupManager::Instance()->Withdraw(eGamePopups::NO_INTERNET_POPUP);
        OnAccountLinked(network, *result);
        if (result == AccountResult::ACCOUNT_LINKED) answered(true);
        co_return;
    }
    // Sign out, because stale credentials may have caused the failure. The next attempt then asks the player again.
    SignInProviders().LogOut(network);
    ShowFailure(result.has_value());
    answered(false);
}

bool IsLinkLost(Authentication_Type network) {
    const bool isFacebook = network == Authentication_Type::FACEBOOK;
    return RememberedLinks::Has(ProviderOf(network)) && !AccountLinks().HasProvider(ProviderOf(network)) &&
           (!isFacebook || SignInProviders().IsSignedInWithFacebook());
}

bool IsAccountReady() { return Account().IsAuthenticated() && Account().IsProfileLoaded(); }

Task<> ResumeAndRelink() {
    // Try again if signing in failed at the start or at the last return to the game.
    if (!IsAccountReady()) AWAIT(CloudProfileDataManager::Instance()->Resume());
    // Look at the links only now, because another profile may have been loaded.
    if (!IsAccountReady()) co_return;
    for (const Authentication_Type network : {Authentication_Type::FACEBOOK, Authentication_Type::GOOGLE}) {
        if (IsSigningIn() || !IsLinkLost(network)) continue;
        const std::optional<AccountResult> result = AWAIT(SignInAndLink(network));
        LogInfo("{}Login {}", network == Authentication_Type::FACEBOOK ? "Facebook" : "Google",
                result ? boost::describe::enum_to_string(*result, "") : "");
        // Forget the link if the player doesn't sign in, so that the game doesn't ask at each return.
        if (!result) RememberedLinks::Set(ProviderOf(network), false);
        if (!result || result == AccountResult::FAILED) continue;
        OnAccountLinked(network, *result);
        if (result == AccountResult::ACCOUNT_LOGIN) co_return;
    }
}

Task<bool> Unlink(Authentication_Type network) {
    const TaskSource<bool> reply;
    const auto onReply = [reply](bool unlinked) { reply.SetResult(unlinked); };
    if (network == Authentication_Type::FACEBOOK) AccountLinks().LogoutWithFacebook(onReply);
    if (network == Authentication_Type::GOOGLE) AccountLinks().LogoutWithGoogle(onReply);
    if (network == Authentication_Type::APPLE) AccountLinks().LogoutWithApple(onReply);
    return reply.GetTask();
}

Task<> Disconnect(std::function<void()> answered) {
    for (const Authentication_Type network :
         {Authentication_Type::FACEBOOK, Authentication_Type::GOOGLE, Authentication_Type::APPLE}) {
        if (Account().HasProvider(NameOf(network))) {
            // Send one request at a time, because each reply lists the remaining links.
            const bool unlinked = AWAIT(Unlink(network));
            if (!unlinked) {
                ShowFailure(true);
                break;
            }
            ReportConnection(network, "disconnect");
        }
        // Also sign out if the account isn't linked, so that the next sign-in asks who the player is.
        SignInProviders().LogOut(network);
        RememberedLinks::Set(ProviderOf(network), false);
    }
    answered();
}

}  // namespace

void ConnectAccount(Authentication_Type network, std::function<void(bool)> answered) {
    if (IsSigningIn()) return;
    if (Utility::CheckInternet()) {
        Connect(network, std::move(answered));
        return;
    }
    ShowFailure(true);
    answered(false);
}

void RepairAccount() {
    if (!CloudProfileDataManager::Instance() || IsSigningIn()) return;
    if (Utility::CheckInternet()) return void(ResumeAndRelink());
    Session().RetryLater();
}

void RepairAccountAtHub() {
    if (MainUI::Instance() && !IsAccountReady()) RepairAccount();
}

void DisconnectAccount(std::function<void()> answered) { Disconnect(std::move(answered)); }

void ReportConnection(Authentication_Type network, const std::string& status) {
    SocialConnectParameters parameters;
    parameters.Network = NameOf(network);
    parameters.Status = status;
    CustomAnalyticsEvent::LogEvent("social_connect",
                                   {{"network", parameters.Network.Get()},
                                    {"status", status},
                                    {"custom_data1", "{}"},
                                    {"custom_data2", "{}"},
                                    {"custom_data3", "{}"},
                                    {"custom_data4", "{}"}},
                                   eAnalyticsEventReportingType::Firebase);
    AnalyticsPostEventHelper::PostSocialConnectEvent(parameters);
}

}  // namespace brisklane
