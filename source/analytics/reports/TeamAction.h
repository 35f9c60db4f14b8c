#pragma once

#include <string>

#include "analytics/CustomAnalyticsEvent.h"

namespace brisklane {

struct TeamInfo;

// What the player did in a team, or with one: on both channels.
void ReportTeamAction(const TeamInfo& team, const std::string& action, int value = 0,
                      eAnalyticsEventReportingType type = eAnalyticsEventReportingType::Firebase);

}  // namespace brisklane
