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
class NetworkErrorException : public Exception {
    using Exception::Exception;
};

// Signs the player in with Facebook. Must outlive its tasks. Main thread only.
class FacebookAuthentication {
public:
    explicit FacebookAuthentication(Log log) : log(std::move(log)) {}

    bool IsConnected() const { return !credentials.AuthToken.empty(); }
    // Returns true if the Facebook SDK is ready. Later calls only set the consent.
    Task<bool> Init(bool hasUserConsent);
    // Applies to everything that the SDK sends from now on.
    void SetConsent(bool given) const;
    // Shows Facebook's sign-in, unless the player is signed in. Throws OperationCanceledException if the player cancels
    // it.
    Task<FacebookCredentials> RequestCredentials(std::stop_token stop, std::vector<std::string> permissions);
    void Disconnect();

private:
    void SetToken(const FacebookSdk::AccessToken& token);
    void CheckLogin(const FacebookSdk::LoginResult& result) const;
    [[noreturn]] void Fail(const std::string& why) const;

    Log log;
    FacebookCredentials credentials;
};

}  // namespace brisklane
