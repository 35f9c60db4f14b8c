#pragma once

namespace brisklane {

struct ClanInfo;

// Asks for confirmation, then opens a new mail to player support that reports the team's texts.
void ConfirmTeamReport(const ClanInfo& team);

}  // namespace brisklane
