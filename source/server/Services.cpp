/*
 * Passes the game's HTTP requests from a web server to a router, in which the parts of the game
 * server handle them. Impl owns these parts, the database they share and the secret that callers
 * must know. A shared server publishes its address and secret in a control file; SendCommand reads
 * it and posts a line to /control, where Execute runs it. Simulated faults go two ways: bad
 * connections to HostOverride, false replies to the router. The functions for game data at the end
 * work on the folder directly, without a server.
 */
#include "server/Services.h"

#include <boost/algorithm/string/classification.hpp>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <sstream>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/core/Json.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Records.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "engine/data/HttpClient.h"
#include "engine/scene/ReadText.h"
#include "server/Accounts.h"
#include "server/Campaigns.h"
#include "server/GameData.h"
#include "server/Location.h"
#include "server/Pages.h"
#include "server/Profiles.h"
#include "server/Reports.h"
#include "server/framework/DiskSpace.h"
#include "server/framework/Tokens.h"
#include "server/social/Contest.h"
#include "server/social/Friends.h"
#include "server/social/Gifts.h"
#include "server/social/Leaderboards.h"
#include "server/social/SeasonPasses.h"
#include "server/social/TeamChests.h"

namespace server {
namespace {

// All hosts of the publisher are in this domain.
constexpr const char* domain = ".brisklane.example";
constexpr const char* certifiedNames = "DNS:*.brisklane.example,DNS:localhost,IP:127.0.0.1";
constexpr double slowSeconds = 3;  // shorter than the game's timeout
// Limits for the simulated clock, because timestamps far from today can't be compared or shown correctly.
constexpr std::chrono::sys_days earliest{std::chrono::year(1970) / 1 / 2}, latest{std::chrono::year(2100) / 1 / 1};

// The only changes that players can make while the disk is nearly full.
constexpr std::string_view changesOnFullDisk[] = {"POST /v1.0/auth/refresh", "POST /v1.0/profile",
                                                  "POST /v1.0/gdpr/delete"};

constexpr const char* controlFile = "control.json";
// The content of that file, which exists while a shared server runs. Only the owner can read it.
struct Control {
    std::string address, secret;
};
BOOST_DESCRIBE_STRUCT(Control, (), (address, secret))

constexpr const char* page = "<!DOCTYPE html><html><body>We will be back soon.</body></html>";

// SetBehaviour sends unknown orders here, too, so the message lists what is accepted. Requiring
// three digits keeps out signs and numbers too large for std::stoi.
int ReadStatus(const std::string& word) {
    if (word.size() != 3 || !std::all_of(word.begin(), word.end(), boost::is_digit()))
        throw FormatException(
            "expected export, delete, region, clock, up, offline, slow, garbage, lost, page or a status, not " + word);
    return std::stoi(word);
}

// Takes seconds, for example "+86400".
void MoveClock(const std::string& words) {
    // The length of the permitted period: 47481 days or 4102358400 seconds. A longer step would
    // leave the period from wherever the clock stands in it. Rejecting it here also keeps the
    // addition below from overflowing.
    constexpr std::int64_t whole = std::chrono::seconds(latest - earliest).count();
    // Skips a leading plus sign: "+86400" becomes "86400", while "-60" stays as it is.
    const std::chrono::seconds by(ReadWholeNumber(words.substr(words.starts_with('+')), -whole, whole));
    const auto then = Clock::UtcNow() + by;
    if (then < earliest || then > latest) throw FormatException("The clock must stay between 1970 and 2100");
    Clock::MoveWallClock(by);
}

}  // namespace

// The order of the members matters: those that get the database, the router or accounts are
// declared after them, and the web server comes after what its handlers use. Destruction runs in
// reverse, so the web server goes before the router and the database.
struct Services::Impl {
    Impl(const std::filesystem::path& folder, bool isShared)
        : folder(folder),
          isShared(isShared),
          database(folder / "services.db",
                   isShared ? Database::IfUnreadable::Fail : Database::IfUnreadable::StartEmpty),
          signIn(SignInProvider::Load(folder)),
          accounts(database, router, isShared, signIn.get()),
          gameData(folder / "gamedata"),
          reports(folder / "reports", router, isShared),
          certificate(ServerCertificate::LoadOrCreate(folder, certifiedNames)) {
        router.AddOpen("GET /", {"Checks the connection. The game repeats this every 3 to 30 seconds."},
                       [](const Request&) { return Response(); });
        // The router has to call this in a transaction, because IsDiskFull reads the database.
        // Names are compared first, so the permitted changes don't cost a query.
        router.beforeChange = [this](const Route& route) {
            if (std::ranges::count(changesOnFullDisk, route.name) == 0 && IsDiskFull()) throw RequestError(diskFull);
        };
        // Reports are files, so deleting rows doesn't remove them. The callback is set here
        // because reports is created after accounts.
        accounts.forgetReports = [this](const std::string& player) { reports.Forget(player); };
        gameData.AddRoutes(router);  // last, because its paths match nearly everything
    }

