#include "store/shop/PackContents.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "engine/ui/Layout.h"
#include "game/rewards/GrantReward.h"
#include "game/rewards/RewardRow.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(PackContents);

void PackContents::Show(const GenericRewardData& reward) {
    coinCount = reward.CoinReward;
    coins->text = std::to_string(coinCount);
    while (rows->ChildCount() > 0) rows->Child(0).Destroy();
    for (const RewardItem& item : RewardItems(reward))
        if (item.Kind != RewardKind::Coins) row.Create(rows.Get())->Get<RewardRow>()->Show(item);
    if (fitting > 0) FitInLine();
}

void PackContents::FitInLine() {
    const int count = std::max(fitting, static_cast<int>(rows->ChildCount()));
    rows->Get<GridLayout>()->columns = count;
    rows->SetScale(static_cast<float>(fitting) / static_cast<float>(count));
}

void PackContents::FlyAway() {
    if (coinCount > 0) FlyHome({RewardKind::Coins, coinCount}, coins->Object().Parent()->Child(0), {});
    std::vector<RewardRow*> shown;
    rows->CollectInChildren(shown);
    for (RewardRow* item : shown) FlyHome(item->Item(), item->icon->Object(), {});
}

}  // namespace brisklane
