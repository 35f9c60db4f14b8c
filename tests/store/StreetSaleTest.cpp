/*
 * Exercises the street sale through its manager and its popup: which six tiers are on offer, how
 * taking one moves the row on, and when the sale is over. The place in the row and the end time
 * are saved values, which some tests overwrite with bad ones. The popup tests take a tier through
 * its panel and let time run around a clock change, since the popup reacts over several seconds.
 */
#include <gmock/gmock.h>

#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "game/config/records/StoreIAPData.h"
#include "game/popups/PopupManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePanel.h"
#include "store/street_sale/StreetSalePopup.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace {

using namespace brisklane;
using namespace std::chrono;
using testing::ElementsAre;
using testing::IsEmpty;

// The tests start on Sunday, the last day of the sale.
class StreetSaleTest : public kit::PlayerTest {
protected:
    StreetSaleTest() {
        player.CurrentMatchThreeLevel = 30;
        player.AssignCountry("ZZ");
    }
    std::vector<int> Tiers() {
        std::vector<int> tiers;
        for (const StreetSaleData& tier : sale.SaleDataItems()) tiers.push_back(tier.Tier);
        return tiers;
    }
    // The popup manager is created before Open, and the run gives the popup time to appear. The
    // cast throws if a different popup is on top.
    StreetSalePopup& OpenPopup() {
        SceneObject& layer = SceneObject::Create("Popups");
        layer.Add<PopupManager>().popupParentObj = &layer;
        StreetSalePopup::Open();
        Run(1);
        return dynamic_cast<StreetSalePopup&>(*PopupManager::Instance()->TopPopup());
    }
    StreetSaleManager& sale = StreetSales();
};

}  // namespace

TEST_F(StreetSaleTest, TakenTiersMakeRoomAndTheRowRepeats) {
    EXPECT_THAT(Tiers(), ElementsAre(1, 2, 3, 4, 5, 6));
    // Each call takes the front tier. After four, tiers 5 to 8 are left, and the row goes on with
    // 4 and 5 to fill its six places.
    for (int taken = 0; taken < 4; ++taken) sale.UpdateStreetSaleData();
    EXPECT_THAT(Tiers(), ElementsAre(5, 6, 7, 8, 4, 5));
    EXPECT_EQ(sale.RunningSaleId(), "street_sale_non_spender_5");
    Restart();
    EXPECT_THAT(Tiers(), ElementsAre(5, 6, 7, 8, 4, 5));
}

TEST_F(StreetSaleTest, SaleEndsWithItsLastDay) {
    EXPECT_TRUE(sale.IsSaleActive());
    Clock::SimulateSleep(hours(20));  // midnight on the Pacific clock
    EXPECT_FALSE(sale.IsSaleActive());
    Clock::SimulateSleep(days(5));
    EXPECT_THAT(Tiers(), ElementsAre(1, 2, 3, 4, 5, 6));
    // Going back exactly five weeks keeps the weekday but leaves an end time from before the move
    // about a month ahead, so the manager has to replace it.
    Clock::MoveWallClock(-days(35));
    EXPECT_TRUE(sale.IsSaleActive());
    EXPECT_LT(sale.EndTime(), Clock::LocalNow() + days(7)) << "a sale in another week";
}

TEST_F(StreetSaleTest, TierTakenInTheLastMomentIsShownBeforeThePopupCloses) {
    const WeakRef<BasePopup> popup = &OpenPopup();
    popup->Object().GetInChildren<StreetSalePanel>()->ActionDelegate();
    // These 20 hours pass the midnight that ends the sale, right after the tier was taken. The
    // popup must survive the next second and be gone three seconds later.
    Clock::MoveWallClock(hours(20));
    EXPECT_FALSE(sale.IsSaleActive());
    Run(1);
    EXPECT_TRUE(popup);
    Run(3);
    EXPECT_FALSE(popup);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(StreetSaleTest, SaleCanEndWhileATakenTierDisappears) {
    const WeakRef<BasePopup> popup = &OpenPopup();
    popup->Object().GetInChildren<StreetSalePanel>()->ActionDelegate();
    Run(1.57);  // the tier has shrunk to nothing, but the others are still moving up
    // The clock has to jump in this short stage of the animation, so the 1.57 above must follow
    // any change to its timing.
    Clock::MoveWallClock(hours(20));
    EXPECT_FALSE(sale.IsSaleActive());
    Run(2);
    EXPECT_FALSE(popup);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(StreetSaleTest, SeveralRewardsAreShownAsAChest) {
    StreetSalePopup& popup = OpenPopup();
    auto& first = *popup.itemsParent->GetInChildren<StreetSalePanel>();
    first.OnRewardTapped();
    EXPECT_EQ(popup.viewTooltip->rewardParent->ChildCount(), 2u);
    first.action->Click();
    EXPECT_EQ(first.collected->Object().ChildCount(), 2u);
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 20);
    EXPECT_THAT(Tiers(), ElementsAre(2, 3, 4, 5, 6, 7));
}

TEST_F(StreetSaleTest, PaidTierMovesTheSaleOnOnlyOnce) {
    const PurchaseOrder order{.SaleId = sale.RunningSaleId(), .Round = sale.Round()};
    sale.OnPurchased(order);
    // The repeated order still names tier 1 and its round. If it counted again, the row would
    // start at 3.
    sale.OnPurchased(order);
    EXPECT_THAT(Tiers(), ElementsAre(2, 3, 4, 5, 6, 7));
}

TEST_F(StreetSaleTest, NoSaleRunsIfTheCatalogueLacksItsProducts) {
    kit::Edit(configs.storeIAPConfig).IAPItemsList.clear();
    EXPECT_FALSE(sale.IsSaleActive());
}

TEST_F(StreetSaleTest, InvalidSavedValuesAreHarmless) {
    for (const char* value : {"-2147483648", "2147483647", "2650467743999999999", "-1", "x", ""}) {
        for (const char* key : {"IsStreetSaleActive", "StreetSaleEndTime", "StreetSaleTargetIndex",
                                "StreetSaleHeadIndex", "StreetSaleRunningTier"})
            Store().SetString(key, value);
        // The flag is made valid again so that the sale counts as running and the other bad values
        // get used.
        Store().SetInt("IsStreetSaleActive", 1);
        sale.UpdateStreetSaleData();
        sale.UpdateStreetSaleData();
        EXPECT_NE(sale.RunningSaleId(), "") << value;
    }
}

TEST_F(StreetSaleTest, NoSaleRunsWithoutTiersForThePlayer) {
    // Eight tiers have head positions 0 to 7, so -1 and 8 lie just outside.
    for (const int head : {-1, 8, 1'000'000}) {
        Store().SetInt("StreetSaleHeadIndex", head);
        EXPECT_FALSE(sale.IsSaleActive()) << head;
    }
    // With the head valid again, only the target is out of range.
    Store().SetInt("StreetSaleHeadIndex", 0);
    Store().SetInt("StreetSaleTargetIndex", 99);
    EXPECT_THAT(Tiers(), IsEmpty());
    sale.UpdateStreetSaleData();
}
