#pragma once

#include <optional>
#include <string>

#include "backend/sign_in/FacebookAuthentication.h"

namespace brisklane {

// The player at Facebook: signed in or not, and with which friends. Lives as long as the process.
class FacebookAuthManager {
public:
    // Called again at each start of the game, with the consent that holds then.
    Task<> Initialize(bool userConsent);

    // What every start of the kit begins with: the game is open, who plays, and which link led here.
    static Task<> GreetSdk();
    // Somebody else plays than at the start, or has changed the consent.
    void ReportPlayer();

    // No credentials when the sign-in failed or the player cancelled it.
    Task<std::optional<FacebookCredentials>> LoginFB();
    void LogOut();
    bool IsConnected() const { return fbAuth.IsConnected(); }
    // "" while signed out.
    std::string PlayerName() const;

    // Reads the player's friends anew into the FriendsBook and tells the backend who they are.
    Task<> GetFriends();
    // Has a player who is signed in there, but keeps the friends to themselves, asked for them again.
    Task<> AskForFriends();

private:
    static Log LogChannel();

    FacebookAuthentication fbAuth{LogChannel()};
};

}  // namespace brisklane
