/*
 * Shows one team as a row of a list and opens its popup on a click. `FillDetail` has to run first,
 * because the click uses the team that it stored.
 */
#include "social/teams/screen/ClanListItemPanel.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/popups/ClanInfoPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanListItemPanel);

void ClanListItemPanel::FillDetail(const ClanInfo& team) {
    // Kept as a whole, so that the popup can show these facts before its own request is answered.
    clanInfo = team;
    ShowTeamBadge(*badgeImg, "empty_Badge");  // the row may have shown another team
    ShowTeamBadge(*badgeImg, team.ClanBadge);
    clanNameTxt->text = team.ClanName;
    clanDescTxt->text = team.ClanDesc;
    membersCountTxt->text = MemberCountText(team);
}

void ClanListItemPanel::JoinBtnDelegate() {
    ClanInfoPopup::Open(clanInfo);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace brisklane
