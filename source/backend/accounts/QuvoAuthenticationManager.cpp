#include "backend/accounts/QuvoAuthenticationManager.h"

#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/ProgressOwner.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/AuthErrors.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/BackendCall.h"
#include "backend/session/BackendRequester.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/AccountRecords.h"
#include "engine/core/Log.h"
#include "engine/core/OneLine.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/network/RequestMonitorHttpRequester.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/OpenOrders.h"
#include "game/utilities/Utility.h"

namespace brisklane {
// --- start-up

void QuvoAuthenticationManager::AuthServiceInitialise() {
    QuvoBackendService& backend = Session();
    if (backend.authService) backend.authService->Leave();  // ends requests that would change the new service's file
    const Log log(LogChannels::Console("auth", LogLevel::All));
    // Requests have their own timeouts. This limit is for requests that have to queue for too long.
    constexpr double longestWait = 60;
    backend.httpRequester = std::make_shared<BackendRequester>(
        std::make_shared<RequestMonitorHttpRequester>(std::make_shared<HttpRequester>(log), longestWait));
    const AuthServiceOptions options{
        .RefreshIdentityMargin = std::chrono::seconds(30),
        .Backend = AuthServiceOptions::HttpBackend{.Endpoint = backend.serverURL, .Requester = backend.httpRequester}};
    backend.authService = std::make_shared<DefaultAuthService>(log, options);
    backend.authService->OnIdentityVerified.Add(
        [service = backend.authService.get()](const AuthUser&, const AuthIdentityToken&) {
            Session().SetSignInClient(service->Identity().SignInClient);
        });
    std::exchange(linking, {}).request_stop();  // cancel requests of the previous service
    finding.reset();
    linkedAccount.reset();
    PreviousAccount::Instance().ReturnIfOwner();
    LogInfo("AuthServiceInitialise {}", backend.serverURL);
    LogInfo("**********AuthenticationManager AuthServiceInitialise {}", backend.authService->ToString());
}

// Wait for a search that is already running, because two searches would register two guests.
Task<> QuvoAuthenticationManager::LoadUserIdentity(std::stop_token stop) {
    if (!finding || finding->IsDone()) finding = AccountSearch::FindAccount(std::move(stop));
    return *finding;
}

Task<std::string> QuvoAuthenticationManager::GuestAuthentication(std::stop_token stop) {
    return AccountSearch::SignInAsGuest(std::move(stop));
}

// --- sign-in providers

struct QuvoAuthenticationManager::SignIn {
    std::string Provider;  // for logs
    AuthProviderCredentials (*Credentials)(const std::string& token);
    std::string Token;
};

// Only Facebook provides a name, and an id by which friends find the player.
Task<AccountResult> QuvoAuthenticationManager::LinkWithFacebook(std::string accessToken, std::string playerName,
                                                                std::string userID) {
    const AccountResult result = AWAIT(Link({"Facebook", AuthProviderCredentials::ForFacebook, accessToken}));
    // If the player changes to another account, `ChangeProgressOwner` does this.
    if (result != AccountResult::ACCOUNT_LINKED) co_return result;
    if (!playerName.empty()) CatchAndLog("naming the player", [&] { RenamePlayer(playerName); });
    LinkSocialID(userID);
    co_return result;
}
Task<AccountResult> QuvoAuthenticationManager::LinkWithApple(const std::string& identityToken) {
    return Link({"Apple", AuthProviderCredentials::ForApple, identityToken});
}
Task<AccountResult> QuvoAuthenticationManager::LinkWithGoogle(const std::string& authCode) {
    return Link({"Google", AuthProviderCredentials::ForGoogleSignIn, authCode});
}

Task<AccountResult> QuvoAuthenticationManager::Link(SignIn signIn) {
    const std::string operation = "LinkWith" + signIn.Provider;
    LogInfo("{}", operation);
    // There may be no account yet, because the backend refused the last one or didn't reply.
    if (Session().authService && !Session().authService->User().IsValid()) AWAIT(LoadUserIdentity());
    const bool isKnown = AWAIT(Session().RefreshIdentityToken());  // the account may have been linked in the meantime
    if (!isKnown) co_return AccountResult::FAILED;
    try {
        const AuthProviderCredentials credentials = signIn.Credentials(signIn.Token);
        bool isOwnedByAnother = false;
        try {
            AWAIT(Session().AuthService().ConnectProvider(credentials, linking.get_token()));
        } catch (const ProviderTakenException&) {
            LogFailure(operation);
            isOwnedByAnother = true;
        }
        if (isOwnedByAnother) {
            linkedAccount = AWAIT(Session().AuthService().LoginWithProvider(credentials, linking.get_token()));
            co_return AccountResult::ACCOUNT_LOGIN;
        }
    } catch (const std::exception&) {
        LogFailure(operation);
        co_return AccountResult::FAILED;
    }
    AWAIT(AccountSearch::TakeIdentityToken());
    RememberedLinks::RecordAccount(Session().AuthService().User());
    co_return AccountResult::ACCOUNT_LINKED;
}

Task<AccountChange> QuvoAuthenticationManager::EnterLinkedAccount(std::stop_token stop) {
    AccountChange change = AccountChange::Failed;
    try {
        change = AWAIT(ChangeAccount(std::exchange(linkedAccount, std::nullopt).value(), true, stop));
    } catch (const std::exception&) {
        LogFailure("EnterLinkedAccount");
    }
    if (change == AccountChange::Changed)
        Session().AuthService().ForgetRefused();
    else if (stop.stop_requested())
        change = AccountChange::Declined;  // after "Cancel", the player has no interest in errors
    co_return change;
}

bool QuvoAuthenticationManager::EnterLinkedAccountLater() {
    const AuthStoredIdentity account = std::exchange(linkedAccount, std::nullopt).value();
    if (!RememberedLinks::WasEverLinked(account.User.ID)) return false;
    Session().AuthService().StoreRefused(account);
    return true;
}

Task<bool> QuvoAuthenticationManager::LogoutWithFacebook() {
    const bool unlinked = AWAIT(Logout(AuthProvider::Facebook, "LogoutWithFacebook"));
    // Remove the social id only if the account was unlinked, because friends must still find a player who is linked.
    if (unlinked)
        Outbox::Instance().Enqueue(OutboxKind::SocialUnlink, ToJson(UnlinkSocialIDRequestData{facebookProvider}));
    co_return unlinked;
}
Task<bool> QuvoAuthenticationManager::LogoutWithApple() { return Logout(AuthProvider::Apple, "LogoutWithApple"); }
Task<bool> QuvoAuthenticationManager::LogoutWithGoogle() {
    return Logout(AuthProvider::GoogleSignIn, "LogoutWithGoogle");
}

Task<bool> QuvoAuthenticationManager::Logout(AuthProvider provider, std::string operation) {
    try {
        AWAIT(Session().AuthService().DisconnectProvider(provider, linking.get_token()));
    } catch (const ProviderNotLinkedException&) {
        LogFailure(operation);
    } catch (const std::exception& error) {
        LogWarning("{} Exception {}", operation, error.what());
        co_return false;
    }
    // The server may have had no link, although this device lists one.
    if (HasProvider(provider)) AWAIT(Session().RefreshIdentityToken());
    co_return true;
}

bool QuvoAuthenticationManager::HasProvider(const AuthProvider& provider) const {
    return Session().authService && Session().authService->User().HasProvider(provider);
}

// Don't use the outbox, because the friends are sent again at each start.
Task<> QuvoAuthenticationManager::SocialBefriend(int provider, std::vector<std::string> friendsId) {
    const bool sent = AWAIT(Send({.Name = "SocialBefriend",
                                  .Method = "POST",
                                  .Path = "/v1.0/friends/social/befriend",
                                  .Body = ToJson(SocialBefriendRequestData{std::move(friendsId), provider}),
                                  .RefreshesToken = false}));
    if (sent) FriendsSent();
}

// --- renaming and deleting

void QuvoAuthenticationManager::RenamePlayer(const std::string& name) {
    const SaveTransaction change;
    Player().PlayerName = OnOneLine(name);
    UpdatePlayerName(name, Utility::GetCountryCode());
}

void QuvoAuthenticationManager::UpdatePlayerName(const std::string& name, const std::string& countryCode) {
    if (name.empty()) return;
    const std::string body = ToJson(PlayerNameChangeRequestData{OnOneLine(name), countryCode});
    LogInfo("UpdatePlayerName request {}", body);
    const SaveTransaction change;
    Outbox::Instance().Enqueue(OutboxKind::PlayerName, body);
    // Replace a waiting `SocialProfile` message, because it contains the old name.
    if (!Outbox::Instance().Bodies(OutboxKind::SocialProfile).empty()) CreateSocialProfile();
}

void QuvoAuthenticationManager::CreateSocialProfile() {
    Outbox::Instance().Enqueue(OutboxKind::SocialProfile, ToJson(CreateSocialProfileRequestData{Player().PlayerName}));
}

void QuvoAuthenticationManager::LinkSocialID(const std::string& id) {
    Outbox::Instance().Enqueue(OutboxKind::SocialLink, ToJson(LinkSocialIDRequestData{id, facebookProvider}));
}

bool QuvoAuthenticationManager::IsDisconnected() const {
    return Session().authService && OwnerOf(Session().authService->User()) == ProgressOwner::Left;
}

Task<bool> QuvoAuthenticationManager::LeaveAccount() {
    const SignInScope underWay;
    try {
        const bool isSaved = AWAIT(SaveForNextPlayer());
        const std::string account = Session().userID;
        if (!isSaved || !RememberedLinks::CanReturnTo(Session().AuthService().User())) co_return false;
        OpenOrders::ChangeBuyer("", account);
        // First, because the game may be killed: as long as it knows the account, it gets the progress back.
        CustomDataManager::Instance()->Delete();
        ForgetAccount();
        co_return true;
    } catch (const std::exception& error) {
        LogWarning("LeaveAccount Exception {}", error.what());
    }
    co_return false;
}

Task<bool> QuvoAuthenticationManager::DeleteUser() {
    const SignInScope underWay;
    try {
        // If the player was a guest before, the backend must know, because it deletes the guest, too.
        const Reply settled = AWAIT(PreviousAccount::Instance().Settle());
        if (settled == Reply::None) co_return false;
        const bool isKnown = AWAIT(Session().RefreshIdentityToken());  // the player may have taken hours to confirm
        if (!isKnown || IsDisconnected()) co_return false;
        const bool deleted = AWAIT(GDPRDeleteRequest());
        if (!deleted) co_return false;
        OpenOrders::ChangeBuyer(Session().userID, "");  // this account can't return
        ForgetAccount();
        co_return true;
    } catch (const std::exception& error) {
        LogWarning("DeleteUser Exception {}", error.what());
    }
    co_return false;
}

void QuvoAuthenticationManager::ForgetAccount() {
    Session().SignOut();  // first, so that nothing is uploaded any more
    Session().AuthService().Delete();
    PreviousAccount::Instance().Forget();
    Session().userID.clear();
}

// Also returns true if the backend doesn't know the player any more, because an earlier reply may have been lost.
Task<bool> QuvoAuthenticationManager::GDPRDeleteRequest() {
    const GDPRDeleteDataRequest data{.aaid = Player().IDFA.Get()};
    LogInfo("GDPRDeleteRequest called");
    const auto onReply = [](const HttpResponse& response) {
        LogInfo("GDPRDeleteRequest {}", ToText(response.IsSuccess()));
        LogInfo("GDPRDeleteRequest {}", response.Content);
    };
    const Reply reply = AWAIT(SendForReply({.Name = "GDPRDeleteRequest",
                                            .Method = "POST",
                                            .Path = "/v1.0/gdpr/delete",
                                            .Body = ToJson(data),
                                            .Proof = "{}",
                                            .OnReply = onReply}));
    co_return reply == Reply::Accepted || Session().AuthService().IsStoredRefused();
}

}  // namespace brisklane
