#pragma once

#include <functional>
#include <string>
#include <vector>

#include "server/SignInProvider.h"
#include "server/framework/Router.h"

namespace server {

// The players, their links to accounts of sign-in providers, and their tokens. Every player starts as a guest.
//
// A device can have several players, one after the other. So a player can only lose an account by deleting it. A
// sign-in still leads to its account after the link was removed.
class Accounts {
public:
    // A shared server creates ids that no other server uses, so that a game that changes servers can't mistake two
    // players for one. A game's own server creates the same ids in every run of a script.
    //
    // Without a `signIn`, players sign in with any name.
    Accounts(Database& database, Router& router, bool isShared, SignInProvider* signIn);

    // Called before a player is deleted, outside of a transaction because it may take long.
    std::function<void(const std::string& player)> forgetReports = [](const std::string&) {};
    // Called before a player is deleted, while all their data still exists.
    std::vector<std::function<void(const std::string& player)>> beforeDelete;
    // Also deletes the player's former guests. Call it outside of a transaction, because it lets others continue in
    // between.
    void Delete(const std::string& player);
    // Returns the guests who have continued in this account, unless another device has used them since, and the player.
    std::vector<std::string> WithFormerGuests(const std::string& player);

    // Call it when a device changes to `account`. Does nothing if `former` isn't a guest.
    void RecordChange(const std::string& former, const std::string& account);

    // False if the player was ever linked to a sign-in.
    bool IsGuest(const std::string& player);
    // Returns the player with this identity token, or an empty string if the token isn't valid.
    std::string FindPlayer(const std::string& token);

private:
    struct Login {
        std::string provider;
        std::string user;

        std::string Hash() const;
        Login Simplified() const;  // in lower case, and without spaces around the name
    };

    Response Register(const Request& request);
    Response Refresh(const Request& request);
    Response LogIn(const Request& request);
    Response Connect(const Request& request);
    Response Disconnect(const Request& request);
    Response Rename(const Request& request);
    Response Delete(const Request& request);

    // Deletes the former guests of a player, and some of the player's own rows if there are many.
    void PrepareDeletion(const std::string& player);
    void DeleteRow(const std::string& player);
    void ReplaceNames();
    // Reads a token of the simulated sign-in dialog, "provider:user", or of the real one.
    Login ReadLogin(const Request& request) const;
    Login FindRealLogin(const Request& request) const;
    // Returns the provider in the path of a request, as in the database.
    std::string ProviderOf(const Request& request) const;
    std::string NewPlayer();
    // Returns the player who is linked to the provider's account, or was the last one to be. Empty if there is none.
    std::string FindOwner(const Login& login);
    // Keeps an existing link.
    void Link(const Login& login, const std::string& player);
    std::string NewIdentityToken(const std::string& player);
    std::string NewRefreshToken(const std::string& player);
    Response State(const std::string& player, const std::string& refreshToken);

    Database& database;
    const bool isShared;
    SignInProvider* const signIn;
    // The provider of links with Google in the database. Ids of a real sign-in are only unique for one issuer. The
    // slash keeps them apart from names: the provider of a name comes from the path of a request, so it has none. This
    // also protects the accounts if an earlier release is started.
    const std::string storedGoogle;
};

}  // namespace server
