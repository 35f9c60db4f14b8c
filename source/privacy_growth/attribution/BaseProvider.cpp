/*
 * Turns each kind of revenue into a named event and hands it to the derived class's `TrackEvent`,
 * so a provider needs its own version only if its service has special calls for revenue.
 */
#include "privacy_growth/attribution/BaseProvider.h"

#include "engine/core/Format.h"

namespace brisklane {

void BaseProvider::TrackIAP(double price, const std::string& currency) {
    TrackEvent("purchase", {{"revenue", ToText(price)}, {"currency", currency}});
}

void BaseProvider::TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue) {
    TrackEvent(revenue.EventName, {});
}

void BaseProvider::TrackAdRevenue(const AttributionSdk::AdData& data) {
    Value::Map event{{"ad_mediation", data.Platform}, {"currency", data.Currency}, {"revenue", ToText(data.Revenue)}};
    for (const auto& [key, value] : data.Details) event.Set(key, value);
    TrackEvent("ad_revenue", event);
}

}  // namespace brisklane
