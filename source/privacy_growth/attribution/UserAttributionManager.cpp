#include "privacy_growth/attribution/UserAttributionManager.h"

#include "engine/core/Json.h"
#include "engine/data/Resources.h"
#include "engine/device/AppLinks.h"
#include "privacy_growth/attribution/AttributionLink.h"

namespace brisklane {

void UserAttributionManager::Start(const Log& logger, AttributionUser user) {
    log = logger;
    if (IsInitialized()) {
        constexpr const char* reason = "The UserAttributionManager is already initialized.";
        log.Warning(reason);
        throw UserAttributionInitException(reason);
    }
    const auto configuration = Resources::Text("GeneratedBuildResources/UserAttributionConfiguration");
    if (!configuration) Refuse("Could not find active configuration. Abort!");
    if (user.UserID.empty()) Refuse("User Id passed is empty. Abort!");

    provider.emplace(log, FromJson<UserAttributionConfiguration>(*configuration), std::move(user));
    Attribution::Register();
    AttributionSdk::Instance().ConversionValueUpdated.Add([this](int value) {
        TrackEvent("user_conversion", {{"ConversionValue", std::to_string(value)}});
    });
    FollowLinks();
}

void UserAttributionManager::Refuse(const char* reason) const {
    log.Error(reason);
    throw UserAttributionInitException(reason);
}

void UserAttributionManager::FollowLinks() {
    AppLinks& links = AppLinks::Instance();
    links.opened.Add([this](const std::string& link) {
        const Value::Map data = ResolveAttributionData(link, log);
        if (!data.empty()) TrackEvent("user_attribution", data);
    });
    if (!links.launch.empty()) TrackEvent("user_launch_attribution", ResolveAttributionData(links.launch, log));
}

void UserAttributionManager::TrackEvent(const std::string& eventName, const Value::Map& data) {
    if (provider) provider->TrackEvent(eventName, data);
}

void UserAttributionManager::TrackIAP(double price, const std::string& currency) {
    if (provider) provider->TrackIAP(price, currency);
}

void UserAttributionManager::SetGDPRConsent(bool given) {
    if (provider) provider->SetGDPRConsent(given);
}

void UserAttributionManager::TrackAdRevenue(const ImpressionData& seen) {
    if (!provider) return;
    const std::pair<const char*, std::string> details[] = {
        {"ad_unit_id", seen.InstanceId},  {"ad_unit_name", seen.InstanceName},   {"impression_id", seen.AuctionId},
        {"network_name", seen.AdNetwork}, {"ad_placement_name", seen.Placement}, {"ad_type", seen.AdUnit},
        {"precision", seen.Precision},
    };
    AttributionSdk::AdData data{"IronSource", "USD", seen.Revenue, {}};
    for (const auto& [key, value] : details)
        if (!value.empty()) data.Details.Set(key, value);
    provider->TrackAdRevenue(data);
}

}  // namespace brisklane
