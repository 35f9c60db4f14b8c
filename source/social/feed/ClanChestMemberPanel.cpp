/*
 * Fills one row of a member list with rank, name and stars, and picks the highlighted background
 * if the member's id is the player's own.
 */
#include "social/feed/ClanChestMemberPanel.h"

#include "engine/scene/Describe.h"
#include "social/PlaceMark.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanChestMemberPanel);

void ClanChestMemberPanel::FillDetail(const ClanMemberInfo& member) {
    place->Show(member.Rank);
    nameTxt->text = member.Name;
    starsTxt->text = std::to_string(member.TotalStars);
    panelBg->sprite = member.ID == BackendServiceManager::Instance().UserId() ? highlighted : usual;
}

}  // namespace brisklane
