/*
 * Talks to the backend as a player with nothing but HTTP requests: it registers, keeps the tokens
 * and the id from the answer, and signs later requests with the token. Create a MakersServices
 * first, because PlainPlayer sends a request in its constructor, and names under ".example" are
 * reserved and lead nowhere by themselves.
 */
#include "tests/kit/MakersServices.h"

#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/scene/World.h"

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
    // Blocks the caller but keeps the main queue running, so that work queued there can go on. The
    // five seconds limit a single wait, not the request: the loop ends when the task is done.
    while (!answer.IsDone()) {
        MainQueue::WaitForOutsideWork(std::chrono::seconds(5));
        MainQueue::Run();
    }
    return answer.Result();
}

// The key must exist and hold a string.
std::string Text(const Value::Map& map, const char* key) { return *map.Find(key)->As<std::string>(); }

}  // namespace

MakersServices::MakersServices() : Services(DataFolder::Root() / "services") { LeadHostsHere(); }

PlainPlayer::PlainPlayer() { Take(Send("POST", "/v1.0/auth/register", {}, {})); }
void PlainPlayer::ComeBack() {
    // Goes out without the old token. Take then replaces both tokens, so the next call uses the
    // newest refresh token.
    Take(Send("POST", "/v1.0/auth/refresh", WriteJson(Value::Map{{"refreshToken", refreshToken}}), {}));
}

void PlainPlayer::Take(const HttpResponse& answer) {
    const Value state = ParseJson(answer.Content);
    const auto& map = *state.As<Value::Map>();
    token = Text(map, "idToken");
    refreshToken = Text(map, "refreshToken");
    id = Text(*map.Find("user")->As<Value::Map>(), "id");
}

HttpResponse PlainPlayer::Ask(const std::string& method, const std::string& path, const std::string& body,
                              const std::string& messageId) const {
    return Send(method, path, body, token, messageId);
}
Value PlainPlayer::Get(const std::string& path) const {
    const HttpResponse answer = Ask("GET", path);
    // Any status but 200 gives an empty value. Use Ask to see the status itself.
    return answer.Status == 200 ? ParseJson(answer.Content) : Value();
}
int PlainPlayer::Post(const std::string& path, const std::string& body) const { return Ask("POST", path, body).Status; }

}  // namespace kit
