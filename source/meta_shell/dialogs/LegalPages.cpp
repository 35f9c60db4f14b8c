#include "meta_shell/dialogs/LegalPages.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/pipeline/AnalyticsEvent.h"
#include "engine/core/Records.h"
#include "foundation/Settings.h"
#include "sdk/Browser.h"

namespace brisklane {

namespace {

struct LegalPagesSettings {
    static constexpr const char* settingsId = "brisklane.legal";

    std::string Site = "https://www.brisklane.example";
};
BOOST_DESCRIBE_STRUCT(LegalPagesSettings, (), (Site))

void Open(const char* path, const char* action) {
    Browser::Instance().Open(Settings::Fetch<LegalPagesSettings>()->Site + path);
    ReportLegalPage(action);
}

}  // namespace

void OpenPrivacyPolicy() { Open("/privacy-policy", "PrivacyPolicy"); }
void OpenTermsOfService() { Open("/terms-of-service", "TermsOfUse"); }

void ReportLegalPage(const std::string& action) {
    Value::Map parameters;
    if (!action.empty()) parameters.Set("action", action);
    parameters.Set("event_id", NewGuid());
    CustomAnalyticsEvent::LogEvent("data_handling", parameters, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane

RECORD_JSON(brisklane::LegalPagesSettings)
