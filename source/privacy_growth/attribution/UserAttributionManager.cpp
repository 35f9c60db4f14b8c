/*
 * Links the game with the one provider that `Start` finds: tracking calls are passed on to it, and
 * changes of player, opened links and conversion data reach it through listeners. Until `provider`
 * is set, tracking calls and `ChangeUser` return without effect. `Start` therefore stores the
 * provider before it adds listeners, sends the device token or handles the launch link.
 */
#include "privacy_growth/attribution/UserAttributionManager.h"

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/device/AppLinks.h"
#include "foundation/build/FindValidInstance.h"
#include "game/profile/CurrentPlayer.h"
#include "privacy_growth/attribution/AttributionLink.h"
#include "sdk/PushMessaging.h"

namespace brisklane {

namespace {

// Converts all values to text, because the service accepts nothing else.
Value::Map InTexts(const Value::Map& data) {
    Value::Map texts;
    // A value of none becomes an empty text, so its key is still sent.
    for (const auto& [key, value] : data) texts.Set(key, value.IsNone() ? "" : PlainText(value));
    return texts;
}

}  // namespace

void UserAttributionManager::Start(const Log& logger, AttributionUser user) {
    log = logger;
    // A second start would add all listeners again, and each link or conversion value would be
    // tracked twice.
    if (IsInitialized()) {
        constexpr const char* reason = "The UserAttributionManager is already initialized.";
        log.Warning(reason);
        throw UserAttributionInitException(reason);
    }
    auto found = FindValidInstance<BaseProvider>("Quvo.UserAttribution", log, log);
    if (!found) ThrowInitError("No provider found. Abort!");
    const auto configuration = Content::Text("GeneratedBuildResources/UserAttributionConfiguration");
    if (!configuration) ThrowInitError("Could not find active configuration. Abort!");
    if (user.UserID.empty()) ThrowInitError("User Id passed is empty. Abort!");

    // Copied now, because the next line moves `user` away.
    userId = user.UserID;
    found->Initialize(*configuration, std::move(user));
    // Stored only after `Initialize` has returned. If that throws, `IsInitialized` stays false.
    provider = std::move(found);
    Attribution::Register();
    OnReceivedConversionData.Add([this](const Value::Map& data) { TrackEvent("user_conversion", InTexts(data)); });
    OnReceivedAttributionData.Add([this](const Value::Map& data) { TrackEvent("user_attribution", data); });
    CurrentPlayer& currentPlayer = CurrentPlayer::Instance();
    // The default user has no id and no consent, so the provider stops tracking for the player who
    // left.
    currentPlayer.Left.Add([this] { ChangeUser({}); });
    currentPlayer.ConsentChanged.Add([this] { ChangeUser({CurrentPlayer::Id(), CurrentPlayer::MayBeTracked()}); });
    SendDeviceToken();
    ListenToLinks();
}

void UserAttributionManager::ThrowInitError(const char* reason) const {
    log.Error(reason);
    throw UserAttributionInitException(reason);
}

void UserAttributionManager::ListenToLinks() {
    AppLinks& links = AppLinks::Instance();
    // Links opened during play are announced to all listeners of the event, one of which tracks
    // them. The launch link is instead kept in a field and tracked under a name of its own.
    links.opened.Add([this](const std::string& link) {
        const Value::Map data = ResolveAttributionData(link, log);
        if (!data.empty()) OnReceivedAttributionData(data);
    });
    if (links.launch.empty()) return;
    ApplicationLaunchAttributionData = ResolveAttributionData(links.launch, log);
    TrackEvent("user_launch_attribution", ApplicationLaunchAttributionData);
}

void UserAttributionManager::TrackEvent(const std::string& eventName, const Value::Map& data) {
    if (provider) provider->TrackEvent(eventName, data);
}

void UserAttributionManager::TrackIAP(double price, const std::string& currency) {
    if (provider) provider->TrackIAP(price, currency);
}

void UserAttributionManager::TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue) {
    if (provider) provider->TrackCustomRevenue(revenue);
}

bool UserAttributionManager::ChangeUser(const AttributionUser& user) {
    if (!provider) return false;
    provider->ChangeUser(user);
    // Sent again because `SingularSDKProvider` discards a token that arrives without consent.
    if (user.GDPRConsentGiven) SendDeviceToken();
    // `exchange` stores the new id and returns the old one: "p1" to "p2" gives true, while a
    // change of consent alone gives false.
    return std::exchange(userId, user.UserID) != user.UserID;
}

// Needs a provider, so call it only after `provider` is set. An empty token isn't sent.
void UserAttributionManager::SendDeviceToken() {
    const std::string token = PushMessaging::Instance().DeviceToken();
    if (!token.empty()) provider->SetServerUninstallToken(token);
}

void UserAttributionManager::TrackAdRevenue(const ImpressionData& seen) {
    if (!provider) return;
    const std::pair<const char*, std::string> details[] = {
        {"ad_unit_id", seen.InstanceId},  {"ad_unit_name", seen.InstanceName},   {"impression_id", seen.AuctionId},
        {"network_name", seen.AdNetwork}, {"ad_placement_name", seen.Placement}, {"ad_type", seen.AdUnit},
        {"precision", seen.Precision},
    };
    AttributionSdk::AdData data{"IronSource", "USD", seen.Revenue, {}};
    // Empty details are left out, so an ad without a placement has no "ad_placement_name" at all.
    for (const auto& [key, value] : details)
        if (!value.empty()) data.Details.Set(key, value);
    provider->TrackAdRevenue(data);
}

}  // namespace brisklane
