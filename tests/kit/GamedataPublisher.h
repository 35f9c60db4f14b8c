#pragma once

#include <map>
#include <mutex>
#include <string>

#include "engine/data/HostOverride.h"
#include "tests/kit/LocalServer.h"

namespace kit {

// A small game-data service: makes valid sets from a few texts and serves them over HTTPS, until a test meddles with an
// answer. Needs a data folder of the test's own: the game's settings there name this service.
class GamedataPublisher {
public:
    static constexpr const char* secret = "client-secret";
    using Texts = std::map<std::string, std::string>;

    GamedataPublisher();
    ~GamedataPublisher();

    // Makes a set, by default the one that players get from now on, and answers its key.
    std::string Publish(const Texts& documents, const std::string& variant = "default");
    // What a path that ends so answers from now on, in place of its file.
    void Meddle(const std::string& ending, LocalServer::Response answer);
    void SetBehaviour();
    void Put(const std::string& path, const std::string& body);
    std::string Address() const { return server.Address(); }

    // Writes the game's settings, with further members such as `"UseEncryption":true,`.
    void WriteSettings(const std::string& more = "") const;
    // How many files were asked for since the last call.
    int CountRequests();

private:
    LocalServer::Response Serve(const LocalServer::Request& request);

    std::mutex lock;
    Texts files;
    std::map<std::string, LocalServer::Response> meddled;
    std::size_t counted = 0;
    LocalServer server;
    const engine::HostOverride trust{LocalServer::Certificate()};
};

}  // namespace kit
