/*
 * Answers an open route from one region kept in memory. `SetRegion` may replace it at any time, so
 * both sides take the same mutex. The route captures `this`, so the object must live as long as
 * the router can call it.
 */
#include "server/Location.h"

#include <algorithm>
#include <array>

namespace server {

// Countries where players must consent before their data is used.
constexpr std::array<std::string_view, 32> consentCountries = {
    "AT", "BE", "BG", "CH", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR", "GB", "GR", "HR", "HU",
    "IE", "IS", "IT", "LI", "LT", "LU", "LV", "MT", "NL", "NO", "PL", "PT", "RO", "SE", "SI", "SK"};

Location::Location(Router& router) {
    router.AddOpen(
        "GET /location_check",
        {"Returns which privacy laws apply at the caller's location. With `is_gdpr`, the game asks for consent before "
         "it uses data."},
        [this](const Request&) -> Response {
            // The comparison is exact: "DE" gives only `is_gdpr`, "US" only `is_us`, and an empty
            // region neither.
            std::lock_guard guard(lock);
            return Value::Map{{"is_gdpr", std::ranges::count(consentCountries, region) > 0}, {"is_us", region == "US"}};
        });
}

void Location::SetRegion(std::string country) {
    std::lock_guard guard(lock);
    region = std::move(country);
}

}  // namespace server
