/*
 * Records attribution calls and lets one reply play two parts. A reply that starts with a brace is
 * a deferred link, delivered some time after Start. One that starts with a number is the
 * conversion value, announced after Revenue.
 */
#include "sdk/SimulatedAttribution.h"

#include <charconv>

#include "engine/core/Json.h"

namespace brisklane {

constexpr double secondsToFindALink = 2;

AttributionSdk& AttributionSdk::Instance() { return SimulatedAttribution::Instance(); }

void SimulatedAttribution::Start(const Configuration& configuration) {
    RecordCall("start", {{"customUserId", configuration.CustomUserId},
                         {"enableLogging", configuration.EnableLogging},
                         {"sessionTimeoutInSec", configuration.SessionTimeoutInSec}});
    // The reply is looked at only here, so a link that is set after Start isn't found.
    if (Reply().starts_with('{')) FindDeferredLink(Reply());
}

// Keeps its own copy of the text, because the reply may change during the wait. The text must be a
// JSON object.
Task<> SimulatedAttribution::FindDeferredLink(std::string parameters) {
    AWAIT(Delay(secondsToFindALink));
    DeferredLinkFound(*ParseJson(parameters).As<Value::Map>());
}

std::optional<int> SimulatedAttribution::ConversionValue() const {
    const std::string& reply = Reply();
    int value = 0;
    // Reads leading digits only: "12abc" gives 12, while an empty text, a leading space or a
    // number too large for an int gives no value.
    if (std::from_chars(reply.data(), reply.data() + reply.size(), value).ec != std::errc()) return {};
    return value;
}

void SimulatedAttribution::SendEvent(const std::string& name, const Value::Map& attributes) {
    RecordCall("event", {{"name", name}, {"attributes", attributes}});
}

void SimulatedAttribution::Revenue(const std::string& currency, double amount) {
    RecordCall("revenue", {{"currency", currency}, {"amount", amount}});
    // Raised after the call is recorded, and also when the value is the same as before.
    if (const std::optional<int> value = ConversionValue()) ConversionValueUpdated(*value);
}

void SimulatedAttribution::SendCustomRevenue(const CustomRevenue& revenue) {
    Value::Map arguments{{"name", revenue.EventName}, {"currency", revenue.Currency}, {"amount", revenue.Amount}};
    // The product details belong together, so without a SKU none of them is recorded.
    if (!revenue.ProductSKU.empty()) {
        arguments.Set("sku", revenue.ProductSKU);
        arguments.Set("product", revenue.ProductName);
        arguments.Set("category", revenue.ProductCategory);
        arguments.Set("quantity", revenue.ProductQuantity);
        arguments.Set("price", revenue.ProductPrice);
    }
    RecordCall("customRevenue", std::move(arguments));
}

void SimulatedAttribution::AdRevenue(const AdData& data) {
    RecordCall("adRevenue", {{"platform", data.Platform},
                             {"currency", data.Currency},
                             {"revenue", data.Revenue},
                             {"details", data.Details}});
}

}  // namespace brisklane
