/*
 * Matches requests to routes and runs their handlers, mostly in database transactions. `Serve`
 * lets `Find` pick the first route with the right method and path, `CallAndCatch` turns exceptions
 * into replies, and `Call` chooses the transaction. For changes, `HandleOnce` stores the reply
 * together with the change, so that a repeated message gets it again. `lock` guards the simulated
 * faults, the recent requests and the listener, and isn't held while a handler runs. `routes` has
 * no lock, so add all routes before requests arrive.
 */
#include "server/framework/Router.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/join.hpp>
#include <boost/algorithm/string/split.hpp>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "server/framework/DiskSpace.h"
#include "server/framework/Time.h"

namespace server {
namespace {

constexpr std::size_t mostRecentRequests = 1000;
constexpr std::string_view bearer = "Bearer ";
constexpr std::size_t longestMessageId = 100;
// Players may return to an old device after a long time, and it then repeats its requests.
constexpr std::int64_t messagesRememberedFor = 400 * day;

constexpr Reason noToken{401, "no valid token"};
constexpr Reason longId{400, "the message id is too long"};

// "/v1.0/teams" gives "", "v1.0" and "teams". A slash at the end adds another empty segment, so
// such a path doesn't match a route without it.
std::vector<std::string> Steps(const std::string& path) {
    std::vector<std::string> segments;
    boost::split(segments, path, boost::is_any_of("/"));
    return segments;
}

// Only capitals count: "TEAM" is a placeholder, but "TEAM_ID" and "v1.0" must match literally.
bool IsPlaceholder(const std::string& segment) {
    return !segment.empty() && std::ranges::all_of(segment, boost::is_upper());
}

// The route path "/v1.0/teams/TEAM/join" and the request path "/v1.0/teams/7/join" give the part
// "7". Parts are in the order of the placeholders. An empty segment never fills a placeholder. A
// route without placeholders gives an empty list, which still is a match, unlike `nullopt`.
std::optional<std::vector<std::string>> Match(const std::vector<std::string>& route,
                                              const std::vector<std::string>& path) {
    if (route.size() != path.size()) return std::nullopt;
    std::vector<std::string> parts;
    for (std::size_t index = 0; index < route.size(); ++index) {
        if (IsPlaceholder(route[index]) && !path[index].empty())
            parts.push_back(path[index]);
        else if (route[index] != path[index])
            return std::nullopt;
    }
    return parts;
}

// Encodes line breaks, colours and the like as in a URL, so that clients can't forge lines in the output. Also encodes
// spaces, if `firstPlain` is the character after the space.
std::string ForTerminal(std::string_view text, char firstPlain) {
    // A line break becomes "%0A". Characters outside ASCII are encoded byte by byte, so "ü" in
    // UTF-8 becomes "%C3%BC".
    std::string shown;
    for (const char letter : text)
        if (letter >= firstPlain && letter <= '~')
            shown += letter;
        else
            shown += fmt::format("%{:02X}", static_cast<unsigned char>(letter));
    return shown;
}

WebResponse Refused(int status, const std::string& why) {
    return {.status = status, .body = WriteJson(Value::Map{{"error", why}})};
}

}  // namespace

// An unreadable body only matters here, when a handler asks for it. The exception then leads to
// status 400 in `CallAndCatch`.
const Fields& Request::Json() const {
    ReadJson();
    if (!json) throw JsonError(jsonError);
    return *json;
}

// Keeps the error instead of throwing it, so that routes that ignore the body accept any. Either
// member being set shows that the body was read.
void Request::ReadJson() const {
    if (json || !jsonError.empty()) return;
    try {
        json.emplace(ParseObject(body));
    } catch (const JsonError& error) {
        jsonError = error.what();
    }
}

std::string Request::MessageId() const {
    std::string id = Header("quvo-message-id");
    if (id.size() > longestMessageId) throw RequestError(longId);
    return id;
}

Response::Response(const Value& json) : WebResponse{.body = WriteJson(json)} {}

// Message ids need only be unique for each player. Deleting a player also deletes the remembered
// replies.
Router::Router(Database& database) : database(database) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS messages(player TEXT REFERENCES players(id) ON DELETE CASCADE, id TEXT, "
        "answer TEXT NOT NULL, taken INTEGER NOT NULL, PRIMARY KEY(player, id))");
    // Helps `HandleOnce` to find the outdated messages of one player.
    database.Run("CREATE INDEX IF NOT EXISTS message_times ON messages(player, taken)");
}

