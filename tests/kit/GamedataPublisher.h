#pragma once

#include <map>
#include <mutex>
#include <string>

#include "engine/data/HostOverride.h"
#include "tests/kit/LocalServer.h"

namespace kit {

// A small server for game data. It creates valid sets from a few texts and serves them over HTTPS. Needs a separate
// data folder for the test, because it writes settings that connect the game to this server.
class GamedataPublisher {
public:
    static constexpr const char* secret = "client-secret";
    using Texts = std::map<std::string, std::string>;

    GamedataPublisher();
    ~GamedataPublisher();

    // Creates a set and returns its key. All players, or those of the variant, get this set from now on.
    std::string Publish(const Texts& documents, const std::string& variant = "default");
    // Replaces the reply for all paths that end like this.
    void ReplaceReply(const std::string& ending, LocalServer::Response reply);
    // Undoes all calls of `ReplaceReply`.
    void RestoreReplies();
    void Put(const std::string& path, const std::string& body);
    std::string Address() const { return server.Address(); }

    // Writes the game's settings, with additional members such as `"UseEncryption":true,`.
    void WriteSettings(const std::string& more = "") const;
    // Returns the number of requests since the last call.
    int CountRequests();

private:
    LocalServer::Response Serve(const LocalServer::Request& request);

    std::mutex lock;
    Texts files;
    std::map<std::string, LocalServer::Response> replacedReplies;
    std::size_t counted = 0;
    LocalServer server;
    const engine::HostOverride trust{LocalServer::Certificate()};
};

}  // namespace kit
