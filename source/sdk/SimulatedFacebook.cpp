#include "sdk/SimulatedFacebook.h"

#include "engine/data/Preferences.h"

namespace brisklane {
namespace {

constexpr double secondsToAnswer = 0.5;
constexpr const char* userKey = "SimulatedFacebookUser";

Value::List ToList(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

}  // namespace

FacebookSdk& FacebookSdk::Instance() { return SimulatedFacebook::Instance(); }

Task<> SimulatedFacebook::Init() {
    Note("init");
    const Task<> answered = Delay(secondsToAnswer);
    co_await answered;
    initialized = true;
}

void SimulatedFacebook::SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) {
    Note("data processing", {{"options", ToList(options)}, {"country", country}, {"state", state}});
}

Task<FacebookSdk::LoginResult> SimulatedFacebook::LogInWithReadPermissions(
    const std::vector<std::string>& permissions) {
    Note("log in", {{"permissions", ToList(permissions)}});
    const Task<> answered = Delay(secondsToAnswer);
    co_await answered;
    const std::string answer = Answer();
    if (answer == "cancelled") co_return LoginResult{.Cancelled = true, .Error = "User cancelled"};
    if (answer == "offline") co_return LoginResult{.Error = "CONNECTION_FAILURE: CONNECTION_FAILURE"};
    if (answer == "failed") co_return LoginResult{.Error = "The network had a problem"};
    Preferences::SetText(userKey, answer.empty() ? "player" : answer);
    co_return LoginResult();
}

std::optional<FacebookSdk::AccessToken> SimulatedFacebook::CurrentAccessToken() const {
    const std::string user = Preferences::GetText(userKey);
    if (user.empty()) return {};
    return AccessToken{user, "facebook:" + user};
}

void SimulatedFacebook::LogOut() {
    Note("log out");
    Preferences::Delete(userKey);
}

}  // namespace brisklane
