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

// The game's backend as all its clients see it: where it is, and who the player is there. Main thread.
class QuvoBackendService : public Singleton<QuvoBackendService> {
public:
    QuvoBackendService();

    std::string serverURL;
    // Both none until the start-up has built them.
    std::shared_ptr<DefaultAuthService> authService;
    std::shared_ptr<IHttpRequester> httpRequester;

    AuthIdentityToken authIdentityToken;
    std::string userID;
    // The guest who was registered in this run, until its profile goes up: the server has nothing of it.
    std::string newGuest;
    // The server's profile of this account has been looked at.
    bool isProfileLoaded = false;
    // Names the loaded game data to the backend.
    std::string& gamedataHash = PylonConfigDataManager::Instance().gamedataHash;

    // Holds a token, which may have expired.
    bool Authenticated() const { return authIdentityToken.IsValid(); }
    // Signed in without any provider: a guest.
    bool IsAnonymous() const;
    // Of the experiment that the loaded game data belongs to; "" when none is loaded.
    std::string LoadedExperimentName() const;
    std::string LoadedVariantName() const;

    void SignIn(AuthIdentityToken token, const std::string& user);
    // There is no account for now: the next AskAgain may find one.
    void SignOut();
    // Ends when the player leaves the account: an answer to what was asked before then belongs to another one.
    CancelScope account;

    // Has the backend renew the token. Never fails: then the one that is held stays.
    Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {});

    // Whoever got no answer to something that matters asks for another try, and hears when it is time for it: later and
    // later, as long as somebody asks for one more after each.
    void AskAgainLater();
    Event<> AskAgain;

private:
    Task<> Wait();

    bool isWaiting = false;
    double pause = 0;
    double lastTryEnds = 0;  // by the real time
};

}  // namespace brisklane