// `route` needs a single space between method and path. The new route must go to the end, because
// `AddWithoutDatabase` then changes the last one. Adding routes can move the others in memory,
// while `Serve` and `Exchange` hold pointers to them.
void Router::Enter(const std::string& route, About about, bool forPlayers, Handler handler) {
    const std::size_t blank = route.find(' ');
    routes.push_back({.name = route,
                      .about = std::move(about),
                      .forPlayers = forPlayers,
                      .handler = std::move(handler),
                      .method = route.substr(0, blank),
                      .segments = Steps(route.substr(blank + 1))});
}

// Goes through the routes in the same order as `Find`, so the limits belong to the route that will
// handle the request.
WebServer::Limits Router::LimitsOf(const std::string& method, const std::string& requested) const {
    const std::vector<std::string> path = Steps(requested);
    for (const Route& route : routes)
        if (route.method == method && Match(route.segments, path)) return {route.largestBody, !route.usesDatabase};
    return {largestUsualBody};
}

void Router::SetBehaviour(const std::string& path, std::optional<Behaviour> how) {
    std::lock_guard guard(lock);
    behaviours.Set(path, std::move(how));
}
std::vector<std::string> Router::RecentRequests() {
    std::lock_guard guard(lock);
    return {recentRequests.begin(), recentRequests.end()};
}

std::string Exchange::Summary() const {
    std::vector<std::string> path = Steps(request.path);
    // A matched route has as many segments as the path, so the index fits both.
    for (std::size_t index = 0; route && index < path.size(); ++index)
        if (route->segments[index] == "SECRET") path[index] = "***";
    const std::string reason = response.status < 400 ? "" : " " + response.body;
    return fmt::format("{} {} {} {}{}", request.method, ForTerminal(boost::join(path, "/"), '!'),
                       player.empty() ? "-" : player, response.status, ForTerminal(reason, ' '));
}

// A simulated fault either replaces the handling or, with `isHandledFirst`, only the reply. In the
// second case the change is made, but the client doesn't learn its result. An attempt that ends
// with `TakesLong` is neither recorded nor reported.
WebResponse Router::Serve(const WebRequest& request) {
    const std::optional<Behaviour> behaviour = TakeBehaviour(request.path);
    std::string player;
    const Route* route = nullptr;
    WebResponse response;
    try {
        response = behaviour && !behaviour->isHandledFirst ? behaviour->response : Find(request, player, route);
    } catch (const TakesLong&) {
        if (behaviour && behaviour->isOnce) SetBehaviour(request.path, behaviour);  // for the second attempt
        throw;
    }
    std::lock_guard guard(lock);
    recentRequests.push_back(fmt::format("{} {} {}", request.method, request.path, response.status));
    if (recentRequests.size() > mostRecentRequests) recentRequests.pop_front();
    // The listener gets the handler's own response, even if a simulated one is sent instead. It
    // runs under `lock`, so it must not call methods that take this lock, such as
    // `RecentRequests`.
    if (onExchange) onExchange({request, response, player, route});
    return behaviour ? behaviour->response : response;
}

std::optional<Router::Behaviour> Router::TakeBehaviour(const std::string& requested) {
    std::lock_guard guard(lock);
    std::optional<Behaviour> found = behaviours.Find(requested);
    // The empty entry is for the requested path only, so other paths with the same prefix still
    // get their faulty reply.
    if (found && found->isOnce) behaviours.Set(requested, std::nullopt);
    return found;
}

void Router::SetListener(std::function<void(const Exchange&)> listener) {
    std::lock_guard guard(lock);
    onExchange = std::move(listener);
}

