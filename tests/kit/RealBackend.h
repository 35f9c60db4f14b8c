#pragma once

#include <string>

#include "engine/core/Value.h"
#include "engine/data/HttpClient.h"
#include "server/Services.h"

namespace kit {

// The maker's real services on this machine, with a fresh database in the test's data folder. The game finds them at
// every address below brisklane.example. Make it in a WorldTest, before what asks it.
//
//     kit::RealBackend services;
//     services.SetBehaviour("500", "/v1.0/profile");
class RealBackend : public server::Services {
public:
    RealBackend();
};

// Somebody who asks the services without the game: a second player, or the test itself. Each call waits for its answer.
class TestClient {
public:
    // Registers a guest.
    TestClient();
    // Gets a new token: they expire after an hour of the game's clock.
    void ComeBack();

    // Answers status and body; sends the token of the player. The services take a message of the same id once.
    engine::HttpResponse Ask(const std::string& method, const std::string& path, const std::string& body = {},
                             const std::string& messageId = {}) const;
    // The answer's JSON; none unless it was a success.
    engine::Value Get(const std::string& path) const;
    // The status.
    int Post(const std::string& path, const std::string& body = {}) const;

    std::string id;
    std::string token;
    std::string refreshToken;

private:
    void Take(const engine::HttpResponse& state);
};

}  // namespace kit
