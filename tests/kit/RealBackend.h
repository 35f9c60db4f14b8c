#pragma once

#include <string>

#include "engine/core/Value.h"
#include "engine/data/HttpClient.h"
#include "server/Services.h"

namespace kit {

// The real game server, with an empty database in the test's data folder. The game finds it at every address below
// brisklane.example. Create it in a WorldTest, before anything that sends requests.
//
//     kit::RealBackend services;
//     services.SetBehaviour("500", "/v1.0/profile");
class RealBackend : public server::Services {
public:
    RealBackend();
};

// Sends requests without the game, as another player or for the test itself. Each call waits for the reply.
class TestClient {
public:
    // Registers a guest.
    TestClient();
    // Gets a new token. Tokens expire after an hour of the game's clock.
    void RenewToken();

    // Sends a request with the player's token. The server accepts messages with the same id only once.
    engine::HttpResponse Request(const std::string& method, const std::string& path, const std::string& body = {},
                                 const std::string& messageId = {}) const;
    // Returns the JSON of a successful reply, otherwise null.
    engine::Value Get(const std::string& path) const;
    // Returns the status.
    int Post(const std::string& path, const std::string& body = {}) const;

    std::string id;
    std::string token;
    std::string refreshToken;

private:
    void ReadTokens(const engine::HttpResponse& state);
};

}  // namespace kit
