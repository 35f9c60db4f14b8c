#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The Facebook SDK. It keeps the player logged in when the game is restarted.
class FacebookSdk {
public:
    struct AccessToken {
        std::string UserId;
        std::string Token;
    };
    struct LoginResult {
        bool Cancelled = false;
        std::string Error;
        Value::Map ErrorDictionary = {};
        std::string RawResult = {};
    };

    static FacebookSdk& Instance();
    virtual ~FacebookSdk() = default;

    // Wait for this before you call any other function.
    virtual Task<> Init() = 0;
    virtual bool IsInitialized() const = 0;
    // An empty list allows Facebook to use all data. "LDU" limits this. `country` and `state` are Facebook's own
    // numbers.
    virtual void SetDataProcessingOptions(const std::vector<std::string>& options, int country = 0, int state = 0) = 0;

    // Raised with false when an SDK screen covers the game, and with true when it has closed.
    Event<bool> GameShown;

    // Shows the login screen. If the player is already logged in, only asks for the missing permissions.
    virtual Task<LoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) = 0;
    virtual bool IsLoggedIn() const = 0;
    // False if the player is logged out.
    virtual bool HasPermission(const std::string& permission) const = 0;
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;
    virtual void LogOut() = 0;

    // --- the player who is logged in
    virtual std::string CurrentProfileName() const = 0;
    // The ids of the player's Facebook friends. Empty without the permission "user_friends". Throws an Exception on
    // failure.
    virtual Task<std::vector<std::string>> GetFriends() = 0;

    // --- analytics for Facebook's ads
    virtual void ActivateApp() = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void LogAppEvent(const std::string& name) = 0;
    // The link that opened the game, and the link that the player followed before installing it. Empty if there was
    // none.
    virtual Task<std::string> GetAppLink() = 0;
    virtual Task<std::string> FetchDeferredAppLink() = 0;
};

inline FacebookSdk& Facebook() { return FacebookSdk::Instance(); }

}  // namespace brisklane
