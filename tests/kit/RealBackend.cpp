/*
 * Runs the game's server inside the test process and gives tests a plain HTTP client for it.
 * RealBackend redirects the host names and has the replies checked against the documented
 * refusals. TestClient registers first, keeps the tokens and id from the reply, and passes its
 * token to Send, which blocks until the response is there. A RealBackend must therefore exist
 * before a TestClient.
 */
#include "tests/kit/RealBackend.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/scene/World.h"
#include "server/framework/Router.h"
#include "tests/kit/LocalServer.h"

namespace kit {

using namespace engine;

namespace {

constexpr const char* address = "https://backend.brisklane.example";

HttpResponse Send(const std::string& method, const std::string& path, const std::string& body, const std::string& token,
                  const std::string& messageId = {}) {
    HttpRequest request{.Method = method, .Uri = address + path};
    if (!token.empty()) request.SetHeader("Authorization", "Bearer " + token);
    if (!messageId.empty()) request.SetHeader("quvo-message-id", messageId);
    if (!body.empty()) request.Content = body;
    const Task<HttpResponse> response = HttpClient().Send(std::move(request));
    // Work that finishes elsewhere may need the main queue to complete the task, so the loop runs
    // the queue itself. No frames run meanwhile, so the world stands still.
    while (!response.IsDone()) {
        MainQueue::WaitForOutsideWork(std::chrono::seconds(5));
        MainQueue::Run();
    }
    return response.Result();
}

// Checks that docs/requests.md lists a refusal. Status 400 and 401 are explained there once for all requests.
void ExpectDocumented(const server::Exchange& exchange) {
    const int status = exchange.response.status;
    // Leaves statuses 402 to 499 of known routes to check. A 404, for example, passes if the route
    // lists a reason with status 404 whose text occurs in the body.
    if (!exchange.route || status <= 401 || status >= 500) return;
    const bool isDocumented = std::ranges::any_of(exchange.route->about.refusals, [&](const server::Reason& reason) {
        return reason.status == status && exchange.response.body.find(reason.why) != std::string::npos;
    });
    EXPECT_TRUE(isDocumented) << "docs/requests.md doesn't list this refusal of " << exchange.route->name << ": "
                              << exchange.Summary();
}

std::string Text(const Value::Map& map, const char* key) { return *map.Find(key)->As<std::string>(); }

}  // namespace

// The data folder is read once, here, so the test must have set its own folder before.
RealBackend::RealBackend() : Services(DataFolder::Root() / "services") {
    const LocalServer probe{LocalServer::Response()};  // throws if the machine has no loopback network
    RedirectHostsHere();
    SetListener(ExpectDocumented);
}

TestClient::TestClient() { ReadTokens(Send("POST", "/v1.0/auth/register", {}, {})); }
void TestClient::RenewToken() {
    ReadTokens(Send("POST", "/v1.0/auth/refresh", WriteJson(Value::Map{{"refreshToken", refreshToken}}), {}));
}

// Registration and renewal replies have the same form, so both replace the tokens and the id
// together. `map` points into `state`, which must live until the last read.
void TestClient::ReadTokens(const HttpResponse& response) {
    const Value state = ParseJson(response.Content);
    const auto& map = *state.As<Value::Map>();
    token = Text(map, "idToken");
    refreshToken = Text(map, "refreshToken");
    id = Text(*map.Find("user")->As<Value::Map>(), "id");
}

HttpResponse TestClient::Request(const std::string& method, const std::string& path, const std::string& body,
                                 const std::string& messageId) const {
    return Send(method, path, body, token, messageId);
}
Value TestClient::Get(const std::string& path) const {
    const HttpResponse response = Request("GET", path);
    return response.Status == 200 ? ParseJson(response.Content) : Value();
}
int TestClient::Post(const std::string& path, const std::string& body) const {
    return Request("POST", path, body).Status;
}

}  // namespace kit
