/*
 * Sends two small reports, a step of the level funnel and a click on a rewarded ad. The step goes
 * out twice with the same type and sub type, as a named event and as a typed record, while the
 * click is sent as a typed record alone.
 */
#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"

namespace brisklane {

void CustomAnalyticsEvent::LogLevelStep(const std::string& step) {
    LogEvent("app_step", {{"type", "level_funnel"}, {"sub_type", step}}, eAnalyticsEventReportingType::Firebase);
    AppStepParameters parameters;
    parameters.Type = "level_funnel";
    parameters.SubType = step;
    AnalyticsPostEventHelper::PostAppStepEvent(parameters);
}

void CustomAnalyticsEvent::LogRewardedAdClicked(const std::string& placement, const std::string& screen) {
    AdClickedParameters parameters;
    parameters.AdUnit = "rewarded_video";
    parameters.Available = true;
    parameters.Placement = placement;
    parameters.Screen = screen;
    AnalyticsManager::PostAdClickedEvent(parameters);
}

}  // namespace brisklane
