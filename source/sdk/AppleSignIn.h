#pragma once

#include <functional>
#include <string>

namespace brisklane {

struct AppleUserInfo {
    std::string userId;
    std::string email;
    std::string displayName;
    std::string idToken;
    std::string error;
    bool userHasCancelled = false;
};

// Only available on Apple devices.
class AppleSignIn {
public:
    // `result` isn't 0 if the player has signed in. May be called on any thread.
    using LoginCompleted = std::function<void(int result, const AppleUserInfo& info)>;

    static AppleSignIn& Instance();
    virtual ~AppleSignIn() = default;
    virtual bool IsAvailable() const = 0;
    virtual void SignIn(LoginCompleted completed) = 0;
};

}  // namespace brisklane