WebResponse Router::Find(const WebRequest& request, std::string& player, const Route*& found) {
    const std::vector<std::string> path = Steps(request.path);
    bool pathKnown = false;
    for (const Route& route : routes) {
        auto parts = Match(route.segments, path);
        if (!parts) continue;
        // Remembered to tell a wrong method (405) from an unknown path (404). The search goes on,
        // since a later route may have the same path with the right method.
        pathKnown = true;
        if (route.method != request.method) continue;
        // Set before the call, so that `Serve` can report the route even if the request is
        // refused.
        found = &route;
        Request requested{request, {}, std::move(*parts)};
        WebResponse response = CallAndCatch(route, requested);
        player = requested.player;
        return response;
    }
    return pathKnown ? Refused(405, "method not allowed") : Refused(404, "no such path");
}

WebResponse Router::CallAndCatch(const Route& route, Request& request) {
    try {
        return Call(route, request);
    } catch (const TakesLong&) {
        // Must pass through to the caller of `Serve`, which can start the request again. The last
        // handler below would turn it into status 500.
        throw;
    } catch (const RequestError& refusal) {
        // Each refusal stores its time, so the warning appears again only after more than a day
        // without such refusals.
        const std::int64_t now = Now();  // log this once, not for each request
        if (refusal.status == diskFull.status && std::abs(now - lastFullDisk.exchange(now)) > day)
            LogWarning("The disk is nearly full: the game server refuses reports, and soon new players, too");
        return Refused(refusal.status, refusal.what());
    } catch (const JsonError& error) {
        return Refused(400, error.what());
    } catch (...) {
        // The details go to the log, and the client only gets a general text.
        LogCurrentException("game server: " + route.name);
        return Refused(500, "internal error, see the server's log");
    }
}

// Calls `work` in a read transaction. If it tries to write, calls it again in a write transaction.
template <class Work>
auto ReadOrChange(Database& database, const Work& work) {
    try {
        const Database::ReadTransaction transaction(database);
        return work();
    } catch (const Database::ReadOnlyError&) {
    }
    // `work` starts from the beginning here, so anything it did outside the database before the
    // failed write happens twice.
    Database::WriteTransaction transaction(database);
    auto result = work();
    transaction.Commit();
    return result;
}

Response Router::Call(const Route& route, Request& request) {
    if (!route.usesDatabase) return route.handler(request);
    if (route.method == "GET") {
        // Do this first, because it often records the player's visit. Others needn't wait for the whole request then.
        if (route.forPlayers) request.player = ReadOrChange(database, [&] { return FindSender(request); });
        return ReadOrChange(database, [&] { return route.handler(request); });
    }
    request.ReadJson();  // first, because other requests wait during the transaction
    // Held until the reply is stored. An exception from any step below skips the commit and so
    // undoes the changes. A handler that returns a refusal instead of throwing it keeps its
    // changes.
    Database::WriteTransaction transaction(database);
    beforeChange(route);
    if (route.forPlayers) request.player = FindSender(request);
    Response response = HandleOnce(route, request);
    transaction.Commit();
    return response;
}

// "Bearer abc" looks up the token "abc". The prefix must match exactly, including case.
// `findPlayer` has no default, so set it before serving routes for players.
std::string Router::FindSender(const Request& request) const {
    const std::string header = request.Header("authorization");
    std::string player = header.starts_with(bearer) ? findPlayer(header.substr(bearer.size())) : "";
    if (player.empty()) throw RequestError(noToken);
    return player;
}

// Runs inside the write transaction of `Call`. Changes run one at a time, so two copies of a
// message can't both miss the stored reply, and the reply is saved only if the change is.
Response Router::HandleOnce(const Route& route, const Request& request) const {
    const std::string id = request.MessageId();
    // Without an id or a known player, a repeated request is handled again.
    if (id.empty() || request.player.empty()) return route.handler(request);
    const std::vector<Value> message{request.player, id};
    if (const auto taken = database.Row("SELECT answer FROM messages WHERE player = ? AND id = ?", message))
        return WebResponse{.body = taken->Text("answer")};
    Response response = route.handler(request);
    // Don't remember refusals. Only the body is stored, so a repeated message would seem to succeed.
    if (response.status >= 400) return response;
    database.DeleteSome("messages", "player = ? AND taken < ?", {request.player, Now() - messagesRememberedFor});
    // The request may have deleted the player.
    database.Run("INSERT INTO messages SELECT id, ?, ?, ? FROM players WHERE id = ?",
                 {id, response.body, Now(), request.player});
    return response;
}

}  // namespace server
