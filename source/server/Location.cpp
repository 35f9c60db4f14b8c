#include "server/Location.h"

#include <algorithm>
#include <array>

namespace server {

// Where players must be asked before their data is used.
constexpr std::array<std::string_view, 32> askingCountries = {
    "AT", "BE", "BG", "CH", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR", "GB", "GR", "HR", "HU",
    "IE", "IS", "IT", "LI", "LT", "LU", "LV", "MT", "NL", "NO", "PL", "PT", "RO", "SE", "SI", "SK"};

Location::Location(Router& router) {
    router.AddOpen(
        "GET /location_check",
        {"Whether a law wants the player to be asked before data are used, by where the caller is."},
        [this](const Request&) -> Response {
            std::lock_guard guard(lock);
            return Value::Map{{"is_gdpr", std::ranges::count(askingCountries, region) > 0}, {"is_us", region == "US"}};
        });
}

void Location::SetRegion(std::string country) {
    std::lock_guard guard(lock);
    region = std::move(country);
}

}  // namespace server
