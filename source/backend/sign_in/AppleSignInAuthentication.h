#pragma once

#include <optional>
#include <stop_token>
#include <string>

#include "engine/core/Task.h"
#include "foundation/logging/Log.h"
#include "sdk/AppleSignIn.h"

namespace brisklane {

struct AppleCredentials {
    std::string UserId;
    std::string UserName;
    std::string UserEmail;
    std::string Token;
};

class AppleAuthException : public Exception {
    using Exception::Exception;
};

// Signs the player in with an Apple account, if the device supports it. Must outlive its tasks. Main thread only.
class AppleSignInAuthentication {
public:
    explicit AppleSignInAuthentication(Log log) : log(std::move(log)) {}

    bool IsAvailable() const { return AppleSignIn::Instance().IsAvailable(); }
    bool IsConnected() const { return credentials.has_value(); }
    // Shows the system's sign-in dialog, or returns the credentials of an earlier sign-in. `stop` only ends the
    // waiting.
    Task<AppleCredentials> RequestCredentials(std::stop_token stop);
    // Forgets the credentials, so that the next request asks the player again. Throws on devices without Apple sign-in.
    void Disconnect();

private:
    [[noreturn]] void Fail(const std::string& why) const;

    Log log;
    std::optional<AppleCredentials> credentials;
};

}  // namespace brisklane
