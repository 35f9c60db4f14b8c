#include "tests/kit/RealBackend.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/scene/World.h"
#include "server/framework/Router.h"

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
    const Task<HttpResponse> answer = HttpClient().Send(std::move(request));
    while (!answer.IsDone()) {
        MainQueue::WaitForOutsideWork(std::chrono::seconds(5));
        MainQueue::Run();
    }
    return answer.Result();
}

// Checks that docs/requests.md lists a refusal. Status 400 and 401 are explained there once for all requests.
void ExpectTold(const server::Exchange& exchange) {
    const int status = exchange.answer.status;
    if (!exchange.route || status <= 401 || status >= 500) return;
    const bool isTold = std::ranges::any_of(exchange.route->about.refusals, [&](const server::Reason& reason) {
        return reason.status == status && exchange.answer.body.find(reason.why) != std::string::npos;
    });
    EXPECT_TRUE(isTold) << "docs/requests.md doesn't list this refusal of " << exchange.route->name << ": "
                        << exchange.Line();
}

std::string Text(const Value::Map& map, const char* key) { return *map.Find(key)->As<std::string>(); }

}  // namespace

RealBackend::RealBackend() : Services(DataFolder::Root() / "services") {
    LeadHostsHere();
    Tell(ExpectTold);
}

TestClient::TestClient() { Take(Send("POST", "/v1.0/auth/register", {}, {})); }
void TestClient::ComeBack() {
    Take(Send("POST", "/v1.0/auth/refresh", WriteJson(Value::Map{{"refreshToken", refreshToken}}), {}));
}

void TestClient::Take(const HttpResponse& answer) {
    const Value state = ParseJson(answer.Content);
    const auto& map = *state.As<Value::Map>();
    token = Text(map, "idToken");
    refreshToken = Text(map, "refreshToken");
    id = Text(*map.Find("user")->As<Value::Map>(), "id");
}

HttpResponse TestClient::Ask(const std::string& method, const std::string& path, const std::string& body,
                             const std::string& messageId) const {
    return Send(method, path, body, token, messageId);
}
Value TestClient::Get(const std::string& path) const {
    const HttpResponse answer = Ask("GET", path);
    return answer.Status == 200 ? ParseJson(answer.Content) : Value();
}
int TestClient::Post(const std::string& path, const std::string& body) const { return Ask("POST", path, body).Status; }

}  // namespace kit
