#pragma once

namespace brisklane {

struct ClanInfo;

// Asks the player, and then begins a mail to the support desk about what the team wrote.
void AskToReport(const ClanInfo& team);

}  // namespace brisklane
