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

// Gets the player's sign-in with an Apple account, where the phone has that. It must outlive its tasks. Main thread.
class AppleSignInAuthentication {
public:
    explicit AppleSignInAuthentication(Log log) : log(std::move(log)) {}

    bool IsAvailable() const { return AppleSignIn::Instance().IsAvailable(); }
    bool IsConnected() const { return credentials.has_value(); }
    // Shows the phone's sign-in, unless there are credentials from before. Cancelling stops waiting for it.
    Task<AppleCredentials> RequestCredentials(std::stop_token stop);
    // The next request asks the player again. Fails on phones without such accounts.
    void Disconnect();

private:
    [[noreturn]] void Fail(const std::string& why) const;

    Log log;
    std::optional<AppleCredentials> credentials;
};

}  // namespace brisklane
