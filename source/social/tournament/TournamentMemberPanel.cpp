/*
 * Fills one row of the standings, and highlights it if it belongs to the signed-in player.
 * `ShowPrize` also serves the popup's own reward.
 */
#include "social/tournament/TournamentMemberPanel.h"

#include "engine/scene/Describe.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TournamentMemberPanel);

void ShowPrize(RewardRow& cell, const GenericRewardData* reward, std::string_view boosterCount) {
    // Without a reward, the list is empty, so the loop finds nothing and the cell gets hidden.
    const std::vector<RewardItem> items = reward ? RewardItems(*reward) : std::vector<RewardItem>();
    for (const RewardKind kind : {RewardKind::Coins, RewardKind::Boosters, RewardKind::InfiniteBoosters}) {
        const auto item = std::ranges::find(items, kind, &RewardItem::Kind);
        if (item == items.end()) continue;
        // An earlier call may have hidden the cell for a rank without a reward.
        cell.Object().SetActive(true);
        return cell.Show(*item, boosterCount);
    }
    cell.Object().SetActive(false);
}

void TournamentMemberPanel::FillDetail(const PlayerEntryData& data, const GenericRewardData* rewardData) {
    highlighted->SetActive(data.PlayerId == Account().UserId());
    place->Show(data.Rank);
    userName->Show(data.PlayerName, data.BattlePassId);
    starsTxt->text = std::to_string(data.StarCount);
    ShowPrize(*rewardPanel, rewardData);
}

}  // namespace brisklane
