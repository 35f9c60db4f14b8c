#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Exception.h"
#include "engine/core/PrefixMap.h"
#include "server/framework/Database.h"
#include "server/framework/Fields.h"
#include "server/framework/WebServer.h"

namespace server {

// A reason for refusing a request. The client receives the status and the text.
struct Reason {
    int status;
    const char* why;
};

// Refuses the current request and rolls back its changes.
struct RequestError : Exception {
    explicit RequestError(const Reason& reason) : Exception(reason.why), status(reason.status) {}
    const int status;
};

struct Request : WebRequest {
    std::string player;              // the sender's id; empty on open routes
    std::vector<std::string> parts;  // the path segments that match placeholders of the route

    // The body, unless `jsonError` explains why it isn't a JSON object. Both are empty before `ReadJson`.
    mutable std::optional<Fields> json = {};
    mutable std::string jsonError = {};

    // Call this before work that would delay others. Starts the request again in the background, unless it is there.
    void ContinueInBackground() const {
        if (!isInBackground) throw TakesLong();
    }
    // Throws `JsonError` if the body isn't a JSON object.
    const Fields& Json() const;
    // Prepares `Json`. Only reads the body once.
    void ReadJson() const;
    // The id by which a repeated request is recognised, or an empty string.
    std::string MessageId() const;
};

struct Response : WebResponse {
    Response() : WebResponse{.body = "{}"} {}
    Response(WebResponse response) : WebResponse(std::move(response)) {}
    Response(const Value& json);
    Response(const Value::Map& json) : Response(Value(json)) {}
    Response(const Value::List& json) : Response(Value(json)) {}
};

// Describes a route in docs/requests.md, for engineers who write another server. A test finds missing refusals.
struct About {
    std::string description;
    std::vector<Reason> refusals = {};
};

struct Route {
    std::string name;  // "POST /v1.0/teams/TEAM/join": a segment in capitals matches any text
    About about;
    bool forPlayers;
    std::function<Response(const Request&)> handler;
    std::size_t largestBody = largestUsualBody;
    bool usesDatabase = true;
    std::string method;
    std::vector<std::string> segments;
};

struct Exchange {
    const WebRequest& request;
    const WebResponse& response;
    std::string player;  // empty on open routes, or without a valid token
    const Route* route;  // `nullptr` if no route handled the request

    // The method, path, player and status. If the request was refused, also the reason. Contains no secrets.
    std::string Summary() const;
};

// Finds the route of a request and calls its handler.
//
// Changes run one at a time, each in a write transaction that is committed before the reply is sent. GET requests run
// in parallel in read transactions. If the handler of a GET request tries to write, it is called again in a write
// transaction.
//
// A client that didn't get a reply repeats its request with the same "quvo-message-id" header. The change is then made
// only once, and the client gets the first reply again.
class Router {
public:
    using Handler = std::function<Response(const Request&)>;

    explicit Router(Database& database);

    // Adds a route such as "POST /v1.0/teams/TEAM/join". Requests need a valid token of a player.
    void Add(const std::string& route, About about, Handler handler) {
        Enter(route, std::move(about), true, std::move(handler));
    }
    void AddOpen(const std::string& route, About about, Handler handler) {
        Enter(route, std::move(about), false, std::move(handler));
    }
    // Adds an open route that doesn't use the database. Its requests don't wait for database changes and don't delay
    // them.
    void AddWithoutDatabase(const std::string& route, About about, Handler handler, std::size_t largestBody) {
        AddOpen(route, std::move(about), std::move(handler));
        routes.back().largestBody = largestBody;
        routes.back().usesDatabase = false;
    }
    // Returns the id of the player with this identity token, or an empty string.
    std::function<std::string(const std::string& token)> findPlayer;
    // Called before each change of the database, in its transaction. It can refuse the change with a `RequestError`.
    std::function<void(const Route&)> beforeChange = [](const Route&) {};

    WebResponse Serve(const WebRequest& request);
    WebServer::Limits LimitsOf(const std::string& method, const std::string& path) const;

    // Replaces the replies to all paths with a given prefix, to simulate a fault. If `isHandledFirst` is set, the
    // request is handled first.
    struct Behaviour {
        WebResponse response;
        bool isHandledFirst = false;
        bool isOnce = false;  // affects only the next reply of each path
    };
    void SetBehaviour(const std::string& path, std::optional<Behaviour> how);
    void SetListener(std::function<void(const Exchange&)> listener);
    const std::vector<Route>& Routes() const { return routes; }
    std::vector<std::string> RecentRequests();

private:
    void Enter(const std::string& route, About about, bool forPlayers, Handler handler);
    std::optional<Behaviour> TakeBehaviour(const std::string& requested);
    WebResponse Find(const WebRequest& request, std::string& player, const Route*& found);
    WebResponse CallAndCatch(const Route& route, Request& request);
    Response Call(const Route& route, Request& request);
    // Returns the player who has sent the request.
    std::string FindSender(const Request& request) const;
    Response HandleOnce(const Route& route, const Request& request) const;

    Database& database;
    std::vector<Route> routes;
    std::atomic<std::int64_t> lastFullDisk = 0;  // when a request was last refused for this reason
    std::mutex lock;                             // guards the members below
    engine::PrefixMap<std::optional<Behaviour>> behaviours;
    std::deque<std::string> recentRequests;
    std::function<void(const Exchange&)> onExchange;
};

}  // namespace server
