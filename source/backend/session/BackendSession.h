#pragma once

#include <memory>
#include <stop_token>
#include <string>

#include "backend/identity/AuthRecords.h"
#include "engine/core/Singleton.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

class DefaultAuthService;

// Where the game's backend is. Addresses of a scheme and a host, without a path.
struct BackendSettings {
    static constexpr const char* settingsId = "quvo.backend";

    std::string ProductionURL = "https://backend.brisklane.example";
    std::string DevelopmentURL = "https://dev.backend.brisklane.example";
};
BOOST_DESCRIBE_STRUCT(BackendSettings, (), (ProductionURL, DevelopmentURL))

// The one login that all clients of the game's backend share. Main thread.
class BackendSession : public Singleton<BackendSession> {
public:
    BackendSession();

    // The development address, until the first of the backend's components wakes.
    std::string serverURL;
    // Both none until the start-up has built them.
    std::shared_ptr<DefaultAuthService> authService;
    std::shared_ptr<IHttpRequester> httpRequester;

    AuthIdentityToken authIdentityToken;
    std::string userID;
    // The server's profile of this account has been looked at.
    bool isProfileLoaded = false;
    std::string gamedataHash;

    // Raised whenever the player leaves an account: what was asked before belongs to another one.
    int account = 0;

    // Has the backend renew the token. Never fails: then the session keeps the one that it has.
    Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {});
};

}  // namespace brisklane
