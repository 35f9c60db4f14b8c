/*
 * Connects the game's reports to the analytics services. The game code announces what happens
 * through signals such as those of GameReports, and the handlers added here pass it on, so that
 * the senders need not know who receives it. StartAnalytics makes all connections and must run
 * once, before the reports that should arrive.
 */
#include "analytics/Analytics.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsSettings.h"
#include "analytics/CommonAttributes.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/mirror/AnalyticsWrapper.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "foundation/build/EnvironmentHandler.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "foundation/startup/Bootstrapper.h"
#include "game/GameReports.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {

namespace {

// Passes the reports of the Bootstrapper on to the static functions of AnalyticsWrapper. It has no
// state of its own.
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

// Adds the build to crash reports.
void AddBuildToCrashReports() {
    // Without details the two keys are left out, and the environment is still requested.
    if (const Details* details = Details::Instance())
        SetCrashKeys({{"build_identifier", details->BuildIdentifier}, {"build_number", details->BuildNumber}});
    EnvironmentHandler build(AnalyticsLogger(), std::make_shared<AssetReader>(""));
    // Registers the callback before loading starts, so that the result finds it. If there is no
    // client environment, the key stays unset.
    build.RequestClientEnvironment([](const std::optional<ClientEnvironment>& client) {
        if (client) CustomAnalyticsEvent::SetCrashKey("client_environment", client->id);
    });
    build.LoadEnvironments();
}

}  // namespace

void StartAnalytics() {
    FirebaseApplication::Init();
    // Only hands over the function. CheckDependencies decides when it is called.
    FirebaseApplication::CheckDependencies(AddBuildToCrashReports);
    // The Bootstrapper shares ownership, so the object outlives this function.
    Bootstrapper::Analytics = std::make_shared<BootstrapAnalytics>();
    // Makes the analytics forget the player as soon as the current player leaves.
    CurrentPlayer::Instance().Left.Add(AnalyticsWrapper::ForgetPlayer);
    // Each call adds another handler, so starting twice would send every property and event twice.
    GameReports::UserProperty.Add([](const std::string& name, const std::string& value) {
        CustomAnalyticsEvent::SetUserProperty(name, value, eAnalyticsEventReportingType::Both);
    });
    GameReports::GameEvent.Add([](const std::string& name, const Value::Map& parameters) {
        CustomAnalyticsEvent::LogEvent(name, parameters, eAnalyticsEventReportingType::Both);
    });
    GameReports::SocialAppEvent.Add([](const std::string& name) {
        // Events from before the SDK is initialized are dropped here, not kept for later.
        if (Facebook().IsInitialized()) Facebook().LogAppEvent(name);
    });
    GameReports::RewardedAdClicked.Add(CustomAnalyticsEvent::LogRewardedAdClicked);
    NetworkConnectionListener::Instance().InternetChecked.Add(AnalyticsWrapper::UpdateNetworkPing);
    // Report the player's A/B test group now, so that all later reports contain it. Players without a group get one
    // later, because they may still load a profile from another device.
    LocalDataManager& player = LocalDataManager::Instance();
    // Without a CustomDataManager this is skipped even for players who have a group.
    if (CustomDataManager::Instance() && player.UserData.UserSegment != eUserSegment::NONE) player.AssignUserSegment();
    // If it throws, all handlers above are already connected, and the caller has to deal with the
    // exception.
    AnalyticsManager::Init();  // last, because it throws if the disk can't be read
}

}  // namespace brisklane
