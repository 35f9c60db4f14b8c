#pragma once

#include <optional>
#include <string>

#include "backend/sign_in/FacebookAuthentication.h"

namespace brisklane {

// The player at Facebook: signed in or not, and with which friends. Lives as long as the process.
class FacebookAuthManager {
public:
    // Again at each start, with the consent of that time.
    Task<> Initialize(bool userConsent);

    // None when the sign-in failed or the player cancelled it.
    Task<std::optional<FacebookCredentials>> LoginFB();
    void LogOut() { fbAuth.Disconnect(); }
    bool IsConnected() const { return fbAuth.IsConnected(); }
    // "" while signed out.
    std::string PlayerName() const;

    // Tells the backend who the player's friends there are.
    Task<> GetFriends();

private:
    void TakeAppLink(const std::string& link) const;
    static Log LogChannel();

    FacebookAuthentication fbAuth{LogChannel()};
};

}  // namespace brisklane
