#pragma once

#include <memory>
#include <stop_token>
#include <string>

#include "backend/identity/AuthRecords.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "foundation/network/HttpRequester.h"
#include "game_data/PylonConfigDataManager.h"

namespace brisklane {

class DefaultAuthService;

// The address of the backend and the player's account, for all clients. Main thread only.
class QuvoBackendService : public Singleton<QuvoBackendService> {
public:
    QuvoBackendService();

    std::string serverURL;
    // True if the backend has said that it can read requests that are compressed with gzip.
    bool readsGzip = false;
    // `authService` and `httpRequester` are `nullptr` until the start-up has created them.
    std::shared_ptr<DefaultAuthService> authService;
    std::shared_ptr<IHttpRequester> httpRequester;
    // Throws an IdentityNotAvailableException if there is no `authService` yet.
    DefaultAuthService& AuthService() const;

    AuthIdentityToken authIdentityToken;
    std::string userID;
    // The guest who was registered in this run, until the first upload. The server has no profile of such a guest.
    std::string newGuest;
    // True if the profile was compared with the server's copy.
    bool isProfileLoaded = false;
    std::string& gamedataHash = PylonConfigDataManager::Instance().gamedataHash;

    // True if there is a token, even if it has expired.
    bool Authenticated() const { return authIdentityToken.IsValid(); }
    // True for a guest, who is signed in but not linked to any provider.
    bool IsAnonymous() const;
    // The id of the game at the provider of the real sign-in. Empty if the backend accepts simulated sign-ins. Stored
    // on the device, so that it is also known after an offline start.
    std::string SignInClient() const;
    void SetSignInClient(const std::string& client);
    // The variant of the experiment that the loaded game data belongs to, or an empty string.
    std::string LoadedVariantName() const;

    void SignIn(AuthIdentityToken token, const std::string& user);
    // Call it when there is no valid account. The next `Retry` may find one.
    void SignOut();
    // Ends when the player leaves the account. Ignore replies to earlier requests then, because they are about another
    // account.
    CancelScope account;

    // Renews the token, and asks the backend who can return to the account. Signs out if the backend refuses the
    // account. Returns false if it doesn't reply. Then don't let the account change hands, because another device may
    // have linked it. Never throws.
    Task<bool> RefreshIdentityToken(std::stop_token stop = {});

    // Call `RetryLater` if an important request got no reply. It raises `Retry` when it is time to retry. The
    // pauses become longer as long as requests keep failing.
    void RetryLater();
    Event<> Retry;

private:
    Task<> Wait();

    bool isWaiting = false;
    double pause = 0;
    double lastTryEnds = 0;  // in `Clock::RealTime`
};

inline QuvoBackendService& Session() { return QuvoBackendService::Instance(); }

}  // namespace brisklane
