#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace server {

struct Exchange;
struct Route;
struct WebResponse;
struct WebRequest;

// The game server: handles all requests of the game on one address. It runs on its own threads until it is destroyed,
// and uses the game's clock.
class Services {
public:
    // Stores all data in the folder. Port 0 picks a free port.
    //
    // A shared server serves many games. It executes the commands of `SendCommand`. If its database can't be read, it
    // throws instead of starting with an empty one. Other servers only accept requests from this process, after
    // `RedirectHostsHere`, because other users of the computer could reach them, too.
    explicit Services(const std::filesystem::path& folder, const std::string& host = "127.0.0.1", int port = 0,
                      bool isShared = false);
    ~Services();

    // The address of the provider with which players sign in. It is in "sign-in.json" in the folder. Without this file,
    // it is empty, and anybody who types a name gets the account of that name.
    std::string SignInIssuer() const;
    // For example "127.0.0.1:8480". Accepts connections with and without TLS.
    const std::string& Address() const { return address; }
    // Redirects this process from the publisher's hosts to this server. Redirections in the settings take precedence.
    void RedirectHostsHere();
    // True if the game needs `RedirectHostsHere`: its backend is one of the publisher's hosts, and isn't redirected
    // yet.
    static bool NeedsRedirect(const std::string& backend);

    // Simulates faults for all paths that start with `path`. Replaces earlier orders for these paths.
    //
    //     up                            normal replies
    //     offline, slow, slow:SECONDS   a bad connection, only for this process
    //     garbage                       replies with invalid JSON
    //     lost                          handles requests, but the client doesn't get the reply
    //     page, page:404                an HTML page, such as from a proxy
    //     401, 500                      this status
    //     once:404                      affects only the next reply of each path
    //
    // Throws if the order is unknown, or if it asks for a bad connection before `RedirectHostsHere` was called.
    void SetBehaviour(const std::string& order, const std::string& path = "/");
    // Executes a command, and returns its result, which may be empty:
    //
    //     export PLAYER        returns all data of a player as JSON
    //     delete PLAYER        does what "Delete profile" does in the game
    //     region DE            sets the country whose privacy laws apply to all players
    //     clock +86400         moves the clock by this many seconds
    //     500 /v1.0/profile    calls `SetBehaviour`
    std::string Execute(const std::string& line);

    // The server's threads call the listener after each request, one at a time.
    void SetListener(std::function<void(const Exchange&)> listener);
    const std::vector<Route>& Routes() const;
    // The latest requests, such as "POST /v1.0/profile 200", oldest first.
    std::vector<std::string> RecentRequests() const;

private:
    bool HasSecret(const WebRequest& request, const std::string& header) const;
    WebResponse HandleControlRequest(const WebRequest& request);

    struct Impl;
    std::unique_ptr<Impl> impl;
    std::string address;
};

// Lets the shared server that runs with this folder execute a command, and returns the result. Only users who may read
// the folder can do this: it contains a secret that the server expects.
std::string SendCommand(const std::string& line, const std::filesystem::path& folder);

// A change to the published game data. It works whether the game server is running or not.
struct GameDataChange {
    // Publishes the documents (*.json) of this folder, the texts in its levels/ and stages/, and the files in its
    // season_pass/. LANGUAGES_CONFIG.json is merged text by text.
    std::filesystem::path publish = {};
    // Withdraws published files such as "levels/12.txt", or "all".
    std::vector<std::string> takeBack = {};
    // The players who get the change: a variant of an experiment, or "default" for all.
    std::string variant = "default";
};
// `host` is the address from which games download the files. Returns a text for each file that changes for players,
// with the changed values of documents.
std::vector<std::string> ChangeGameData(const GameDataChange& change, const std::filesystem::path& servicesFolder,
                                        const std::string& host);
// Returns the published files that players of this build would have after the change, by variant and path.
std::map<std::string, std::map<std::string, std::string>> PreviewGameData(const GameDataChange& change,
                                                                          const std::filesystem::path& servicesFolder);

}  // namespace server
