#pragma once

#include <string>

#include "analytics/CustomAnalyticsEvent.h"

namespace brisklane {

struct TeamInfo;

// Reports something that the player did in a team or with one, to both channels.
void ReportTeamAction(const TeamInfo& team, const std::string& action, int value = 0,
                      eAnalyticsEventReportingType type = eAnalyticsEventReportingType::Firebase);

}  // namespace brisklane
