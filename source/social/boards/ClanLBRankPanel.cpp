/*
 * Fills one row of the team board and keeps a copy of its data, so that a later press can offer
 * the team that the row shows.
 */
#include "social/boards/ClanLBRankPanel.h"

#include "engine/scene/Describe.h"
#include "social/boards/LeaderboardsScreen.h"
#include "social/teams/TeamLook.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanLBRankPanel);

void ClanLBRankPanel::UpdateWithData(const ClanLeaderboardItemInfo& data) {
    shown = data;
    const ClanInfo* own = TeamManager::Instance().MyClan();
    highlighted->SetActive(own && own->ClanId == data.ClanId);
    place->Show(data.Rank);
    const Sprite badge = FindTeamBadge(data.ClanBadge);
    // A badge name that finds no image gets the default team picture.
    badgeImg->sprite = badge ? badge : Sprite("home/team");
    clanNameTxt->text = data.ClanName;
    scoreTxt->text = std::to_string(data.Score);
}

void ClanLBRankPanel::ViewClanDelegate() { LeaderboardsScreen::OfferTeam(Object(), shown.ClanId, shown.ClanName); }

}  // namespace brisklane
