#pragma once

#include <functional>
#include <string>
#include <vector>

#include "server/framework/Router.h"

namespace server {

// Who the players are: guests first, then linked to sign-in providers; and the tokens that prove it.
class Accounts {
public:
    // A shared server gives its players ids that no other server gives. Otherwise a game that changes servers would
    // take two players for one. A game's own server gives the same ids in every run of a script.
    Accounts(Database& database, Router& router, bool isShared);

    // Called with a player who is about to go for good, while everything of theirs still stands.
    std::vector<std::function<void(const std::string& player)>> leaving;

    // The player behind a valid identity token; else an empty text.
    std::string Whose(const std::string& token);

private:
    struct Login {
        std::string provider;
        std::string user;
    };

    Response Register(const Request& request);
    Response Refresh(const Request& request);
    Response LogIn(const Request& request);
    Response Connect(const Request& request);
    Response Disconnect(const Request& request);
    Response Rename(const Request& request);
    Response Delete(const Request& request);

    // What the simulated sign-in sheet gives: "provider:user".
    static Login ReadLogin(const Request& request);
    std::string NewIdentityToken(const std::string& player);
    std::string NewRefreshToken(const std::string& player);
    Response State(const std::string& player, const std::string& refreshToken);

    Database& database;
    const bool isShared;
};

}  // namespace server
