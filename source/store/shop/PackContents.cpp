/*
 * Splits a pack's rewards between one label for coins and a row for each other item, and later
 * lets the bought goods fly off from those same places.
 */
#include "store/shop/PackContents.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "engine/ui/Layout.h"
#include "game/rewards/GrantReward.h"
#include "game/rewards/RewardRow.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(PackContents);

void PackContents::Show(const std::vector<RewardItem>& items) {
    coins->text = std::to_string(0);  // a plain "0" causes a warning of g++ 12
    while (rows->ChildCount() > 0) rows->Child(0).Destroy();
    for (const RewardItem& item : items) {
        if (item.Kind == RewardKind::Coins)
            coins->text = item.AmountText();
        else
            row.Create(rows.Get())->Need<RewardRow>().Show(item);
    }
    if (fitting > 0) FitInLine();
}

void PackContents::FitInLine() {
    // With `fitting` 3, five rows make five columns at a scale of 0.6. Two rows still make three
    // columns, at full size.
    const int count = std::max(fitting, static_cast<int>(rows->ChildCount()));
    rows->Need<GridLayout>().columns = count;
    rows->SetScale(static_cast<float>(fitting) / static_cast<float>(count));
}

void PackContents::FlyAway(const GrantedReward& goods) {
    std::vector<RewardRow*> shown;
    rows->CollectInChildren(shown);
    for (const RewardItem& item : goods.Items()) {
        const auto row =
            std::ranges::find_if(shown, [&](const RewardRow* one) { return item.IsSameKind(one->Item()); });
        // Goods without a row of their kind, coins among them, start from the first child of the
        // coin label's parent.
        FlyReward(item, row == shown.end() ? coins->Object().Parent()->Child(0) : (*row)->icon->Object(), {});
    }
}

}  // namespace brisklane
