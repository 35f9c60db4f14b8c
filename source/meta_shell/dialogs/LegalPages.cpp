/*
 * Builds the addresses of the legal pages, opens them and reports it. Page joins the site from the
 * settings with a path, OpenPage shows the result in the browser and in a toast, and
 * ReportLegalPage logs an event. OpenPage by itself reports nothing, so code that opens other
 * links has to call both.
 */
#include "meta_shell/dialogs/LegalPages.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Guid.h"
#include "engine/core/Records.h"
#include "engine/data/HostOverride.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "sdk/Browser.h"

namespace brisklane {

namespace {

struct LegalPagesSettings {
    static constexpr const char* settingsId = "brisklane.legal";

    std::string Site = BackendSettings::Address();
};
BOOST_DESCRIBE_STRUCT(LegalPagesSettings, (), (Site))

std::string Page(const char* path) {
    std::string site = Settings::Fetch<LegalPagesSettings>()->Site;
    // The paths begin with a slash, so one at the end of the site is dropped: "host/" gives
    // "host/privacy-policy", not "host//privacy-policy".
    if (site.ends_with('/')) site.pop_back();
    return HostOverride::ForBrowser(site + path);
}

void Open(const std::string& page, const char* action) {
    OpenPage(page);
    ReportLegalPage(action);
}

}  // namespace

void OpenPage(const std::string& address) {
    Browser::Instance().Open(address);
    // The toast leaves out the scheme. After "https", the "://" is found at 5, so the shown text
    // starts at 8. An address without a scheme is shown whole.
    const auto name = address.find("://");
    TextFeedbackManager::ShowToast("strPageAddress", name == address.npos ? address : address.substr(name + 3));
}

std::string PrivacyPolicyPage() { return Page("/privacy-policy"); }
std::string TermsOfServicePage() { return Page("/terms-of-service"); }

void OpenPrivacyPolicy() { Open(PrivacyPolicyPage(), "PrivacyPolicy"); }
void OpenTermsOfService() { Open(TermsOfServicePage(), "TermsOfUse"); }

void ReportLegalPage(const std::string& action) {
    Value::Map parameters;
    // An empty action leaves the parameter out instead of sending an empty one.
    if (!action.empty()) parameters.Set("action", action);
    parameters.Set("event_id", NewGuid());
    CustomAnalyticsEvent::LogEvent("data_handling", parameters, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane

RECORD_JSON(brisklane::LegalPagesSettings)
