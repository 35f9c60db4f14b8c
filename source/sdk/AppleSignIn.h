#pragma once

#include <functional>
#include <string>

namespace brisklane {

// What the phone tells of a sign-in with an Apple account.
struct AppleUserInfo {
    std::string userId;
    std::string email;
    std::string displayName;
    std::string idToken;
    std::string error;
    bool userHasCancelled = false;
};

// Only phones of that maker have it.
class AppleSignIn {
public:
    // The result is not 0 when the player has signed in. It may come on any thread.
    using LoginCompleted = std::function<void(int result, const AppleUserInfo& info)>;

    static AppleSignIn& Instance();
    virtual ~AppleSignIn() = default;
    virtual bool IsAvailable() const = 0;
    virtual void SignIn(LoginCompleted completed) = 0;
};

}  // namespace brisklane
