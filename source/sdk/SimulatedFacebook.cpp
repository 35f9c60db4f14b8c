/*
 * Simulates a Facebook login whose session consists of two texts in Preferences: the player's name
 * and the granted permissions. LogInWithReadPermissions takes its outcome from the reply, or from
 * a dialog if the reply is empty, and SaveLogin stores a successful login. The access token, the
 * profile name, the permission checks and the friends list are derived from these texts, so a
 * login lasts until LogOut deletes the name.
 */
#include <algorithm>

#include "engine/core/Finally.h"
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Device.h"
#include "sdk/FacebookSdk.h"
#include "sdk/MessageDialog.h"
#include "sdk/SignInDialog.h"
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
    void ActivateApp() override { RecordCall("activate"); }
    void SetUserId(const std::string& userId) override { RecordCall("set user", {{"id", userId}}); }
    void LogAppEvent(const std::string& name) override { RecordCall("app event", {{"name", name}}); }
    Task<std::string> GetAppLink() override;
    Task<std::string> FetchDeferredAppLink() override { return FinishedTask(std::string()); }

private:
    Task<std::string> PromptPlayer();
    void SaveLogin(const std::string& reply, const std::vector<std::string>& permissions);

    // Becomes true when the delay in Init is over. Only IsInitialized reads it; the other methods
    // don't wait for it.
    bool initialized = false;
};

namespace {

constexpr double secondsToReply = 0.5;
constexpr int friendsCount = 12;
constexpr const char* userKey = "SimulatedFacebookUser";
constexpr const char* grantedKey = "SimulatedFacebookGranted";  // each permission is followed by a space

Value::List ToList(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

}  // namespace

FacebookSdk& FacebookSdk::Instance() { return SimulatedFacebook::Instance(); }

Task<> SimulatedFacebook::Init() {
    RecordCall("init");
    AWAIT(Delay(secondsToReply));
    initialized = true;
}

void SimulatedFacebook::SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) {
    RecordCall("data processing", {{"options", ToList(options)}, {"country", country}, {"state", state}});
}

Task<FacebookSdk::LoginResult> SimulatedFacebook::LogInWithReadPermissions(std::vector<std::string> permissions) {
    RecordCall("log in", {{"permissions", ToList(permissions)}});
    AWAIT(Delay(secondsToReply));
    std::string reply = Reply();
    // The dialog's answer goes through the same checks as a reply. That's how PromptPlayer can
    // report a refusal, with the word "cancelled".
    if (reply.empty()) reply = AWAIT(PromptPlayer());
    if (reply == "cancelled") co_return LoginResult{.Cancelled = true, .Error = "User cancelled"};
    if (reply == "offline") co_return LoginResult{.Error = "CONNECTION_FAILURE: CONNECTION_FAILURE"};
    if (reply == "failed")
        co_return LoginResult{.Error = "The network had a problem",
                              .ErrorDictionary = {{"error_code", "2"}},
                              .RawResult = "error_code=2"};
    SaveLogin(reply, permissions);
    co_return LoginResult();
}

// If no name is stored, it asks for one. Otherwise, the stored player only has to agree, and the
// result is the stored name or "cancelled".
Task<std::string> SimulatedFacebook::PromptPlayer() {
    GameShown(false);
    // Runs when the method is left, even by an exception from a dialog, so the game doesn't stay
    // hidden.
    const Finally shownAgain([this] { GameShown(true); });
    std::string reply = CurrentProfileName();
    if (reply.empty()) {
        reply = AWAIT(SignInDialog::Show("FACEBOOK"));
    } else {
        if (!AWAIT(MessageDialog::Show("FACEBOOK (SIMULATED)", "Brisklane would like to see your friends.", "Allow",
                                       "Not now")))
            reply = "cancelled";
    }
    co_return reply;
}

// Splits the reply into a name and an optional refused permission, then stores the name and the
// permissions granted.
void SimulatedFacebook::SaveLogin(const std::string& reply, const std::vector<std::string>& permissions) {
    constexpr std::string_view without = " without ";
    // Without the separator, find returns npos, and the minimum turns this into the length of the
    // reply, so the whole reply is the name. In "ann without user_friends", the separator is at 3,
    // and the name is "ann".
    const std::size_t end = std::min(reply.find(without), reply.size());
    const std::string name = reply.substr(0, end);
    // The separator has 9 characters, so the example continues at 3 + 9 = 12 with "user_friends".
    // For "ann" alone, 12 is limited to 3, because substr throws if it starts beyond the end. The
    // result is then empty, and nothing is refused.
    const std::string refused = reply.substr(std::min(end + without.size(), reply.size()));
    // Must run before the new name is stored, because it compares with the old one. The same
    // player keeps earlier permissions, and another player starts with none. So does a player who
    // returns after LogOut, because no name is stored then.
    std::string granted = name == CurrentProfileName() ? Preferences::GetText(grantedKey) : "";
    // If "ann without user_friends" is asked for "email" and "user_friends", "email " is added.
    // Permissions that are already in the text are skipped, so it doesn't grow with each login.
    for (const std::string& permission : permissions)
        if (permission != refused && granted.find(permission + " ") == granted.npos) granted += permission + " ";
    Preferences::SetText(userKey, name);
    Preferences::SetText(grantedKey, granted);
    Preferences::Save();
}

// The login check is needed because LogOut leaves the granted permissions in Preferences.
bool SimulatedFacebook::HasPermission(const std::string& permission) const {
    return IsLoggedIn() && Preferences::GetText(grantedKey).find(permission + " ") != std::string::npos;
}

// A stored name is all that makes a player logged in. For "ann", the token consists of "ann" and
// "facebook:ann".
std::optional<FacebookSdk::AccessToken> SimulatedFacebook::CurrentAccessToken() const {
    const std::string user = Preferences::GetText(userKey);
    if (user.empty()) return {};
    return AccessToken{user, "facebook:" + user};
}

void SimulatedFacebook::LogOut() {
    RecordCall("log out");
    Preferences::Delete(userKey);
    Preferences::Save();
}

std::string SimulatedFacebook::CurrentProfileName() const { return Preferences::GetText(userKey); }

Task<std::vector<std::string>> SimulatedFacebook::GetFriends() {
    RecordCall("get friends");
    AWAIT(Delay(secondsToReply));
    // Read after the delay, so a connection lost in the meantime also fails. A real loss of the
    // network counts as well as the reply "offline".
    if (Device::InternetReachability() == Reachability::None || Reply() == "offline")
        throw Exception("CONNECTION_FAILURE");
    std::vector<std::string> friends;
    // Without the permission, the loop ends before its first round, and the caller gets an empty
    // list instead of an exception. With it, the names run from "friend1" to "friend12".
    for (int number = 1; number <= friendsCount && HasPermission("user_friends"); ++number)
        friends.push_back("friend" + std::to_string(number));
    co_return friends;
}

Task<std::string> SimulatedFacebook::GetAppLink() { return FinishedTask(std::string(AppLinks::Instance().launch)); }

}  // namespace brisklane
