#include "social/tournament/TournamentMemberPanel.h"

#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TournamentMemberPanel);

void ShowPrize(RewardRow& cell, const GenericRewardData* reward, std::string_view boosterCount) {
    const std::vector<RewardItem> items = reward ? RewardItems(*reward) : std::vector<RewardItem>();
    for (const RewardKind kind : {RewardKind::Coins, RewardKind::Boosters, RewardKind::InfiniteBoosters}) {
        const auto item = std::ranges::find(items, kind, &RewardItem::Kind);
        if (item == items.end()) continue;
        cell.Object().SetActive(true);
        return cell.Show(*item, boosterCount);
    }
    cell.Object().SetActive(false);
}

void TournamentMemberPanel::FillDetail(const PlayerEntryData& data, const GenericRewardData* rewardData) {
    goldBadge->SetActive(data.Rank == 1);
    silverBadge->SetActive(data.Rank == 2);
    bronzeBadge->SetActive(data.Rank == 3);
    rankTxt->text = std::to_string(data.Rank);
    const bool isGolden = !data.BattlePassId.empty() && data.BattlePassId == BattlePassManager::Instance().EventId();
    nameTxt->text = isGolden ? "" : data.PlayerName;
    goldenNameTxt->text = isGolden ? data.PlayerName : "";
    starsTxt->text = std::to_string(data.StarCount);
    Object().Get<Image>()->sprite = data.PlayerId == BackendServiceManager::Instance().UserId() ? highlighted : normal;
    ShowPrize(*rewardPanel, rewardData);
}

}  // namespace brisklane
