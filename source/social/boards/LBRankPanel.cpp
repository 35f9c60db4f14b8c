/*
 * Fills a player's row from one board entry and keeps a copy, from which ViewClanDelegate later
 * offers the player's team. The player's own row takes its name and picture id from this device.
 */
#include "social/boards/LBRankPanel.h"

#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/FriendsBook.h"
#include "social/boards/LeaderboardsScreen.h"

namespace brisklane {

DESCRIBE_COMPONENT(LBRankPanel);

void LBRankPanel::UpdateWithData(const LeaderboardUserData& data) {
    // The whole entry is copied, because `data` is a reference that need not outlive this call.
    shown = data;
    const bool isOwn = data.UserID == BackendServiceManager::Instance().UserId();
    // The backend may not have heard of a new name yet.
    if (isOwn) shown.UserName = Player().PlayerName;
    highlighted->SetActive(isOwn);
    place->Show(data.Rank);
    userName->Show(shown.UserName, data.BattlePassId);
    // An empty team id hides the label, and the same test keeps ViewClanDelegate from offering a
    // team.
    clanName->Object().SetActive(!data.ClanId.empty());
    clanName->text = data.ClanName;
    leaguePanel->SetActive(!data.LeagueTrophies.empty());
    leagueTrophies->text = data.LeagueTrophies;
    levelNumber->text = std::to_string(data.CurrentLevel);
    stars->text = std::to_string(data.TotalStars);
    if (fbImage) fbImage->Show(isOwn ? FriendsBook::OwnId() : data.FacebookId);
}

void LBRankPanel::ViewClanDelegate() {
    if (!shown.ClanId.empty()) LeaderboardsScreen::OfferTeam(Object(), shown.ClanId, shown.ClanName);
}

}  // namespace brisklane
