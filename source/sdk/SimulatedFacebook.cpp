#include <algorithm>

#include "engine/core/Finally.h"
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Device.h"
#include "sdk/FacebookSdk.h"
#include "sdk/ServiceSheet.h"
#include "sdk/SignInSheet.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "facebook". By default, it shows a login dialog. Replies that replace the dialog: "cancelled",
// "offline" and "failed". Any other reply is the name of the player who logs in, optionally with a permission that the
// player refuses: "ann without user_friends". All players have the same friends.
class SimulatedFacebook : public FacebookSdk, public Simulation, public Singleton<SimulatedFacebook> {
public:
    using Singleton::Instance;
    SimulatedFacebook() : Simulation("facebook") {}

    Task<> Init() override;
    bool IsInitialized() const override { return initialized; }
    void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override;
    Task<LoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) override;
    bool IsLoggedIn() const override { return CurrentAccessToken().has_value(); }
    bool HasPermission(const std::string& permission) const override;
    std::optional<AccessToken> CurrentAccessToken() const override;
    void LogOut() override;
    std::string CurrentProfileName() const override;
    Task<std::vector<std::string>> GetFriends() override;
    void ActivateApp() override { Note("activate"); }
    void SetUserId(const std::string& userId) override { Note("set user", {{"id", userId}}); }
    void LogAppEvent(const std::string& name) override { Note("app event", {{"name", name}}); }
    Task<std::string> GetAppLink() override;
    Task<std::string> FetchDeferredAppLink() override { return FinishedTask(std::string()); }

private:
    Task<std::string> AskPlayer();
    void Take(const std::string& answer, const std::vector<std::string>& permissions);

    bool initialized = false;
};

namespace {

constexpr double secondsToAnswer = 0.5;
constexpr int friendsCount = 12;
constexpr const char* userKey = "SimulatedFacebookUser";
constexpr const char* grantedKey = "SimulatedFacebookGranted";  // each permission is followed by a space

Value::List ToList(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

}  // namespace

FacebookSdk& FacebookSdk::Instance() { return SimulatedFacebook::Instance(); }

Task<> SimulatedFacebook::Init() {
    Note("init");
    AWAIT(Delay(secondsToAnswer));
    initialized = true;
}

void SimulatedFacebook::SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) {
    Note("data processing", {{"options", ToList(options)}, {"country", country}, {"state", state}});
}

Task<FacebookSdk::LoginResult> SimulatedFacebook::LogInWithReadPermissions(std::vector<std::string> permissions) {
    Note("log in", {{"permissions", ToList(permissions)}});
    AWAIT(Delay(secondsToAnswer));
    std::string answer = Answer();
    if (answer.empty()) answer = AWAIT(AskPlayer());
    if (answer == "cancelled") co_return LoginResult{.Cancelled = true, .Error = "User cancelled"};
    if (answer == "offline") co_return LoginResult{.Error = "CONNECTION_FAILURE: CONNECTION_FAILURE"};
    if (answer == "failed")
        co_return LoginResult{.Error = "The network had a problem",
                              .ErrorDictionary = {{"error_code", "2"}},
                              .RawResult = "error_code=2"};
    Take(answer, permissions);
    co_return LoginResult();
}

Task<std::string> SimulatedFacebook::AskPlayer() {
    GameShown(false);
    const Finally shownAgain([this] { GameShown(true); });
    std::string answer = CurrentProfileName();
    if (answer.empty()) {
        answer = AWAIT(SignInSheet::Ask("FACEBOOK"));
    } else {
        if (!AWAIT(ServiceSheet::Ask("FACEBOOK (SIMULATED)", "Brisklane would like to see your friends.", "Allow",
                                     "Not now")))
            answer = "cancelled";
    }
    co_return answer;
}

void SimulatedFacebook::Take(const std::string& answer, const std::vector<std::string>& permissions) {
    constexpr std::string_view without = " without ";
    const std::size_t end = std::min(answer.find(without), answer.size());
    const std::string name = answer.substr(0, end);
    const std::string refused = answer.substr(std::min(end + without.size(), answer.size()));
    std::string granted = name == CurrentProfileName() ? Preferences::GetText(grantedKey) : "";
    for (const std::string& permission : permissions)
        if (permission != refused && granted.find(permission + " ") == granted.npos) granted += permission + " ";
    Preferences::SetText(userKey, name);
    Preferences::SetText(grantedKey, granted);
    Preferences::Save();
}

bool SimulatedFacebook::HasPermission(const std::string& permission) const {
    return IsLoggedIn() && Preferences::GetText(grantedKey).find(permission + " ") != std::string::npos;
}

std::optional<FacebookSdk::AccessToken> SimulatedFacebook::CurrentAccessToken() const {
    const std::string user = Preferences::GetText(userKey);
    if (user.empty()) return {};
    return AccessToken{user, "facebook:" + user};
}

void SimulatedFacebook::LogOut() {
    Note("log out");
    Preferences::Delete(userKey);
    Preferences::Save();
}

std::string SimulatedFacebook::CurrentProfileName() const { return Preferences::GetText(userKey); }

Task<std::vector<std::string>> SimulatedFacebook::GetFriends() {
    Note("get friends");
    AWAIT(Delay(secondsToAnswer));
    if (Device::InternetReachability() == Reachability::None || Answer() == "offline")
        throw Exception("CONNECTION_FAILURE");
    std::vector<std::string> friends;
    for (int number = 1; number <= friendsCount && HasPermission("user_friends"); ++number)
        friends.push_back("friend" + std::to_string(number));
    co_return friends;
}

Task<std::string> SimulatedFacebook::GetAppLink() { return FinishedTask(std::string(AppLinks::Instance().launch)); }

}  // namespace brisklane
