/*
 * Fetches the player's region flags from the server with one request and reads them from the JSON
 * reply. The server address comes from the settings and defaults to the backend's.
 */
#include "privacy_growth/consent/LocationCheck.h"

#include "engine/core/Records.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"

namespace brisklane {

namespace {

struct LocationCheckSettings {
    static constexpr const char* settingsId = "quvo.consent.location";

    std::string ServerURL = BackendSettings::Address();
};
BOOST_DESCRIBE_STRUCT(LocationCheckSettings, (), (ServerURL))

}  // namespace

Task<UserLocationData> RequestUserLocationData(std::shared_ptr<IHttpRequester> requester, std::stop_token stop) {
    // The path is simply appended, so the configured address shouldn't end with a slash.
    HttpRequest request{.Uri = Settings::Fetch<LocationCheckSettings>()->ServerURL + "/location_check"};
    const HttpResponse response = AWAIT(requester->Request(std::move(request), std::move(stop)));
    // Checked before parsing, so an error page isn't read as a region.
    if (!response.IsSuccess())
        throw Exception("Can't get the player's region: status " + std::to_string(response.Status));
    co_return FromJson<UserLocationData>(response.Content);
}

}  // namespace brisklane

RECORD_JSON(brisklane::UserLocationData)
RECORD_JSON(brisklane::LocationCheckSettings)
