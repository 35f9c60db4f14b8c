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

// Everything that the maker runs for the game's players, behind one address and over one database. It answers on its
// own threads for as long as it lives, on the game's clock.
class Services {
public:
    // All that it keeps lies in the folder. Port 0 takes one that is free. A shared one serves many games: it obeys
    // whatever line is posted to "/control" from this machine, and never begins anew in place of what it can't read.
    explicit Services(const std::filesystem::path& folder, const std::string& host = "127.0.0.1", int port = 0,
                      bool isShared = false);
    ~Services();

    // "127.0.0.1:8480", with TLS and without.
    const std::string& Address() const { return address; }
    // Has this process find the maker's hosts here, unless its settings lead them elsewhere.
    void LeadHostsHere();
    // Whether that is due: the game's backend has one of those hosts, and no settings lead to it.
    static bool AreDueFor(const std::string& backend);

    // How it behaves from now on, for all paths or those that begin like this, whatever was said of them before: "up",
    // "offline", "slow" or "slow:SECONDS", "garbage", "lost" for answers that get lost on their way, "page" or
    // "page:404" for the page of somebody in between, or a status such as "401" or "500". "once:404" spoils the next
    // answer of each path. The line is that of this process. Throws for another word.
    void SetBehaviour(const std::string& order, const std::string& path = "/");
    // The same by a line: "500 /v1.0/profile". Also "region DE", where the players are found to be, and "clock +86400".
    void Obey(const std::string& line);

    // Hears of each exchange from now on; called by the threads that answer, one at a time.
    void Tell(std::function<void(const Exchange&)> listener);
    const std::vector<Route>& Routes() const;
    // "POST /v1.0/profile 200" for what it answered last, oldest first.
    std::vector<std::string> Served() const;

private:
    WebResponse TakeOrder(const WebRequest& request);

    struct Inside;
    std::unique_ptr<Inside> inside;
    std::string address;
};

// A change to the game data that players get. It works whether the services are running or not.
struct GameDataChange {
    // Adds the documents (*.json) of a folder, the texts in its levels/ and stages/ and the files of season_pass/ to
    // the published ones. LANGUAGES_CONFIG.json is added text by text.
    std::filesystem::path publish = {};
    // Published files such as "levels/12.txt", or "all".
    std::vector<std::string> takeBack = {};
    // The players: those of a variant of an experiment, or all.
    std::string variant = "default";
};
// Games get the files from the host. Returns a line for each file that changes for players.
std::vector<std::string> ChangeGameData(const GameDataChange& change, const std::filesystem::path& servicesFolder,
                                        const std::string& host);
// The published files that players of this build would have after the change, by variant and path.
std::map<std::string, std::map<std::string, std::string>> PreviewGameData(const GameDataChange& change,
                                                                          const std::filesystem::path& servicesFolder);

}  // namespace server
