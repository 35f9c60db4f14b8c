#include "social/teams/screen/ClanListItemPanel.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"
#include "social/teams/ClanLook.h"
#include "social/teams/popups/ClanInfoPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanListItemPanel);

void ClanListItemPanel::FillDetail(const ClanInfo& clan) {
    clanInfo = clan;
    ShowClanBadge(*badgeImg, "empty_Badge");  // the row may have shown another team
    ShowClanBadge(*badgeImg, clan.ClanBadge);
    clanNameTxt->text = clan.ClanName;
    clanDescTxt->text = clan.ClanDesc;
    membersCountTxt->text = MemberCountText(clan);
}

void ClanListItemPanel::JoinBtnDelegate() {
    ClanInfoPopup::Open(clanInfo);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace brisklane
