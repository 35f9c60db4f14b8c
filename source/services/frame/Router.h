#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/ByPath.h"
#include "engine/core/Exception.h"
#include "services/frame/Fields.h"
#include "services/frame/Store.h"
#include "services/frame/WebServer.h"

namespace services {

// Ends a request with this status; nothing that it changed is kept.
struct Refusal : Exception {
    explicit Refusal(int status, const std::string& why = {}) : Exception(why), status(status) {}
    const int status;
};

struct Request : WebRequest {
    std::string player;              // who sent it; empty on open routes
    std::vector<std::string> parts;  // what stood in place of each {} of the route

    // The body, which must be a JSON object.
    Fields Json() const;
    // By which a change that comes again is known; empty without one.
    std::string MessageId() const;
};

struct Answer : WebAnswer {
    Answer() : WebAnswer{.body = "{}"} {}
    Answer(WebAnswer answer) : WebAnswer(std::move(answer)) {}
    Answer(const Value& json);
    Answer(const Value::Map& json) : Answer(Value(json)) {}
    Answer(const Value::List& json) : Answer(Value(json)) {}
};

// Finds who answers a request. Those that change the store come one at a time, and each change is kept as a whole
// before the answer goes out, or not at all. A GET only looks, beside others; one that finds something to change begins
// again. A change that names itself in the header "quvo-message-id" is made once: whoever lost its answer asks again,
// and hears the same.
class Router {
public:
    using Handler = std::function<Answer(const Request&)>;

    explicit Router(Store& store);

    static constexpr std::size_t usualBody = 64 << 10;

    // A route such as "POST /v1.0/teams/{}/join", for players with a valid token only. Larger bodies are refused.
    void Add(const std::string& route, Handler handler, std::size_t largestBody = usualBody) {
        Enter(route, true, std::move(handler), largestBody);
    }
    void AddOpen(const std::string& route, Handler handler, std::size_t largestBody = usualBody) {
        Enter(route, false, std::move(handler), largestBody);
    }
    // An open route that has nothing to do with the store. It waits for nobody who changes it, and nobody for it.
    void AddAside(const std::string& route, Handler handler, std::size_t largestBody) {
        AddOpen(route, std::move(handler), largestBody);
        routes.back().usesStore = false;
    }
    // Answers the player behind an identity token, or an empty text.
    std::function<std::string(const std::string& token)> whose;

    WebAnswer Serve(const WebRequest& request);
    WebServer::Terms TermsOf(const std::string& method, const std::string& path) const;

    // All paths that begin like this get this answer from now on, or the right one again. A late one comes once the
    // request was served: the caller never hears what became of it.
    struct Behaviour {
        WebAnswer answer;
        bool late = false;
        bool isOnce = false;  // for each path
    };
    void Behave(const std::string& path, std::optional<Behaviour> how);
    // Hears of each exchange from now on: the request, the player, the status, and why it was refused.
    void Tell(std::function<void(const std::string& line)> listener);
    // "POST /v1.0/profile 200" of the latest requests, oldest first.
    std::vector<std::string> Served();

private:
    struct Route {
        std::string method;
        std::vector<std::string> steps;
        bool forPlayers;
        Handler handler;
        std::size_t largestBody;
        bool usesStore = true;
    };
    void Enter(const std::string& route, bool forPlayers, Handler handler, std::size_t largestBody);
    std::optional<Behaviour> Spoiled(const std::string& asked);
    WebAnswer Find(const WebRequest& request, std::string& player);
    WebAnswer Answered(const Route& route, Request& request);
    Answer Call(const Route& route, Request& request);
    Answer Ask(const Route& route, Request& request) const;
    Answer TakeOnce(const Route& route, const Request& request) const;

    Store& store;
    std::vector<Route> routes;
    std::mutex lock;  // the following
    engine::ByPath<std::optional<Behaviour>> behaviours;
    std::deque<std::string> served;
    std::function<void(const std::string&)> tell;
};

}  // namespace services
