#pragma once

#include <stop_token>
#include <string>
#include <vector>

#include "foundation/logging/Log.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {

struct FacebookCredentials {
    std::string UserID;
    std::string AuthToken;
};

class FacebookAuthException : public Exception {
    using Exception::Exception;
};
// The social network could not be reached.
class NetworkErrorException : public Exception {
    using Exception::Exception;
};

// Gets the player's sign-in at Facebook. It must outlive its tasks. Main thread.
class FacebookAuthentication {
public:
    explicit FacebookAuthentication(Log log) : log(std::move(log)) {}

    bool IsConnected() const { return !credentials.AuthToken.empty(); }
    // Answers whether the network's kit is ready. Later calls only tell it the consent.
    Task<bool> Init(bool hasUserConsent);
    // For all that the kit sends from now on.
    void SetConsent(bool given) const;
    // Shows the network's sign-in unless the player is signed in. A cancelled one fails with an
    // OperationCanceledException.
    Task<FacebookCredentials> RequestCredentials(std::stop_token stop, std::vector<std::string> permissions);
    void Disconnect();

private:
    void Take(const FacebookSdk::AccessToken& token);
    void CheckLogin(const FacebookSdk::LoginResult& result) const;
    [[noreturn]] void Fail(const std::string& why) const;

    Log log;
    FacebookCredentials credentials;
};

}  // namespace brisklane
