#include "backend/accounts/QuvoAuthenticationManager.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/PreviousAccount.h"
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
namespace {

QuvoBackendService& Backend() { return QuvoBackendService::Instance(); }

}  // namespace

// --- start-up

void QuvoAuthenticationManager::AuthServiceInitialise() {
    QuvoBackendService& backend = Backend();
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
        [](const AuthUser& user, const AuthIdentityToken&) { AnalyticsWrapper::UpdateUserBackendID(user.ID); });
    std::exchange(linking, {}).request_stop();  // cancel requests of the previous service
    finding.reset();
    LogInfo("AuthServiceInitialise {}", backend.serverURL);
    LogInfo("**********AuthenticationManager AuthServiceInitialise {}", backend.authService->ToString());
}

// Wait for a search that is already running, because two searches would register two guests.
Task<> QuvoAuthenticationManager::LoadUserIdentity(std::stop_token stop) {
    if (!finding || finding->IsDone()) finding = AccountSearch::FindAccount(std::move(stop));
    return *finding;
}

Task<> QuvoAuthenticationManager::GuestAuthentication(std::stop_token stop,
                                                      std::function<void(const std::string&)> callback) {
    const std::string failure = AWAIT(AccountSearch::SignInAsGuest(std::move(stop)));
    if (callback) callback(failure);
}

// --- sign-in providers

struct QuvoAuthenticationManager::SignIn {
    std::string Provider;  // for logs
    AuthProviderCredentials (*Credentials)(const std::string& token);
    std::string Token;
    // Only Facebook provides a name, and an id by which friends find the player.
    std::optional<std::string> PlayerName = {};
    std::optional<std::string> SocialID = {};
};

void QuvoAuthenticationManager::LinkWithFacebook(const std::string& accessToken, const std::string& playerName,
                                                 const std::string& userID, Callback callback) {
    Link({"Facebook", AuthProviderCredentials::ForFacebook, accessToken, playerName, userID}, std::move(callback));
}
void QuvoAuthenticationManager::LinkWithApple(const std::string& identityToken, Callback callback) {
    Link({"Apple", AuthProviderCredentials::ForApple, identityToken}, std::move(callback));
}
void QuvoAuthenticationManager::LinkWithGoogle(const std::string& authCode, Callback callback) {
    Link({"Google", AuthProviderCredentials::ForGoogleSignIn, authCode}, std::move(callback));
}

Task<> QuvoAuthenticationManager::Link(SignIn signIn, Callback callback) {
    const std::string operation = "LinkWith" + signIn.Provider;
    LogInfo("{}", operation);
    AccountResult result = AccountResult::FAILED;
    bool ownedByAnother = false;
    // There may be no account yet, because the backend refused the last one or didn't reply.
    if (Backend().authService && !Backend().authService->User().IsValid()) AWAIT(LoadUserIdentity());
    try {
        const AuthProviderCredentials credentials = signIn.Credentials(signIn.Token);
        AWAIT(Backend().AuthService().ConnectProvider(credentials, linking.get_token()));
        result = AccountResult::ACCOUNT_LINKED;
    } catch (const ProviderAlreadyLinkedException&) {
        LogFailure(operation);
        ownedByAnother = true;
    } catch (const ProviderConflictException&) {
        LogFailure(operation);
        ownedByAnother = true;
    } catch (const std::exception&) {
        LogFailure(operation);
    }

    if (result == AccountResult::ACCOUNT_LINKED) {
        // Keep the name in the game if the provider has none.
        if (signIn.PlayerName && !signIn.PlayerName->empty())
            CatchAndLog("naming the player", [&] { RenamePlayer(*signIn.PlayerName); });
        AWAIT(AccountSearch::TakeIdentityToken());
        const bool ownsProfile = !PreviousAccount::Instance().IsUndecided();
        if (ownsProfile) RememberedLinks::RecordAccount(Backend().AuthService().User());
    } else if (ownedByAnother) {
        if (AWAIT(SwitchAccount(signIn))) result = AccountResult::ACCOUNT_LOGIN;
    }
    if (callback) callback(result);
    // After a switch to another account, `CloudProfileDataManager` does this once the outbox belongs to that account.
    if (signIn.SocialID && result == AccountResult::ACCOUNT_LINKED) LinkSocialID(*signIn.SocialID);
}

