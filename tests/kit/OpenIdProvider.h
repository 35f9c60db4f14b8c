#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <string>

#include "engine/core/Value.h"
#include "tests/kit/LocalServer.h"

namespace kit {

// A small OpenID Connect provider on this machine, which believes everybody.
class OpenIdProvider {
public:
    explicit OpenIdProvider(LocalServer::Protocol protocol = LocalServer::Protocol::Http);

    // Lets a game server with data in this folder use the provider. `address` is the `ServerURL` of its games.
    void WriteSettings(const std::filesystem::path& folder, const std::string& address) const;
    std::string Issuer() const { return server.Address(); }

    // What the game asks for when it opens the page of the provider.
    struct Request {
        std::string redirect, challenge, nonce;
        std::string client = "the game";
    };
    // Signs in, and returns a code.
    std::string SignIn(const std::string& user, Request request);
    // Does the same in place of a browser that opens `address`. Returns the address to which it is sent back.
    std::string SignInAt(const std::string& address, const std::string& user);
    // Signs in for a game of this server, and returns its token for `connect`.
    std::string MakeToken(const std::string& user, const std::string& address);

    // Lets all codes expire.
    void ForgetCodes();

    // Changes the claims of the next tokens.
    std::function<void(engine::Value::Map& claims)> changeClaims = [](engine::Value::Map&) {};
    // If this is set, it is the reply to all games servers.
    std::optional<LocalServer::Response> failure;
    std::size_t CountExchanges() const { return server.Requests().size(); }

private:
    struct Grant {
        std::string user;
        Request request;
    };
    LocalServer::Response Exchange(const std::string& form);

    std::mutex lock;  // guards the member below
    std::map<std::string, Grant> grants;
    LocalServer server;
};

}  // namespace kit
