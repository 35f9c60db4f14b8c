/*
 * Checks the prices that purchasable packs show and that a purchase hands over what is on display,
 * against a simulated store that answers with a preset reply. One fixture builds the whole pack
 * list under a reply that lets purchases succeed. The other leaves the setup to its test, because
 * there the store has to be unavailable before the purchase manager is created.
 */
#include <gmock/gmock.h>

#include "engine/draw/Canvas.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/rewards/RewardRow.h"
#include "progression/season_pass/BattlePassPackItem.h"
#include "sdk/SimulatedStore.h"
#include "store/purchases/IAPManager.h"
#include "store/shop/ShopPacks.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/ShownNumber.h"

namespace {

using namespace brisklane;

struct ShopTest : kit::PlayerTest {
    ShopTest() {
        IAPManager::CreateObject();
        Simulation::SetReply("store", "bought");
        SceneObject& canvas = SceneObject::Create("Shop");
        canvas.Add<Canvas>();
        shop = CreateFromTemplate("store/packs", &canvas);
        Run(1);
    }
    WeakRef<SceneObject> shop;
};

// The game has started without a connection.
struct LateStoreTest : kit::PlayerTest {};

}  // namespace

TEST_F(LateStoreTest, PricesAppearWhenTheConnectionReturns) {
    Simulation::SetReply("store", "unavailable");
    IAPManager::CreateObject();
    SceneObject& canvas = SceneObject::Create("Shop");
    canvas.Add<Canvas>();
    const WeakRef<BattlePassPackItem> pass =
        CreateFromTemplate("events/pass_offer", &canvas)->Get<BattlePassPackItem>();
    Run(1);
    EXPECT_EQ(pass->packPriceText->text, "Buy");
    Simulation::SetReply("store", "");
    NetworkConnectionListener::Instance().InternetAvailabilityChanged(true);
    Run(1);
    EXPECT_EQ(pass->packPriceText->text[0], '$');
}

TEST_F(ShopTest, PlayerGetsWhatThePackShows) {
    std::vector<PackItem*> packs;
    shop->CollectInChildren(packs, true);
    // A wrong count stops the test here, so an empty list can't pass by skipping the loop.
    ASSERT_EQ(packs.size(), 10);
    for (PackItem* pack : packs) {
        EXPECT_EQ(pack->price->text[0], '$') << pack->ProductId();
        const int coins = player.CoinsCount;
        std::vector<RewardRow*> rows;
        pack->contents->rows->CollectInChildren(rows, true);
        std::vector<int> boosters;
        // Rows without a booster are recorded too, which keeps boosters[i] in step with rows[i].
        for (const RewardRow* row : rows) boosters.push_back(player.BoosterQuantity(row->Item().Booster));

        pack->OnPurchase();
        Run(2);
        // Purchases add up over the loop, so the balance is compared with the one from just
        // before: 200 coins and a label of 50 must give 250.
        EXPECT_EQ(player.CoinsCount, coins + kit::ShownNumber(pack->contents->coins->text)) << pack->ProductId();
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const RewardItem& item = rows[i]->Item();
            if (item.Kind == RewardKind::Boosters)
                EXPECT_EQ(player.BoosterQuantity(item.Booster), boosters[i] + item.Amount) << pack->ProductId();
        }
    }
}