Task<bool> QuvoAuthenticationManager::SwitchAccount(SignIn signIn) {
    QuvoBackendService& backend = Backend();
    const std::shared_ptr<DefaultAuthService> service = backend.authService;
    const bool profileWasLoaded = backend.isProfileLoaded;
    const std::string operation = "LoginWith" + signIn.Provider;
    PreviousAccount& previous = PreviousAccount::Instance();
    if (!previous.IsUndecided()) AWAIT(previous.Settle());
    // Somebody else may be signing in, whose progress then replaces the current player's on this device.
    const WeakRef profiles = CloudProfileDataManager::Instance();
    if (profiles && !previous.IsUndecided() && RememberedLinks::WasEverLinked(backend.userID)) {
        const bool isSaved = AWAIT(profiles->SaveOnline());
        if (!isSaved) {
            LogWarning("{}: can't save the current player's progress online", operation);
            co_return false;
        }
    }
    if (service != backend.authService) co_return false;  // the game has restarted
    // As long as the previous account isn't settled, this device's progress or its place in the team belongs to it.
    const bool ownsProgress = !previous.IsUndecided() && !(previous.Exists() && previous.ProgressKept);
    try {
        if (ownsProgress) previous.Remember(service->Identity());
        // Somebody else may be signing in, and the previous player can return. What a guest buys goes to the new
        // account.
        if (RememberedLinks::WasEverLinked(Player().QuvoUserID)) OpenOrders::ChangeBuyer("", Player().QuvoUserID);
        service->Unload();
        backend.account.End();  // its profile must not be compared any more
        backend.isProfileLoaded = false;
        const AuthProviderCredentials credentials = signIn.Credentials(signIn.Token);
        AWAIT(service->LoginWithProvider(credentials, linking.get_token()));
    } catch (const std::exception&) {
        LogFailure(operation);
        if (service != backend.authService) co_return false;  // the game has restarted
        CatchAndLog("going back to the account", [&] {
            service->Leave();
            service->Load();
            if (ownsProgress) previous.Forget();
            backend.isProfileLoaded = profileWasLoaded;
            if (!profileWasLoaded) backend.RetryLater();
        });
        co_return false;
    }
    service->ForgetRefused();
    AWAIT(AccountSearch::TakeIdentityToken());
    co_return true;
}

void QuvoAuthenticationManager::LogoutWithFacebook(std::function<void(bool)> callback) {
    // Remove the social id only if the account was unlinked, because friends must still find a player who is linked.
    const auto onReply = [callback = std::move(callback)](bool unlinked) {
        if (unlinked)
            Outbox::Instance().Enqueue(OutboxKind::SocialUnlink, ToJson(UnlinkSocialIDRequestData{facebookProvider}));
        if (callback) callback(unlinked);
    };
    Logout(AuthProvider::Facebook, "LogoutWithFacebook", onReply);
}
void QuvoAuthenticationManager::LogoutWithApple(std::function<void(bool)> callback) {
    Logout(AuthProvider::Apple, "LogoutWithApple", std::move(callback));
}
void QuvoAuthenticationManager::LogoutWithGoogle(std::function<void(bool)> callback) {
    Logout(AuthProvider::GoogleSignIn, "LogoutWithGoogle", std::move(callback));
}

Task<> QuvoAuthenticationManager::Logout(AuthProvider provider, std::string operation,
                                         std::function<void(bool)> callback) {
    bool unlinked = false;
    try {
        AWAIT(Backend().AuthService().DisconnectProvider(provider, linking.get_token()));
        unlinked = true;
    } catch (const ProviderNotLinkedException&) {
        LogFailure(operation);
        unlinked = true;
    } catch (const std::exception& error) {
        LogWarning("{} Exception {}", operation, error.what());
    }
    if (unlinked && HasProvider(provider)) {  // the server had no link, but this device lists one
        AWAIT(Backend().RefreshIdentityToken());
    }
    if (callback) callback(unlinked);
}

bool QuvoAuthenticationManager::HasProvider(const AuthProvider& provider) const {
    return Backend().authService && Backend().authService->User().HasProvider(provider);
}

// Don't use the outbox, because the friends are sent again at each start.
void QuvoAuthenticationManager::SocialBefriend(int provider, std::vector<std::string> friendsId) {
    SendWithCallback({.Name = "SocialBefriend",
                      .Method = "POST",
                      .Path = "/v1.0/friends/social/befriend",
                      .Body = ToJson(SocialBefriendRequestData{std::move(friendsId), provider}),
                      .RefreshesToken = false},
                     [this](bool sent) {
                         if (sent) FriendsSent();
                     });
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

Task<> QuvoAuthenticationManager::DeleteUser(std::function<void(bool)> callback) {
    bool deleted = false;
    try {
        // If the player has left a guest for this account, the backend may still have the guest's data.
        if (AWAIT(PreviousAccount::Instance().SendDecision(false)) != Reply::None && AWAIT(GDPRDeleteRequest())) {
            Backend().AuthService().Delete();
            PreviousAccount::Instance().Forget();
            Backend().SignOut();
            OpenOrders::ChangeBuyer(Backend().userID, "");  // this account can't return for its goods
            Backend().userID.clear();
            deleted = true;
        }
    } catch (const std::exception& error) {
        LogWarning("DeleteUser Exception {}", error.what());
    }
    if (callback) callback(deleted);
}

// Also returns true if the backend doesn't know the player any more, because an earlier reply may have been lost.
Task<bool> QuvoAuthenticationManager::GDPRDeleteRequest() {
    GDPRDeleteDataRequest data;
    data.aaid = Player().IDFA;
    LogInfo("GDPRDeleteRequest called");
    const auto onReply = [](const HttpResponse& response) {
        LogInfo("GDPRDeleteRequest {}", ToText(response.IsSuccess()));
        LogInfo("GDPRDeleteRequest {}", response.Content);
    };
    co_return AWAIT(SendForReply({.Name = "GDPRDeleteRequest",
                                  .Method = "POST",
                                  .Path = "/v1.0/gdpr/delete",
                                  .Body = ToJson(data),
                                  .Proof = "{}",
                                  .OnReply = onReply})) == Reply::Accepted ||
        Backend().AuthService().IsStoredRefused();
}

}  // namespace brisklane
