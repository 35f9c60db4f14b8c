/*
 * Sends a team action through two channels with the same six values, first as a named event and
 * then as a typed record. The type argument affects the first channel alone, so the record is
 * posted whatever the caller passes. A new value must be added in both places to keep the channels
 * alike.
 */
#include "analytics/reports/TeamAction.h"

#include "analytics/events/GameEvents.h"
#include "game/interfaces/LiveEvents.h"

namespace brisklane {

void ReportTeamAction(const TeamInfo& team, const std::string& action, int value, eAnalyticsEventReportingType type) {
    CustomAnalyticsEvent::LogEvent("team_action",
                                   {{"tm_name", team.Name},
                                    {"tm_logo", team.Badge},
                                    {"tm_type", team.Type},
                                    {"tm_members", team.Members},
                                    {"action", action},
                                    {"value", value}},
                                   type);
    TeamActionParameters parameters;
    parameters.TmName = team.Name;
    parameters.TmLogo = team.Badge;
    parameters.TmType = team.Type;
    parameters.TmMembers = team.Members;
    parameters.Action = action;
    parameters.Value = value;
    AnalyticsPostEventHelper::PostTeamActionEvent(parameters);
}

}  // namespace brisklane
