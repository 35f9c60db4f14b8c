#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/ByPath.h"
#include "engine/core/Exception.h"
#include "server/framework/Database.h"
#include "server/framework/Fields.h"
#include "server/framework/WebServer.h"

namespace server {

// Why a request may be refused. The caller hears both.
struct Reason {
    int status;
    const char* why;
};

// Ends a request; nothing that it changed is kept.
struct RequestError : Exception {
    explicit RequestError(const Reason& reason) : Exception(reason.why), status(reason.status) {}
    const int status;
};

struct Request : WebRequest {
    std::string player;              // who sent it; empty on open routes
    std::vector<std::string> parts;  // what stood in place of each step in capitals

    // The body, which must be a JSON object.
    Fields Json() const;
    // By which a change that comes again is known; empty without one.
    std::string MessageId() const;
};

struct Response : WebResponse {
    Response() : WebResponse{.body = "{}"} {}
    Response(WebResponse answer) : WebResponse(std::move(answer)) {}
    Response(const Value& json);
    Response(const Value::Map& json) : Response(Value(json)) {}
    Response(const Value::List& json) : Response(Value(json)) {}
};

// What docs/requests.md tells of a route to whoever writes another server. A test finds refusals that are left out.
struct About {
    std::string does;
    std::vector<Reason> refusals = {};
};

struct Route {
    std::string name;  // "POST /v1.0/teams/TEAM/join": a step in capitals stands for any text
    About about;
    bool forPlayers;
    std::function<Response(const Request&)> handler;
    std::size_t largestBody;
    bool usesStore = true;
    std::string method;
    std::vector<std::string> steps;
};

struct Exchange {
    const WebRequest& request;
    const WebResponse& answer;
    std::string player;  // empty when no token told
    const Route* route;  // none for an unknown path

    // The request, the player, the status, and why it was refused.
    std::string Line() const;
};

// Finds who answers a request. Those that change the store come one at a time, and each change is kept as a whole
// before the answer goes out, or not at all. A GET only looks, beside others; one that finds something to change begins
// again. A change that names itself in the header "quvo-message-id" is made once: whoever lost its answer asks again,
// and hears the same.
class Router {
public:
    using Handler = std::function<Response(const Request&)>;

    explicit Router(Database& database);

    static constexpr std::size_t usualBody = 64 << 10;

    // A route such as "POST /v1.0/teams/TEAM/join", for players with a valid token only. Larger bodies are refused.
    void Add(const std::string& route, About about, Handler handler, std::size_t largestBody = usualBody) {
        Enter(route, std::move(about), true, std::move(handler), largestBody);
    }
    void AddOpen(const std::string& route, About about, Handler handler, std::size_t largestBody = usualBody) {
        Enter(route, std::move(about), false, std::move(handler), largestBody);
    }
    // An open route that has nothing to do with the store. It waits for nobody who changes it, and nobody for it.
    void AddAside(const std::string& route, About about, Handler handler, std::size_t largestBody) {
        AddOpen(route, std::move(about), std::move(handler), largestBody);
        routes.back().usesStore = false;
    }
    // Answers the player behind an identity token, or an empty text.
    std::function<std::string(const std::string& token)> whose;

    WebResponse Serve(const WebRequest& request);
    WebServer::Terms TermsOf(const std::string& method, const std::string& path) const;

    // All paths that begin like this get this answer from now on, or the right one again. A late one comes once the
    // request was served: the caller never hears what became of it.
    struct Behaviour {
        WebResponse answer;
        bool late = false;
        bool isOnce = false;  // for each path
    };
    void SetBehaviour(const std::string& path, std::optional<Behaviour> how);
    // Hears of each exchange from now on.
    void Tell(std::function<void(const Exchange&)> listener);
    const std::vector<Route>& Routes() const { return routes; }
    // "POST /v1.0/profile 200" of the latest requests, oldest first.
    std::vector<std::string> Served();

private:
    void Enter(const std::string& route, About about, bool forPlayers, Handler handler, std::size_t largestBody);
    std::optional<Behaviour> Spoiled(const std::string& asked);
    WebResponse Find(const WebRequest& request, std::string& player, const Route*& found);
    WebResponse Answered(const Route& route, Request& request);
    Response Call(const Route& route, Request& request);
    Response Ask(const Route& route, Request& request) const;
    Response TakeOnce(const Route& route, const Request& request) const;

    Database& database;
    std::vector<Route> routes;
    std::mutex lock;  // the following
    engine::ByPath<std::optional<Behaviour>> behaviours;
    std::deque<std::string> served;
    std::function<void(const Exchange&)> tell;
};

}  // namespace server
