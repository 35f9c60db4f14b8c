#include "sdk/SimulatedFacebook.h"

#include "engine/data/Preferences.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Device.h"
#include "sdk/SignInSheet.h"

namespace brisklane {
namespace {

constexpr double secondsToAnswer = 0.5;
constexpr int friendsCount = 12;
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
    std::string answer = Answer();
    if (answer.empty()) {
        const Task<std::string> asking = SignInSheet::Ask("FACEBOOK");
        answer = co_await asking;
    }
    if (answer == "cancelled") co_return LoginResult{.Cancelled = true, .Error = "User cancelled"};
    if (answer == "offline") co_return LoginResult{.Error = "CONNECTION_FAILURE: CONNECTION_FAILURE"};
    if (answer == "failed")
        co_return LoginResult{.Error = "The network had a problem",
                              .ErrorDictionary = {{"error_code", "2"}},
                              .RawResult = "error_code=2"};
    Preferences::SetText(userKey, answer);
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

std::string SimulatedFacebook::CurrentProfileName() const { return Preferences::GetText(userKey); }

Task<std::vector<std::string>> SimulatedFacebook::GetFriends() {
    Note("get friends");
    const Task<> answered = Delay(secondsToAnswer);
    co_await answered;
    if (Device::InternetReachability() == Reachability::None || Answer() == "offline")
        throw Exception("CONNECTION_FAILURE");
    std::vector<std::string> friends;
    for (int number = 1; number <= friendsCount; ++number) friends.push_back("friend" + std::to_string(number));
    co_return friends;
}

Task<std::string> SimulatedFacebook::GetAppLink() { return FinishedTask(std::string(AppLinks::Instance().launch)); }

}  // namespace brisklane
