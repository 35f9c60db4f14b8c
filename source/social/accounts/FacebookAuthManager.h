#pragma once

#include <optional>
#include <string>

#include "backend/sign_in/FacebookAuthentication.h"

namespace brisklane {

// Signs the player in to Facebook and loads the player's friends. Lives as long as the process.
class FacebookAuthManager {
public:
    Task<> Initialize(bool userConsent);

    // Tells the SDK that the game is open and who is playing, and reads the link that opened the game. Call this
    // whenever the SDK has started.
    static Task<> SetUpSdk();
    // Call this when another player is playing or the consent has changed.
    void ReportPlayer();

    // `std::nullopt` if the sign-in fails or is cancelled.
    Task<std::optional<FacebookCredentials>> LoginFB();
    void LogOut();
    bool IsConnected() const { return fbAuth.IsConnected(); }
    std::string PlayerName() const;

    // Reloads the player's friends into `FriendsCache` and sends their ids to the backend.
    Task<> GetFriends();
    // Asks a signed-in player for permission to read the list of friends, then loads it.
    Task<> RequestFriendsPermission();

private:
    static Log LogChannel();

    FacebookAuthentication fbAuth{LogChannel()};
};

}  // namespace brisklane