    // Call it in a transaction. Always false for a game's own server, because only its player uses that disk.
    bool IsDiskFull(double reserves = 1) {
        if (!isShared) return false;
        // The database reuses the space of deleted rows.
        const auto unused =
            database.Row("SELECT freelist_count * page_size AS bytes FROM pragma_freelist_count, pragma_page_size");
        return IsDiskNearlyFull(folder, static_cast<std::uintmax_t>(unused->Integer("bytes")), reserves);
    }

    // Also accepts a player who only has reports: a restored backup doesn't know those who registered later.
    void CheckPlayer(const std::string& player) {
        // A row with a rival is rejected even if there are reports for this id, because they are
        // only searched if there is no row. A command without an id passes an empty one, for which
        // Has returns false.
        const auto known = database.Row("SELECT rival FROM players WHERE id = ?", {player});
        if (known ? known->Has("rival") : !reports.Has(player)) throw Exception("There is no player " + player);
    }
    void Delete(const std::string& player) {
        {
            const Database::ReadTransaction snapshot(database);
            CheckPlayer(player);
        }
        accounts.Delete(player);
    }
    // Returns all rows that refer to the player, by table, and the player's reports.
    std::string Export(const std::string& player) {
        // The check and the queries see the same state of the database, even if other threads
        // change it meanwhile. The report files aren't part of this snapshot.
        const Database::ReadTransaction snapshot(database);
        CheckPlayer(player);
        Value::Map data{{"id", player}};
        std::vector<Fields> columns = database.ReferencesTo("players");
        columns.emplace(columns.begin(), Value::Map{{"table", "players"}, {"column", "id"}});
        for (const Fields& place : columns) {
            const std::string table = place.Text("table"), name = place.Text("column");
            if (table == "identity_tokens") continue;
            Value::List rows;
            // SQL can't bind the names of tables and columns, so they become part of the text. The
            // id comes from the command, and is bound.
            for (const Fields& row : database.Rows(fmt::format("SELECT * FROM {} WHERE {} = ?", table, name), {player}))
                rows.push_back(row.All());
            // The key contains the column because a table can refer to players more than once. A
            // row with the player in two columns appears under both.
            if (!rows.empty()) data.Set(table + "." + name, rows);
        }
        // The stored lines are JSON already, so they are inserted as text. For this, the last
        // brace is cut off: {"id":"a"} becomes {"id":"a","reports":[...]}. The comma fits because
        // data contains at least the id.
        const std::string tables = WriteJson(data);
        return fmt::format("{},\"reports\":[{}]}}", tables.substr(0, tables.size() - 1),
                           fmt::join(reports.Find(accounts.WithFormerGuests(player)), ",\n"));
    }

