#include "social/accounts/ConnectAccount.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Finally.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/SignInCover.h"

namespace brisklane {
namespace {

constexpr double secondsToSave = 0.1;

// `std::nullopt` if the player doesn't sign in.
using SignInResult = std::optional<AccountResult>;

std::string NameOf(Authentication_Type network) {
    return boost::to_lower_copy(std::string(boost::describe::enum_to_string(network, "")));
}

AuthProvider ProviderOf(Authentication_Type network) { return AuthProvider(NameOf(network)); }

bool IsSigningIn() {
    return CloudProfileDataManager::Instance() && CloudProfileDataManager::Instance()->SocialAuthInProgress;
}

Task<SignInResult> SignInWithFacebook() {
    const std::optional<FacebookCredentials> credentials = AWAIT(SignInProviders().facebookAuthManager.LoginFB());
    if (!credentials) co_return std::nullopt;
    co_return AWAIT(AccountLinks().LinkWithFacebook(
        credentials->AuthToken, SignInProviders().facebookAuthManager.PlayerName(), credentials->UserID));
}

Task<SignInResult> SignInWithGoogle(WeakRef<SignInCover> cover) {
    const bool isSilent = !cover;
    // Only the server knows which sign-in it accepts.
    if (!Account().IsAuthenticated()) AWAIT(AccountLinks().LoadUserIdentity());
    if (!Account().IsAuthenticated()) co_return AccountResult::FAILED;
    std::stop_token stop;
    if (cover && Account().HasRealSignIn()) stop = cover->OfferCancel("strSignInInBrowser");
    const std::optional<GoogleSignIn::Credentials> credentials =
        AWAIT(SignInProviders().googleAuthManager.LogIn(isSilent, stop));
    if (!credentials) co_return std::nullopt;
    if (cover) cover->WithdrawCancel();  // from now on, the sign-in may be linked to this account
    const AccountResult result = AWAIT(AccountLinks().LinkWithGoogle(credentials->AuthToken));
    if (result == AccountResult::ACCOUNT_LINKED)
        if (const auto* link = Session().AuthService().User().GetProviderLink(AuthProvider::GoogleSignIn))
            Player().AssignGoogleUserId(link->ID);
    co_return result;
}

Task<SignInResult> SignInWithApple() {
    const std::optional<AppleCredentials> credentials = AWAIT(SignInProviders().appleAuthManager.LogIn());
    if (!credentials) co_return std::nullopt;
    const AccountResult result = AWAIT(AccountLinks().LinkWithApple(credentials->Token));
    if (result == AccountResult::ACCOUNT_LINKED) Player().AssignAppleUserId(credentials->UserId);
    co_return result;
}

// Without a `cover`, the player hasn't asked for this. So it must not open the browser.
Task<SignInResult> SignIn(Authentication_Type network, WeakRef<SignInCover> cover = {}) {
    CustomDataManager::Instance()->SyncPendingData();
    AWAIT(Delay(secondsToSave));
    if (!CanSignInWith(network)) co_return std::nullopt;
    if (network == Authentication_Type::FACEBOOK) co_return AWAIT(SignInWithFacebook());
    if (network == Authentication_Type::GOOGLE) co_return AWAIT(SignInWithGoogle(cover));
    co_return AWAIT(SignInWithApple());
}

void OnAccountLinked(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) SignInProviders().facebookAuthManager.GetFriends();
    ReportConnection(network, "connect");
    RememberedLinks::Set(ProviderOf(network), true);
}

void ShowFailure(bool now) { PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = now}); }

// Drops the error popup of an earlier attempt if it hasn't opened yet.
void WithdrawFailure() {
    if (PopupManager::Instance()) PopupManager::Instance()->Withdraw(eGamePopups::NO_INTERNET_POPUP);
}

