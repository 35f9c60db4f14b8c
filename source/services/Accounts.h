#pragma once

#include <functional>
#include <string>
#include <vector>

#include "services/frame/Router.h"

namespace services {

// Who the players are: guests first, then linked to sign-in providers; and the tokens that prove it.
class Accounts {
public:
    Accounts(Store& store, Router& router);

    // Called with a player who is about to go for good, while everything of theirs still stands.
    std::vector<std::function<void(const std::string& player)>> leaving;

    // The player behind a valid identity token; else an empty text.
    std::string Whose(const std::string& token);

private:
    struct Login {
        std::string provider;
        std::string user;
    };

    Answer Register(const Request& request);
    Answer Refresh(const Request& request);
    Answer LogIn(const Request& request);
    Answer Connect(const Request& request);
    Answer Disconnect(const Request& request);
    Answer Rename(const Request& request);
    Answer Delete(const Request& request);

    // What the simulated sign-in sheet gives: "provider:user".
    static Login ReadLogin(const Request& request);
    std::string NewIdentityToken(const std::string& player);
    std::string NewRefreshToken(const std::string& player);
    Answer State(const std::string& player, const std::string& refreshToken);

    Store& store;
};

}  // namespace services
