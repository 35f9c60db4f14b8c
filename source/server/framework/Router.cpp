#include "server/framework/Router.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <fmt/format.h>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "server/framework/Time.h"

namespace server {
namespace {

constexpr std::size_t mostServedKept = 1000;
constexpr std::string_view bearer = "Bearer ";
constexpr std::size_t longestMessageId = 100;
// Players may return to an old device after a long time, and it then repeats its requests.
constexpr std::int64_t messagesRememberedFor = 400 * day;

constexpr Reason noToken{401, "no valid token"};
constexpr Reason longId{400, "the message id is too long"};

std::vector<std::string> Steps(const std::string& path) {
    std::vector<std::string> steps;
    boost::split(steps, path, boost::is_any_of("/"));
    return steps;
}

bool IsPlace(const std::string& step) { return !step.empty() && std::ranges::all_of(step, boost::is_upper()); }

std::optional<std::vector<std::string>> Match(const std::vector<std::string>& route,
                                              const std::vector<std::string>& path) {
    if (route.size() != path.size()) return std::nullopt;
    std::vector<std::string> parts;
    for (std::size_t index = 0; index < route.size(); ++index) {
        if (IsPlace(route[index]) && !path[index].empty())
            parts.push_back(path[index]);
        else if (route[index] != path[index])
            return std::nullopt;
    }
    return parts;
}

WebResponse Refused(int status, const std::string& why) {
    return {.status = status, .body = WriteJson(Value::Map{{"error", why}})};
}

}  // namespace

Fields Request::Json() const { return Fields(ParseObject(body)); }

std::string Request::MessageId() const {
    const auto id = headers.find("quvo-message-id");
    if (id == headers.end()) return {};
    if (id->second.size() > longestMessageId) throw RequestError(longId);
    return id->second;
}

Response::Response(const Value& json) : WebResponse{.body = WriteJson(json)} {}

Router::Router(Database& database) : database(database) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS messages(player TEXT REFERENCES players(id) ON DELETE CASCADE, id TEXT, "
        "answer TEXT NOT NULL, taken INTEGER NOT NULL, PRIMARY KEY(player, id))");
}

void Router::Enter(const std::string& route, About about, bool forPlayers, Handler handler, std::size_t largestBody) {
    const std::size_t blank = route.find(' ');
    routes.push_back({.name = route,
                      .about = std::move(about),
                      .forPlayers = forPlayers,
                      .handler = std::move(handler),
                      .largestBody = largestBody,
                      .method = route.substr(0, blank),
                      .steps = Steps(route.substr(blank + 1))});
}

WebServer::Terms Router::TermsOf(const std::string& method, const std::string& asked) const {
    const std::vector<std::string> path = Steps(asked);
    for (const Route& route : routes)
        if (route.method == method && Match(route.steps, path)) return {route.largestBody, !route.usesStore};
    return {usualBody};
}

void Router::SetBehaviour(const std::string& path, std::optional<Behaviour> how) {
    std::lock_guard guard(lock);
    behaviours.Set(path, std::move(how));
}
std::vector<std::string> Router::Served() {
    std::lock_guard guard(lock);
    return {served.begin(), served.end()};
}

std::string Exchange::Line() const {
    return fmt::format("{} {} {} {}{}", request.method, request.path, player.empty() ? "-" : player, answer.status,
                       answer.status < 400 ? "" : " " + answer.body);
}

WebResponse Router::Serve(const WebRequest& request) {
    const std::optional<Behaviour> spoiled = Spoiled(request.path);
    std::string player;
    const Route* route = nullptr;
    WebResponse answer = spoiled && !spoiled->late ? spoiled->answer : Find(request, player, route);
    std::lock_guard guard(lock);
    served.push_back(fmt::format("{} {} {}", request.method, request.path, answer.status));
    if (served.size() > mostServedKept) served.pop_front();
    if (tell) tell({request, answer, player, route});
    return spoiled ? spoiled->answer : answer;
}

std::optional<Router::Behaviour> Router::Spoiled(const std::string& asked) {
    std::lock_guard guard(lock);
    std::optional<Behaviour> found = behaviours.Find(asked);
    if (found && found->isOnce) behaviours.Set(asked, std::nullopt);
    return found;
}

void Router::Tell(std::function<void(const Exchange&)> listener) {
    std::lock_guard guard(lock);
    tell = std::move(listener);
}

WebResponse Router::Find(const WebRequest& request, std::string& player, const Route*& found) {
    const std::vector<std::string> path = Steps(request.path);
    bool pathKnown = false;
    for (const Route& route : routes) {
        auto parts = Match(route.steps, path);
        if (!parts) continue;
        pathKnown = true;
        if (route.method != request.method) continue;
        found = &route;
        Request asked{request, {}, std::move(*parts)};
        WebResponse answer = Answered(route, asked);
        player = asked.player;
        return answer;
    }
    return pathKnown ? Refused(405, "method not allowed") : Refused(404, "no such path");
}

WebResponse Router::Answered(const Route& route, Request& request) {
    try {
        return Call(route, request);
    } catch (const RequestError& refusal) {
        return Refused(refusal.status, refusal.what());
    } catch (const JsonError& error) {
        return Refused(400, error.what());
    } catch (...) {
        LogCurrentException("game server: " + request.method + " " + request.path);
        return Refused(500, "internal error, see the server's log");
    }
}

Response Router::Call(const Route& route, Request& request) {
    if (!route.usesStore) return route.handler(request);
    if (route.method == "GET") {
        try {
            const Database::Look look(database);
            return Ask(route, request);
        } catch (const Database::OnlyLooking&) {
            request.player.clear();
        }
    }
    Database::Change change(database);
    Response answer = Ask(route, request);
    change.Keep();
    return answer;
}

Response Router::Ask(const Route& route, Request& request) const {
    if (route.forPlayers) {
        const auto header = request.headers.find("authorization");
        if (header != request.headers.end() && header->second.starts_with(bearer))
            request.player = whose(header->second.substr(bearer.size()));
        if (request.player.empty()) throw RequestError(noToken);
    }
    return TakeOnce(route, request);
}

Response Router::TakeOnce(const Route& route, const Request& request) const {
    const std::string id = request.MessageId();
    if (id.empty() || route.method == "GET" || request.player.empty()) return route.handler(request);
    const std::vector<Value> message{request.player, id};
    if (const auto taken = database.Row("SELECT answer FROM messages WHERE player = ? AND id = ?", message))
        return WebResponse{.body = taken->Text("answer")};
    Response answer = route.handler(request);
    database.Run("DELETE FROM messages WHERE player = ? AND taken < ?",
                 {request.player, Now() - messagesRememberedFor});
    database.Run("INSERT INTO messages VALUES(?, ?, ?, ?)", {request.player, id, answer.body, Now()});
    return answer;
}

}  // namespace server
