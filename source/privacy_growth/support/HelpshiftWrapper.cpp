/*
 * Links the game to the support service: logs the player in, opens the help screen with facts
 * about the player and device, and turns the service's events into the game's own. `Init` installs
 * the service and adds the listeners once. Later events update the visibility, login state and
 * unread count, which the rest of the game reads. `ShowHelp` logs in when needed, so callers don't
 * have to.
 */
#include "privacy_growth/support/HelpshiftWrapper.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "backend/session/QuvoBackendService.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

namespace {

Value::Map DescribePlayer() {
    using enum CustomIssueFieldType;
    // The limit is inclusive: age 13 gives true, age 12 gives false.
    constexpr int adultAge = 13;
    const QuvoBackendService& backend = Session();
    const UserData& player = Player();
    const DeviceFacts& device = Device::Facts();
    const auto yearOne = std::chrono::local_days(std::chrono::year(1) / 1 / 1);
    // Milliseconds of local time since the start of year 1, so midnight on the second day of that
    // year would be 86400000.
    const auto date = std::chrono::floor<std::chrono::milliseconds>(Clock::LocalNow() - yearOne);
    const std::tuple<const char*, CustomIssueFieldType, Value> facts[] = {
        {"date", Date, date.count()},
        {"profile_id", SingleLine, backend.userID},
        {"language", SingleLine, LanguageManager::Instance().CurrentLanguageShortCode()},
        {"device_type", SingleLine, device.Kind},
        {"device_model", SingleLine, device.Model},
        {"system_memory", Number, device.SystemMemory},
        {"os", SingleLine, device.OperatingSystem},
        {"gamedata_key", SingleLine, backend.gamedataHash},
        {"gdpr_consent", Boolean, player.GDPRConsent()},
        {"coppa_compliant", Boolean, player.UserAge >= adultAge},
    };
    Value::Map metadata;
    for (const auto& [name, type, value] : facts) AddCustomIssueField(metadata, name, type, value);
    return metadata;
}

}  // namespace

// Empty texts keep the earlier values, but `Debug` is always replaced.
void HelpShiftSettings::MergeSettings(const HelpShiftSettings& other) {
    if (!other.DomainName.empty()) DomainName = other.DomainName;
    if (!other.AndroidAppID.empty()) AndroidAppID = other.AndroidAppID;
    Debug = other.Debug;
}

void AddCustomIssueField(Value::Map& metadata, const std::string& name, CustomIssueFieldType type, Value value) {
    constexpr const char* key = "customIssueFields";
    // The first field creates the inner map, and later ones join it.
    if (!metadata.Find(key)) metadata.Set(key, Value::Map());
    // The type is sent as its lower-case name, so `SingleLine` becomes "singleline".
    const std::string kind = boost::to_lower_copy(std::string(boost::describe::enum_to_string(type, "")));
    metadata.Find(key)->As<Value::Map>()->Set(name, Value::Map{{"type", kind}, {"value", std::move(value)}});
}

void HelpshiftWrapper::Init(const Log& logger, const HelpShiftSettings& settings) {
    log = logger;
    Value::Map configuration;
    if (settings.Debug) configuration.Set("enableLogging", true);
    SupportDesk::Instance().Install(settings.AndroidAppID, settings.DomainName, configuration);
    PlayerSupport::Register();
    // `Init` may run again after a restart, but a second `Listen` would handle each event twice.
    if (!std::exchange(isListening, true)) Listen();
}

void HelpshiftWrapper::Listen() {
    SceneObject& watcher = SceneObject::Create("HelpShiftPauseWatcher");
    watcher.KeepAcrossScenes();
    // The system may have closed the support screen without an event.
    watcher.Add<AppStateCallback>().OnAppPaused = [this](bool paused) {
        // Changes only the flag; `OnUIToggle` isn't raised on this path.
        if (!paused) IsUIVisible = false;
    };
    // Keeps the next player from using the old player's support login.
    CurrentPlayer::Instance().Left.Add([this] {
        if (IsLoggedIn) Logout();
    });
    SupportDesk& desk = SupportDesk::Instance();
    desk.EventReceived.Add([this](const std::string& name, const Value::Map& data) { OnHelpshiftEvent(name, data); });
    desk.AuthenticationFailed.Add([this](SupportAuthError reason) {
        // Lets the next `ShowHelp` try to log in again.
        IsLoggedIn = false;
        OnAuthenticateError(reason);
    });
    // These handlers read `log` through `this`, so they use the new logger after another `Init`.
    OnUIToggle.Add([this](bool visible) { log.Info(visible ? "Support screen opened" : "Support screen closed"); });
    OnAuthenticateError.Add([this](SupportAuthError reason) {
        log.WarningFormat("Support refuses the player: {}", boost::describe::enum_to_string(reason, ""));
    });
    OnEvent.Add([this](const std::string& name, const Value::Map&) { log.Info(name); });
}

void HelpshiftWrapper::OnHelpshiftEvent(const std::string& name, const Value::Map& data) {
    const Value* visible = data.Find("visible");
    if (name == "widgetToggle" && visible) {
        // A value other than a boolean true counts as hidden.
        IsUIVisible = *visible == Value(true);
        OnUIToggle(IsUIVisible);
    }
    const Value* count = data.Find("count");
    // A missing or non-integer count leaves the unread number unchanged, but `OnEvent` is still
    // raised below.
    if (name == "receivedUnreadMessageCount" && count && count->As<std::int64_t>())
        SetUnreadMessages(static_cast<int>(*count->As<std::int64_t>()));
    OnEvent(name, data);
}

void HelpshiftWrapper::SetUnreadMessages(int count) {
    unreadMessages = count;
    OnUnreadMessageCountUpdated(count);
}

void HelpshiftWrapper::Login(const std::string& userId) {
    // Set without waiting for the service; a refused login resets it through
    // `AuthenticationFailed`.
    IsLoggedIn = true;
    SupportDesk::Instance().Login({{"userId", userId}});
}

void HelpshiftWrapper::Logout() {
    IsLoggedIn = false;
    SetUnreadMessages(0);  // the messages belong to the old player
    SupportDesk::Instance().Logout();
}

void HelpshiftWrapper::SetLanguage(const std::string& languageCode) {
    SupportDesk::Instance().SetLanguage(languageCode);
}

void HelpshiftWrapper::ShowHelp() {
    // Must precede `ShowFAQs`, so that the request belongs to this player.
    if (!IsLoggedIn) Login(Session().userID);
    ShowFAQs(ConsentManager::Instance().GetData().IsCoppaUser(), DescribePlayer());
}

void HelpshiftWrapper::ShowFAQs(bool isCoppaUser, Value::Map metadata) {
    if (isCoppaUser) metadata.Set("fullPrivacy", "true");
    // Added here rather than in `DescribePlayer`, so that direct callers of `ShowFAQs` send it
    // too.
    AddCustomIssueField(metadata, "vendor_id", CustomIssueFieldType::SingleLine, Device::UniqueId());
    SupportDesk::Instance().ShowFAQs(metadata);
}

}  // namespace brisklane

RECORD_JSON(brisklane::HelpShiftSettings)
