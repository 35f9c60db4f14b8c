#include "analytics/Analytics.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/mirror/AnalyticsWrapper.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "foundation/startup/Bootstrapper.h"
#include "game/GameReports.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {

namespace {

class BootstrapAnalytics : public IBootstrapAnalytics {
public:
    void ReportBootstrapStarted(const std::string& rootId, std::int32_t timeMsSinceStartup) override {
        AnalyticsWrapper::PostBootstrapStart(rootId, timeMsSinceStartup);
    }
    void ReportBootstrapStep(const BootstrapStepAnalyticsData& step) override {
        AnalyticsWrapper::PostBootstrapStep(step);
    }
    void ReportBootstrapEnd(const std::string& rootId, std::int32_t totalTimeMsWithStartup,
                            const std::string& errorMessage) override {
        AnalyticsWrapper::PostBootstrapEnd(rootId, totalTimeMsWithStartup, errorMessage);
    }
};

}  // namespace

void BeginAnalytics() {
    FirebaseApplication::Init();
    Bootstrapper::Analytics = std::make_shared<BootstrapAnalytics>();
    GameReports::UserProperty.Add([](const std::string& name, const std::string& value) {
        CustomAnalyticsEvent::SetUserProperty(name, value, eAnalyticsEventReportingType::Both);
    });
    GameReports::GameEvent.Add([](const std::string& name, const Value::Map& parameters) {
        CustomAnalyticsEvent::LogEvent(name, parameters, eAnalyticsEventReportingType::Both);
    });
    GameReports::SocialAppEvent.Add([](const std::string& name) {
        if (FacebookSdk::Instance().IsInitialized()) FacebookSdk::Instance().LogAppEvent(name);
    });
    NetworkConnectionListener::Instance().InternetChecked.Add(AnalyticsWrapper::UpdateNetworkPing);
    AnalyticsManager::Init();  // last: it fails when the disk can't be read
}

}  // namespace brisklane
