#include "analytics/Analytics.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "game/GameReports.h"

namespace brisklane {

void BeginAnalytics() {
    AnalyticsManager::Init();
    FirebaseApplication::Init();
    GameReports::UserProperty.Add([](const std::string& name, const std::string& value) {
        CustomAnalyticsEvent::SetUserProperty(name, value, eAnalyticsEventReportingType::Both);
    });
    GameReports::GameEvent.Add([](const std::string& name, const Value::Map& parameters) {
        CustomAnalyticsEvent::LogEvent(name, parameters, eAnalyticsEventReportingType::Both);
    });
}

}  // namespace brisklane
