/*
 * Writes a team's facts to the widgets of a panel that several popups share. `Show` keeps nothing,
 * so it can run again when more is known.
 */
#include "social/teams/popups/TeamFacts.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/texts/NumberText.h"
#include "social/teams/TeamDisplay.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamFacts);

void TeamFacts::Show(const ClanInfo& team) {
    ShowTeamBadge(*clanBadge, team.ClanBadge);
    clanDescTxt->text = team.ClanDesc;
    clanMemberCountTxt->text = MemberCountText(team);
    clanScoreTxt->text = NumberText(team.Score);
    weeklyHelpTxt->text = std::to_string(team.WeeklyHelp);
    requiredLevelTxt->text = std::to_string(team.RequiredLevel);
    // An unknown type gives an empty label.
    clanTypeTxt->text = team.ClanType == eClanType::None ? "" : TeamTypeText(team.ClanType);
}

}  // namespace brisklane
