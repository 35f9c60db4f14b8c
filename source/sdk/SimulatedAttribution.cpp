#include "sdk/SimulatedAttribution.h"

#include <charconv>

#include "engine/core/Json.h"

namespace brisklane {

constexpr double secondsToFindALink = 2;

AttributionSdk& AttributionSdk::Instance() { return SimulatedAttribution::Instance(); }

void SimulatedAttribution::Start(const Configuration& configuration) {
    Note("start", {{"customUserId", configuration.CustomUserId},
                   {"enableLogging", configuration.EnableLogging},
                   {"sessionTimeoutInSec", configuration.SessionTimeoutInSec}});
    if (Answer().starts_with('{')) FindDeferredLink(Answer());
}

Task<> SimulatedAttribution::FindDeferredLink(std::string parameters) {
    AWAIT(Delay(secondsToFindALink));
    DeferredLinkFound(*ParseJson(parameters).As<Value::Map>());
}

std::optional<int> SimulatedAttribution::ConversionValue() const {
    const std::string& answer = Answer();
    int value = 0;
    if (std::from_chars(answer.data(), answer.data() + answer.size(), value).ec != std::errc()) return {};
    return value;
}

void SimulatedAttribution::SendEvent(const std::string& name, const Value::Map& attributes) {
    Note("event", {{"name", name}, {"attributes", attributes}});
}

void SimulatedAttribution::Revenue(const std::string& currency, double amount) {
    Note("revenue", {{"currency", currency}, {"amount", amount}});
    if (const std::optional<int> value = ConversionValue()) ConversionValueUpdated(*value);
}

void SimulatedAttribution::SendCustomRevenue(const CustomRevenue& revenue) {
    Value::Map told{{"name", revenue.EventName}, {"currency", revenue.Currency}, {"amount", revenue.Amount}};
    if (!revenue.ProductSKU.empty()) {
        told.Set("sku", revenue.ProductSKU);
        told.Set("product", revenue.ProductName);
        told.Set("category", revenue.ProductCategory);
        told.Set("quantity", revenue.ProductQuantity);
        told.Set("price", revenue.ProductPrice);
    }
    Note("customRevenue", std::move(told));
}

void SimulatedAttribution::AdRevenue(const AdData& data) {
    Note("adRevenue", {{"platform", data.Platform},
                       {"currency", data.Currency},
                       {"revenue", data.Revenue},
                       {"details", data.Details}});
}

}  // namespace brisklane
