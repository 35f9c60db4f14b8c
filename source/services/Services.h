#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace services {

struct Exchange;
struct Route;
struct WebAnswer;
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
    void Behave(const std::string& order, const std::string& path = "/");
    // The same by a line: "500 /v1.0/profile". Also "region DE", where the players are found to be, and "clock +86400".
    void Obey(const std::string& line);

    // Hears of each exchange from now on; called by the threads that answer, one at a time.
    void Tell(std::function<void(const Exchange&)> listener);
    // All requests that it knows.
    const std::vector<Route>& Routes() const;
    // "POST /v1.0/profile 200" for what it answered last, oldest first.
    std::vector<std::string> Served() const;

private:
    WebAnswer TakeOrder(const WebRequest& request);

    struct Inside;
    std::unique_ptr<Inside> inside;
    std::string address;
};

// Publishes what a folder holds, in the folder of services, running or not, or takes a file of it back; GameData.h
// tells how. Games get it from the host. Answers what changes for players.
std::vector<std::string> PublishGameData(const std::filesystem::path& from, const std::filesystem::path& servicesFolder,
                                         const std::string& variant, const std::string& host);
std::vector<std::string> TakeBackGameData(const std::string& path, const std::filesystem::path& servicesFolder,
                                          const std::string& variant, const std::string& host);
// The documents that are published already, by their names.
std::map<std::string, std::string> PublishedDocuments(const std::filesystem::path& servicesFolder,
                                                      const std::string& variant);

}  // namespace services
