/*
 * Draws the leaderboard panels and their rows. A panel's UpdateLB passes its table to Show, which
 * lists the rows and calls UpdateWithData on a row object for an index. Row objects are reused for
 * other entries, so each keeps a copy of what it shows, and a picture that arrives late is checked
 * against the id wanted now. The player's own row is filled apart from the list.
 */
#include "social/boards/LeaderboardPanel.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/NumberText.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/FriendsCache.h"
#include "social/boards/LeaderboardsScreen.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanLBPanel);
DESCRIBE_COMPONENT(ClanLBRankPanel);
DESCRIBE_COMPONENT(FriendPicture);
DESCRIBE_COMPONENT(GARankPanel);
DESCRIBE_COMPONENT(LBCountryPanel);
DESCRIBE_COMPONENT(LBRankPanel);
DESCRIBE_COMPONENT(LBWorldPanel);

void GARankPanel::UpdateUI() {
    const UserData& player = Player();
    playerNameText->text = player.PlayerName;
    levelText->text = std::to_string(player.CurrentMatchThreeLevel);
    starsText->text = NumberText(player.TotalStars);
}

void FriendPicture::Show(const std::string& facebookId) {
    // An empty id is not skipped: `shown` starts empty, and the first call still has to set the
    // silhouette.
    if (facebookId == shown && !shown.empty()) return;
    // Set before Load, which compares its id with this one after the wait.
    shown = facebookId;
    const Sprite known = FriendsCache::Instance().GetProfilePic(facebookId);
    Object().Need<Image>().sprite = known ? known : Sprite("social/face");
    if (!known && !facebookId.empty()) Load(this, facebookId);
}

// The id is a copy, because the caller's string may change or vanish during the wait.
Task<> FriendPicture::Load(WeakRef<FriendPicture> picture, std::string facebookId) {
    const Sprite loaded = AWAIT(FriendsCache::Instance().FetchProfilePic(facebookId));
    // Check `shown` again, because the row may show another player by now.
    if (loaded && picture && picture->shown == facebookId) picture->Object().Need<Image>().sprite = loaded;
}

void LBRankPanel::UpdateWithData(const LeaderboardUserData& data) {
    shown = data;
    const bool isOwn = data.UserID == Account().UserId();
    // Use the name on this device, because the backend may not have received a new name yet.
    if (isOwn) shown.UserName = Player().PlayerName;
    highlighted->SetActive(isOwn);
    place->Show(data.Rank);
    userName->Show(shown.UserName, data.BattlePassId);
    // The button is off for a player without a team, since ViewClanDelegate does not check for an
    // empty id itself.
    Object().Need<Button>().SetEnabled(!data.ClanId.empty());
    clanName->Object().SetActive(!data.ClanId.empty());
    clanName->text = data.ClanName;
    leaguePanel->SetActive(!data.LeagueTrophies.empty());
    leagueTrophies->text = data.LeagueTrophies;
    levelNumber->text = std::to_string(data.CurrentLevel);
    stars->text = NumberText(data.TotalStars);
    if (fbImage) fbImage->Show(isOwn ? FriendsCache::OwnId() : data.FacebookId);
}

void LBRankPanel::ViewClanDelegate() { LeaderboardsScreen::ShowTeamButton(Object(), shown.ClanId, shown.ClanName); }

void ClanLBRankPanel::UpdateWithData(const ClanLeaderboardItemInfo& data) {
    shown = data;
    const ClanInfo* own = Teams().MyClan();
    // MyClan can be null, and then no row is highlighted.
    highlighted->SetActive(own && own->ClanId == data.ClanId);
    place->Show(data.Rank);
    const Sprite badge = FindTeamBadge(data.ClanBadge);
    badgeImg->sprite = badge ? badge : Sprite("home/team");
    clanNameTxt->text = data.ClanName;
    scoreTxt->text = NumberText(data.Score);
}

void ClanLBRankPanel::ViewClanDelegate() { LeaderboardsScreen::ShowTeamButton(Object(), shown.ClanId, shown.ClanName); }

void PlayersPanel::UpdateLB() {
    const PlayerLeaderboard& board = Players();
    const bool hasRows = Show<LBRankPanel>(board);
    // OwnRow can be unset while earlier rows are shown, for example after an account change
    // followed by a failed request.
    selfRankObj->Object().SetActive(hasRows && board.OwnRow);
    if (!hasRows || !board.OwnRow) return;
    BattlePassManager& pass = BattlePassManager::Instance();
    // Works on a copy, because the board is shared and const here. LeaderboardManager leaves
    // BattlePassId empty in OwnRow, so the premium pass is added from this device; the team id
    // stays empty too, so this row shows no team.
    LeaderboardUserData own = *board.OwnRow;
    if (pass.IsBattlePassActive() && pass.IsPremiumPassActivated()) own.BattlePassId = pass.EventId();
    selfRankObj->UpdateWithData(own);
}

void ClanLBPanel::UpdateLB() { Show<ClanLBRankPanel>(LeaderboardManager::Instance().Teams); }

}  // namespace brisklane