Task<> Connect(Authentication_Type network, std::function<void(bool)> answered) {
    std::optional<SignInScope> underWay(std::in_place);
    const WeakRef cover(&SignInCover::Show());
    const Finally uncovering([cover] {
        if (cover) cover->Object().Destroy();
    });
    const SignInResult result = AWAIT(SignIn(network, cover));
    AccountChange change = AccountChange::Failed;
    if (result == AccountResult::ACCOUNT_LOGIN && cover)
        change = AWAIT(AccountLinks().EnterLinkedAccount(cover->OfferCancel()));
    underWay.reset();

    if (change == AccountChange::Changed) {
        WithdrawFailure();
        ReportConnection(network, "connect");
        // The sign-ins with other networks may be those of the previous player.
        SignInProviders().LogOutFromAll(network);
        RestartGame();
    } else if (result == AccountResult::ACCOUNT_LINKED) {
        WithdrawFailure();
        OnAccountLinked(network);
        if (cover) cover->Object().Destroy();  // the account stays, so let the player go on
        answered(true);
        // The player may have played on another device while this one was open. Look now, because the coins for signing
        // in will change this device's progress, too.
        const WeakRef profiles = CloudProfileDataManager::Instance();
        AWAIT(profiles->DownloadProfileData());
        // "Thanks for connecting!" also means that the progress is safe.
        const bool isSaved = AWAIT(profiles->SaveOnline());
        if (isSaved && MainUI::Instance()) MainUI::Instance()->ShowSocialConnectReward();
    } else {
        // Sign out, so that the next attempt asks the player again. Stale credentials may have caused a failure.
        SignInProviders().LogOut(network);
        if (change == AccountChange::GameMissing)
            OneActionButtonPopup::Open({"strGameMissing", "strGameMissingMsg", "strOkay"}, {}, {.forceOpen = true});
        else if (Account().HasRealSignIn() && result == AccountResult::FAILED)
            OneActionButtonPopup::Open({"strSignIn", "strSignInFailed", "strOkay"}, {}, {.forceOpen = true});
        else if (change != AccountChange::Declined && !(Account().HasRealSignIn() && !result))
            ShowFailure(result.has_value());
        answered(false);
    }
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
        const SignInScope underWay;
        const SignInResult result = AWAIT(SignIn(network));
        LogInfo("{}Login {}", network == Authentication_Type::FACEBOOK ? "Facebook" : "Google",
                result ? boost::describe::enum_to_string(*result, "") : "");
        // Forget the link if the player doesn't sign in, so that the game doesn't ask at each return.
        if (!result || result == AccountResult::ACCOUNT_LOGIN) RememberedLinks::Set(ProviderOf(network), false);
        const bool isSomebodyElse = result == AccountResult::ACCOUNT_LOGIN && !AccountLinks().EnterLinkedAccountLater();
        if (isSomebodyElse) SignInProviders().LogOut(network);  // the next sign-in must ask who the player is
        if (result == AccountResult::ACCOUNT_LINKED) OnAccountLinked(network);
    }
}

Task<bool> Unlink(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) return AccountLinks().LogoutWithFacebook();
    if (network == Authentication_Type::GOOGLE) return AccountLinks().LogoutWithGoogle();
    return AccountLinks().LogoutWithApple();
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
    if (!Utility::CheckInternet()) {
        ShowFailure(true);
        return answered(false);
    }
    if (!IsSecondNetwork(network)) return void(Connect(network, std::move(answered)));
    const LanguageManager& texts = LanguageManager::Instance();
    ConfirmationPopup::Open(
        {texts.GetTextFromID(network == Authentication_Type::GOOGLE ? "strAddGoogle" : "strAddFacebook"),
         texts.GetFormattedText("strAddNetworkMsg", Player().PlayerName.Get(), Player().CurrentMatchThreeLevel.Get()),
         texts.GetTextFromID("strYes"), texts.GetTextFromID("strNo")},
        [network, answered = std::move(answered)](bool isOwner) {
            isOwner ? void(Connect(network, answered)) : answered(false);
        },
        {.forceOpen = true});
}

bool CanSignInWith(Authentication_Type network) {
    const bool isApple = network == Authentication_Type::APPLE;
    if (isApple && !SignInProviders().appleAuthManager.IsCurrentPlatformSupported()) return false;
    return network == Authentication_Type::GOOGLE || !Account().HasRealSignIn();
}

bool IsSecondNetwork(Authentication_Type network) {
    const AuthUser user = Session().authService ? Session().authService->User() : AuthUser();
    return !user.IsAnonymous() && !user.HasProvider(ProviderOf(network));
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
