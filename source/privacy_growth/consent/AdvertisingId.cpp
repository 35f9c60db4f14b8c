/*
 * Asks for the advertising id and stores the answer in analytics and in the player's profile. A
 * new request cancels the one before, and so does a player who leaves, so a late reply can't
 * overwrite a newer one or reach the wrong profile.
 */
#include "privacy_growth/consent/AdvertisingId.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

namespace {

struct Requests : Singleton<Requests> {
    Requests() {
        CurrentPlayer::Instance().Left.Add([this] { latest.End(); });  // a reply would count for the next player
    }
    CancelScope latest;
};

void SaveAdvertisingId(const std::string& advertisingId, bool trackingEnabled, const std::string& error) {
    LogInfo("advertisingId {} {} {}", advertisingId, ToText(trackingEnabled), error);
    // After an error, the id that was stored before stays.
    if (!error.empty()) {
        LogError("RequestAdvertisingIdentifierAsync error: {}", error);
        return;
    }
    CustomAnalyticsEvent::SetUserProperty("IDFA", advertisingId, eAnalyticsEventReportingType::Both);
    Player().IDFA = advertisingId;
    AnalyticsWrapper::UpdateIDFA(advertisingId);
}

}  // namespace

void PublishAdvertisingId() {
    CancelScope& latest = Requests::Instance().latest;
    // Must come before the new token is taken. Each reply checks the token of its own request.
    latest.End();
    const auto take = [wanted = latest.StopToken()](const std::string& id, bool enabled, const std::string& error) {
        if (!wanted.stop_requested()) SaveAdvertisingId(id, enabled, error);
    };
    // Throws if the age isn't set. If the id is withheld, the callback has already stored the
    // zeros when this returns true.
    if (ConsentManager::Instance().RequestAdvertisingIdentifierAsync(take))
        LogInfo("Could not request Advertising Identifier due to no consent or age below 16");
}

}  // namespace brisklane
