#include "meta_shell/dialogs/OpenHyperlinks.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/pipeline/AnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/ui/TextLinks.h"
#include "sdk/Browser.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(OpenHyperlinks);

namespace {

void Open(const std::string& address, int place) {
    Browser::Instance().Open(address);
    Value::Map parameters;
    if (place < 2) parameters.Set("action", place == 0 ? "TermsOfUse" : "PrivacyPolicy");
    parameters.Set("event_id", NewGuid());
    CustomAnalyticsEvent::LogEvent("data_handling", parameters, eAnalyticsEventReportingType::Both);
}

}  // namespace

void OpenHyperlinks::Start() { Object().Get<TextLinks>()->tapped.Add(this, Open); }

}  // namespace brisklane
