#pragma once

namespace brisklane {

struct ClanInfo;

// True if reports have an address.
bool CanReportTeams();
// Asks for confirmation, then opens a new mail to player support that reports the team's texts.
void ConfirmTeamReport(const ClanInfo& team);

}  // namespace brisklane
