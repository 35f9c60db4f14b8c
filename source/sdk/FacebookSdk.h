#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The social network's kit on the phone. It remembers who is logged in from run to run.
class FacebookSdk {
public:
    struct AccessToken {
        std::string UserId;
        std::string Token;
    };
    struct LoginResult {
        bool Cancelled = false;
        std::string Error;
        // What else the network says of it; may be empty.
        Value::Map ErrorDictionary = {};
        std::string RawResult = {};
    };

    static FacebookSdk& Instance();
    virtual ~FacebookSdk() = default;

    // Nothing else answers before it is done.
    virtual Task<> Init() = 0;
    virtual bool IsInitialized() const = 0;
    // None: the network may use everything. "LDU" limits it, for a country and a state by its own numbers.
    virtual void SetDataProcessingOptions(const std::vector<std::string>& options, int country = 0, int state = 0) = 0;

    // The kit's own screen covers the game (false), or has gone again (true).
    Event<bool> GameShown;

    // Shows the player its sign-in; who is signed in only answers what is asked beyond that.
    virtual Task<LoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) = 0;
    virtual bool IsLoggedIn() const = 0;
    // What the player has granted; false while signed out.
    virtual bool HasPermission(const std::string& permission) const = 0;
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;
    virtual void LogOut() = 0;

    // --- of who is logged in
    virtual std::string CurrentProfileName() const = 0;
    // The ids of the player's friends there; none without the permission "user_friends". Fails with an Exception.
    virtual Task<std::vector<std::string>> GetFriends() = 0;

    // --- what the network counts for its ads
    virtual void ActivateApp() = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void LogAppEvent(const std::string& name) = 0;
    // The link that opened the game, and the one that the player followed before installing it; "" for none.
    virtual Task<std::string> GetAppLink() = 0;
    virtual Task<std::string> FetchDeferredAppLink() = 0;
};

}  // namespace brisklane