    const std::filesystem::path folder;
    const bool isShared;
    Database database;
    Router router{database};
    const std::unique_ptr<SignInProvider> signIn;  // `nullptr` if players sign in with any name
    Accounts accounts;
    Profiles profiles{database, router, accounts, [this](double reserves) { return IsDiskFull(reserves); }};
    const GameData gameData;
    SimulatedPlayers simulation{database, gameData};
    Teams teams{database, router, accounts, simulation};
    Gifts gifts{database, router, teams, simulation};
    SeasonPasses passes{database, router, teams, simulation};
    Leaderboards leaderboards{database, router, simulation};
    Friends friends{database, router, simulation, leaderboards};
    Contests contests{database, router, teams, simulation};
    TeamChests chests{database, router, teams};
    Campaigns campaigns{router};
    Pages pages{folder / "pages", router};
    Location location{router};
    Reports reports;
    const ServerCertificate certificate;
    Control control;
    std::unique_ptr<WebServer> server;
    std::unique_ptr<HostOverride> hostOverride;
};

Services::Services(const std::filesystem::path& folder, const std::string& host, int port, bool isShared)
    : impl(std::make_unique<Impl>(folder, isShared)) {
    // Comes before the web server, because its handlers compare this secret with that of requests.
    impl->control.secret = NewSecret();
    impl->server = std::make_unique<WebServer>(
        host, port, impl->certificate,
        [this](const std::string& method, const std::string& path) { return impl->router.LimitsOf(method, path); },
        [this, isShared](const WebRequest& request) -> WebResponse {
            // Control requests bypass the router, so a simulated fault for "/" can't block the
            // order "up" that ends it.
            if (isShared && request.method == "POST" && request.path == "/control")
                return HandleControlRequest(request);
            if (!isShared && !HasSecret(request, HostOverride::secretHeader) && !Pages::IsRequested(request))
                return {.status = 403, .body = {}};
            return impl->router.Serve(request);
        });
    const bool isIPv6 = host.find(':') != host.npos;
    address = fmt::format("{}:{}", isIPv6 ? "[" + host + "]" : host, impl->server->Port());
    impl->control.address = address;
    // Comes last, because port 0 becomes a real port only with the web server, and commands may
    // arrive as soon as the file exists.
    if (isShared) ReplaceFile(folder / controlFile, ToJson(impl->control));
}
Services::~Services() {
    // A destructor must not throw, so a failure to delete the file is ignored. The file goes while
    // the web server still exists, so that new commands don't find an address without a server.
    std::error_code ignored;
    if (impl->isShared) std::filesystem::remove(impl->folder / controlFile, ignored);
}

void Services::RedirectHostsHere() {
    impl->hostOverride = std::make_unique<HostOverride>(impl->certificate.Certificate(), impl->control.secret);
    impl->hostOverride->Redirect(std::string("*") + domain, address);
}

bool Services::NeedsRedirect(const std::string& backend) {
    // The domain starts with a dot, so a host such as "mybrisklane.example" doesn't match.
    return HostOverride::HostOf(backend).ends_with(domain) && !HostOverride::Find(backend);
}

// Splits an order into what happens to the connection and what the router replies. Both parts
// start out normal and replace what the path had, so "slow" also ends an earlier false reply, and
// "up" ends both kinds of fault. For example, "once:404" sets isOnce and leaves "404", which
// becomes the status.
void Services::SetBehaviour(const std::string& order, const std::string& path) {
    constexpr std::string_view onceEach = "once:";
    const bool isOnce = order.starts_with(onceEach);
    const std::string how = isOnce ? order.substr(onceEach.size()) : order;
    HostOverride::Connection line;
    std::optional<Router::Behaviour> behaviour;
    if (how == "offline")
        line.offline = true;
    else if (how == "slow" || how.starts_with("slow:"))
        line.delay = how == "slow" ? slowSeconds : ReadNumber(how.substr(5));
    else if (how == "garbage")
        behaviour = {{.body = "\x1f{\"garbage"}};
    else if (how == "lost")
        behaviour = {{.status = 504}, true};
    else if (how == "page" || how.starts_with("page:"))
        behaviour = {{.status = how == "page" ? 200 : ReadStatus(how.substr(5)), .body = page, .type = "text/html"}};
    else if (how != "up")
        behaviour = {{.status = ReadStatus(how)}};
    if (behaviour) behaviour->isOnce = isOnce;

    // Without a redirection, an order for a bad connection throws before the router is changed, so
    // the earlier behaviour stays.
    if (impl->hostOverride)
        impl->hostOverride->SetConnection(path, line);
    else if (line.offline || line.delay > 0)
        throw Exception("Only the process that runs the game can simulate a bad connection");
    impl->router.SetBehaviour(path, std::move(behaviour));
}

// Reads two words and ignores further ones. A first word that isn't a command is taken as a fault,
// for "/" if there is no second word. An empty line therefore fails in ReadStatus.
std::string Services::Execute(const std::string& line) {
    std::istringstream words(line);
    std::string first, second;
    words >> first >> second;
    if (first == "export") return impl->Export(second);
    if (first == "delete") {
        impl->Delete(second);
    } else if (first == "region") {
        impl->location.SetRegion(second);
    } else if (first == "clock") {
        MoveClock(second);
    } else {
        SetBehaviour(first, second.empty() ? "/" : second);
    }
    return "";
}

bool Services::HasSecret(const WebRequest& request, const std::string& header) const {
    const auto secret = request.headers.find(header);
    return secret != request.headers.end() && secret->second == impl->control.secret;
}

WebResponse Services::HandleControlRequest(const WebRequest& request) {
    if (!HasSecret(request, "authorization")) return {.status = 403, .body = {}};
    try {
        return {.body = Execute(request.body)};
    } catch (const std::exception& error) {
        return {.status = 400, .body = error.what()};
    }
}

std::string SendCommand(const std::string& line, const std::filesystem::path& folder) {
    const auto file = ReadFile(folder / controlFile);
    if (!file) throw Exception("No game server runs with the data in " + folder.string());
    const auto control = FromJson<Control>(*file);
    HttpRequest request{.Method = "POST", .Uri = "http://" + control.address + "/control", .Content = line};
    request.SetHeader("Authorization", control.secret);
    request.MaxSize = HttpRequest::maxDownloadSize;
    const Task<HttpResponse> response = HttpClient().Send(std::move(request));
    // HttpClient delivers replies on the main thread, so this loop has to run the main queue
    // there; otherwise, it would wait forever. It checks again after a second at the latest.
    while (!response.IsDone()) {
        MainQueue::WaitForOutsideWork(std::chrono::seconds(1));
        MainQueue::Run();
    }
    // If the command failed, the content is the message of the exception from Execute. After a
    // wrong secret, it is empty.
    if (!response.Result().IsSuccess()) throw Exception("The game server refuses: " + response.Result().Content);
    return response.Result().Content;
}

void Services::SetListener(std::function<void(const Exchange&)> listener) {
    impl->router.SetListener(std::move(listener));
}
const std::vector<Route>& Services::Routes() const { return impl->router.Routes(); }
std::string Services::SignInIssuer() const { return impl->signIn ? impl->signIn->Issuer() : ""; }
std::vector<std::string> Services::RecentRequests() const { return impl->router.RecentRequests(); }

std::vector<std::string> ChangeGameData(const GameDataChange& change, const std::filesystem::path& servicesFolder,
                                        const std::string& host) {
    // Opens the folder anew, so it shares nothing but the files with a running server.
    return GameData(servicesFolder / "gamedata").Apply(change, host);
}
std::map<std::string, std::map<std::string, std::string>> PreviewGameData(const GameDataChange& change,
                                                                          const std::filesystem::path& servicesFolder) {
    return GameData(servicesFolder / "gamedata").Preview(change);
}

}  // namespace server
