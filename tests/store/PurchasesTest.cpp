/*
 * Checks that a paid purchase reaches the player exactly once, whatever happens between the
 * payment and the delivery. Tests either buy through Purchases with a prepared reply of the
 * simulated store, or report a purchase straight to PurchaseService as a store does that repeats
 * itself. Killing the game leaves just what is on the disk: the profile with its orders, and the
 * device's own lists in Preferences. Results are read from the coins, the number of purchases, the
 * outcomes given to the buyer and the calls that the store has recorded.
 */
#include <gmock/gmock.h>

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "game/config/records/StoreIAPData.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/OpenOrders.h"
#include "progression/season_pass/BattlePassManager.h"
#include "sdk/PurchaseDialog.h"
#include "sdk/SimulatedStore.h"
#include "store/offers/OffersConfig.h"
#include "store/purchases/IAPManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "tests/kit/DimmingScreen.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace {

using namespace brisklane;
using testing::ElementsAre;
using testing::IsEmpty;

const std::string coins = "brisklane.coins.1";  // contains 1000 coins
// Contains 4500 coins, so a mix-up with the other product shows in the sum.
const std::string basket = "brisklane.bundle.1";
constexpr double untilDone = 3;  // seconds

class PurchasesTest : public kit::PlayerTest {
protected:
    // The game opens before the test's body runs, so the store already knows its products when a
    // test buys something.
    PurchasesTest() { Open(); }

    void Open() {
        IAPManager::CreateObject();
        Run(1);
    }
    // Nothing in memory is meant to survive this. Tests that must change the documents before the
    // game opens again call Restart and Open separately.
    void Kill() {
        Restart(true);
        Open();
    }
    // The reply stays in force for later purchases until another one is set. After "deferred", an
    // empty reply lets the open payment go through, which the tests give 70 seconds.
    static void Answer(const std::string& answer) { Simulation::SetReply("store", answer); }
    // Taps a product for which the screen shows this many coins. If 0, the documents decide how many the player gets.
    void Buy(const std::string& product, int shown = 0) {
        // Outcomes are added in the order in which they arrive. Goods that come without a running
        // purchase add none.
        Purchases::Get().OnPurchaseClicked({.ProductId = product, .Reward = {.CoinReward = shown}, .Placement = "shop"},
                                           [this](const PurchaseOutcome& outcome) { outcomes.push_back(outcome); });
    }
    // Counts since the start of the test or the last ForgetCalls. The record outlives Kill(), so
    // calls from before and after it add up.
    static int Count(const std::string& call) {
        return static_cast<int>(std::ranges::count(Simulation::Calls(), call, &Simulation::Call::name));
    }
    // Simulates a store that reports a purchase again because it has missed the confirmation.
    static void ReportPurchase(const std::string& product, const std::string& order) {
        // The receipt is nested three deep: "Payload" is a text with JSON in it, whose "json" is
        // again such a text, and that one holds "orderId". This explains the layers of
        // backslashes. The order is inserted as it is, so it mustn't contain quotes.
        PurchaseService::Instance().Purchased(
            {product, R"({"Payload":"{\"json\":\"{\\\"orderId\\\":\\\")" + order + R"(\\\"}\"}"})"});
    }

    // Shows whether the game still keeps the screen lit, which it should stop doing when it no
    // longer waits for the store.
    kit::DimmingScreen screen;
    std::vector<PurchaseOutcome> outcomes;
};

// A scope guard that makes saving the profile fail: a folder has the name of the temporary file.
class UnwritableProfile {
public:
    explicit UnwritableProfile(const std::filesystem::path& data) : folder(data / "data.bin.new") {
        // The inner folder keeps the outer one from being empty, because an empty folder could
        // simply be removed or replaced.
        std::filesystem::create_directories(folder / "full");
    }
    // Saving works again from here on, so the guard's scope has to end before a test expects a
    // successful save.
    ~UnwritableProfile() { std::filesystem::remove_all(folder); }

private:
    const std::filesystem::path folder;
};

}  // namespace

// The store forgets a purchase once it is confirmed, so the purchase must be safe on the disk by then.
TEST_F(PurchasesTest, PurchaseIsConfirmedOnlyWhenItIsSafeOnDisk) {
    int confirmed = 0;
    // The sink runs at the moment when the confirmation is logged. A check after the purchase
    // would come too late to tell whether the file was finished before the confirmation or after
    // it.
    const auto stop = AddDiagnosticSink([&](const LogLine& line) {
        if (line.text.find("\"confirm\"") == line.text.npos) return;
        ++confirmed;
        EXPECT_FALSE(std::filesystem::exists(data.folder / "data.bin.before"));
    });
    Answer("bought");
    for (int purchase = 1; purchase <= 5; ++purchase) {
        Buy(coins);
        Run(untilDone);
        EXPECT_EQ(confirmed, purchase);
    }
    // The sink refers to a local variable, so it has to be removed before the test returns.
    stop();
}

// As long as the profile can't be written, the store must not hear a confirmation, not even after
// a restart. It then reports the purchase again later, and nothing is lost.
TEST_F(PurchasesTest, PurchaseIsNotConfirmedWhileTheProfileCannotBeSaved) {
    const int before = player.CoinsCount;
    {
        const UnwritableProfile refused(data.folder);
        Answer("bought");
        Buy(coins);
        // Nobody knows this product, so its order can't be delivered and remains on the list of
        // paid ones. It is the single entry that the last check finds.
        ReportPurchase("of tomorrow", "unknown");
        Run(untilDone);
        Kill();
        ReportPurchase("of tomorrow", "unknown");
        Run(untilDone);
        EXPECT_EQ(Count("answered"), 1);
        EXPECT_EQ(Count("confirm"), 0);
    }
    // With the folder gone, the next start delivers the coins and confirms them, once each.
    Kill();
    Run(untilDone);
    EXPECT_EQ(Count("confirm"), 1);
    EXPECT_EQ(player.CoinsCount, before + 1000);
    EXPECT_EQ(OpenOrders::Paid().size(), 1);
}

TEST_F(PurchasesTest, PaidGoodsArriveOnceWheneverTheGameIsKilled) {
    Answer("bought");
    int before = player.CoinsCount;
    int paid = 0;
    // Each round kills the game a tenth of a second later than the one before, so that the kill
    // falls before, during and after the payment.
    for (double killedAfter = 0; killedAfter < 1.2; killedAfter += 0.1) {
        // Makes the counts below belong to this round alone.
        Simulation::ForgetCalls();
        Buy(coins);
        Run(killedAfter);
        Kill();
        Run(untilDone);
        // A round killed before the store has answered costs nothing and must bring nothing. Coins
        // are compared with the total of paid rounds: after three of them the player has 3000
        // more.
        paid += Count("answered");
        EXPECT_EQ(player.CoinsCount, before + 1000 * paid) << killedAfter;
        EXPECT_EQ(Count("confirm"), Count("answered")) << killedAfter;
    }
    // Guards the test itself. If hardly any round got as far as the payment, the checks above
    // would prove little.
    EXPECT_GT(paid, 3);
    EXPECT_EQ(player.TotalIAPCount, paid);
}

TEST_F(PurchasesTest, PlayerIsToldIfTheDiskRefusesAPurchase) {
    Answer("bought");
    // Works like UnwritableProfile, but for the simulated store's file: a folder occupies the name
    // that is to be written.
    const std::filesystem::path inTheWay = data.folder / "phone_store.json.new";
    std::filesystem::create_directory(inTheWay);
    Buy(coins);
    Run(untilDone);
    ASSERT_EQ(outcomes.size(), 1);
    EXPECT_FALSE(outcomes[0].bought);
    EXPECT_FALSE(screen.IsKeptOn()) << "the game is still waiting";

    std::filesystem::remove(inTheWay);
    Buy(coins);
    Run(untilDone);
    ASSERT_EQ(outcomes.size(), 2);
    EXPECT_TRUE(outcomes[1].bought) << "the first attempt has left something behind";
}

// An order is delivered once, but each report of it is confirmed, or the store would go on
// repeating it.
TEST_F(PurchasesTest, RepeatedOrderIsOnlyConfirmed) {
    const int before = player.CoinsCount;
    ReportPurchase(coins, "order-1");
    ReportPurchase(coins, "order-1");
    Kill();
    ReportPurchase(coins, "order-1");
    EXPECT_EQ(player.CoinsCount, before + 1000);

    // Another account's profile has been loaded, so the order belongs to the other account.
    Store().LoadData({});
    // The new profile doesn't know this order, but the device does, so it brings no coins here.
    ReportPurchase(coins, "order-1");
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS);
    ReportPurchase(coins, "order-2");
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000);
    // Three reports before the change of profile and two after it.
    EXPECT_EQ(Count("confirm"), 5);

    // Somebody else continues with this progress, and the device has forgotten its orders.
    DeliveredOrders::Forget();
    // Now the device knows nothing, and the profile alone has to recognise "order-2".
    Preferences::Delete("DeliveredOrders");
    ReportPurchase(coins, "order-2");
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000);
    EXPECT_EQ(player.TotalIAPCount, 1);

    // A receipt without an order id identifies the purchase by itself.
    for (int time = 0; time < 2; ++time) {
        // There are two different receipts, one without JSON and one with an empty id, and each
        // comes twice. Both are delivered once, which adds 2000 to the earlier 1000.
        PurchaseService::Instance().Purchased({coins, "no order in it"});
        ReportPurchase(coins, "");
    }
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 3000);
}

// When the player gives up one progress for another, the paid goods move along. The amount is the
// 30 coins shown at the purchase, not the 1000 of today's catalogue.
TEST_F(PurchasesTest, PurchasesFromOtherProgressAreTransferredOnce) {
    const std::string pass = BattlePassManager::Instance().IAPProductId();
    Answer("bought");
    Buy(coins, 30);  // the player was shown fewer coins than today
    Run(untilDone);
    ReportPurchase(pass, "order-2");
    // A copy, which keeps the old orders after the next line has replaced the profile.
    const DataContainer givenUp = Store().DataContainer();
    Store().LoadData({});
    // The second round transfers the same progress again and must change nothing, neither the
    // coins nor the number of purchases.
    for (int time = 0; time < 2; ++time) {
        DeliveredOrders::TransferFrom(givenUp);
        Store().Save();  // nothing remains of the other progress
        Kill();
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 30);
        EXPECT_TRUE(BattlePassManager::Instance().IsPremiumPassActivated());
        EXPECT_EQ(player.TotalIAPCount, 2);
    }
}

TEST_F(PurchasesTest, PurchasesFromOtherProgressArriveAsSoonAsThePlayerHasChosen) {
    ReportPurchase(coins, "order");
    const DataContainer givenUp = Store().DataContainer();
    Store().LoadData({});
    // The manager is created anew so that it starts with the cloud object already present.
    IAPManager::Instance()->Object().Destroy();
    auto& cloud = SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    Open();
    DeliveredOrders::TransferFrom(givenUp);
    // In the test above the goods arrive at the next start. Here the player's decision has to
    // bring them into the running game.
    cloud.ProfileKept();
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000);
}

TEST_F(PurchasesTest, UsedSeasonPassDoesNotCountForALaterSeason) {
    player.CurrentMatchThreeLevel = 30;
    ReportPurchase(BattlePassManager::Instance().IAPProductId(), "order");
    const DataContainer givenUp = Store().DataContainer();
    Store().LoadData({});
    // Loading the empty profile has reset the level, so it is set a second time.
    player.CurrentMatchThreeLevel = 30;
    // The pass was bought for a season that is over after 62 days. The order is dropped instead of
    // waiting on the list, and a pass bought now still works.
    Clock::MoveWallClock(std::chrono::days(62));
    DeliveredOrders::TransferFrom(givenUp);
    IAPManager::CreateObject();
    EXPECT_FALSE(BattlePassManager::Instance().IsPremiumPassActivated());
    EXPECT_THAT(DeliveredOrders::Transferred(), IsEmpty());

    ReportPurchase(BattlePassManager::Instance().IAPProductId(), "another");
    EXPECT_TRUE(BattlePassManager::Instance().IsPremiumPassActivated());
}

TEST_F(PurchasesTest, GoodsInBothProgressesAreNotDeliveredAgain) {
    for (int order = 0; order < 60; ++order) ReportPurchase(coins, fmt::format("order-{}", order));
    // Taken before the order "here", so the copy holds 60 orders that the current profile has too,
    // and none that it lacks.
    const DataContainer givenUp = Store().DataContainer();
    ReportPurchase(coins, "here");
    const int before = player.CoinsCount;
    DeliveredOrders::TransferFrom(givenUp);
    IAPManager::CreateObject();
    EXPECT_EQ(player.CoinsCount, before);
    // Without the profile's own list, the device's list has to recognise the order.
    Store().DeleteKey("Orders");  // only the device still knows them
    ReportPurchase(coins, "here");
    EXPECT_EQ(player.CoinsCount, before);
}

TEST_F(PurchasesTest, ProfilesKeepTheGoodsOfTheLatestOrders) {
    std::string orders;
    // One entry takes about 90 characters, so the whole list has about 450,000, far above the
    // limit checked below.
    for (int order = 0; order < 5000; ++order)
        orders += fmt::format(R"({}{{"ProductId":"{}","TransactionId":"order-{}","Reward":{{"CoinReward":30}}}})",
                              order > 0 ? "," : "", coins, order);
    Store().SetString("Orders", "[" + orders + "]");
    const DataContainer earlierBuild = Store().DataContainer();
    DeliveredOrders::KeepSmall();
    EXPECT_LT(Store().GetString("Orders", "").size(), 100'000);
    // The game compares both profiles at each start.
    const auto begin = std::chrono::steady_clock::now();
    // The untrimmed copy still has the goods of all 5000 orders. They must be recognised as
    // delivered, although the trimmed profile no longer holds most of those goods, and the
    // comparison has to stay fast at this size.
    DeliveredOrders::TransferFrom(earlierBuild);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
    EXPECT_THAT(DeliveredOrders::Transferred(), IsEmpty());
    const int before = player.CoinsCount;
    // This order isn't among the latest 100, whose goods are kept, yet its id is still known.
    ReportPurchase(coins, "order-4000");
    EXPECT_EQ(player.CoinsCount, before);

    const DataContainer givenUp = Store().DataContainer();
    Store().LoadData({});
    DeliveredOrders::TransferFrom(givenUp);
    IAPManager::CreateObject();
    // Goods can be transferred for the latest 100 orders, at 30 coins each.
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 100 * 30);
}

// The reward shown at the first tap is what counts. It is kept for each product until the payment
// arrives, through further taps and a restart.
TEST_F(PurchasesTest, PlayerGetsWhatWasShownEvenIfTheDocumentsHaveChanged) {
    const std::string offer = offersConfig->OffersList[0].OfferPacks[0].ProductIDAndroid;
    // Free tiers involve no payment, so the first one with a price is used.
    const auto paid = std::ranges::find_if(streetSaleConfig->StreetSale[0].Data, [](const StreetSaleData& tier) {
        return tier.SaleProductIDAndroid != StreetSaleManager::freeTier;
    });
    for (const std::string& product : {offer, paid->SaleProductIDAndroid, coins}) {
        const int before = player.CoinsCount;
        Answer("deferred");
        // The second tap shows 20 coins while the first payment is still open. It is refused and
        // mustn't overwrite the 10 that were promised.
        for (const int shown : {10, 20}) {
            Buy(product, shown);
            Run(untilDone);
            EXPECT_EQ(outcomes.back().reason, PurchaseFailureReason::ExistingPurchasePending) << product;
        }
        // A tap without a connection, showing 1000 coins, must leave the promise alone as well.
        Device::SetOffline(true);
        Buy(product, 1000);
        Device::SetOffline(false);
        Kill();
        Answer("");
        Run(70);
        EXPECT_EQ(player.CoinsCount, before + 10) << product;

        Answer("bought");
        // The old promise was used up by the delivery, so this purchase brings its own 30, which
        // makes 40 together.
        Buy(product, 30);
        Run(untilDone);
        EXPECT_EQ(player.CoinsCount, before + 40) << product;
    }
}

TEST_F(PurchasesTest, OrdersFromAnOlderVersionContinue) {
    const std::string tier = "brisklane.offer.comeback";
    // These entries have the older form. The tier is already paid and listed with its transaction,
    // so it is delivered at the start, while the coins wait until the store reports them. That
    // gives 7 and 70.
    for (const auto& [key, text] : std::initializer_list<std::pair<std::string, std::string>>{
             {"OfferPending" + coins, R"({"CoinReward":70})"},  // waits for a parent's payment
             {"StreetSalePending" + tier, R"({"CoinReward":7})"},
             {"StreetSaleIdPending" + tier, "street_sale_spender_2"},
             {"PENDING_SUCCESSFUL_PURCHASES",
              R"({"SuccessfulPendingPurchases":[{"ProductId":")" + tier + R"(","TransactionId":"1"}]})"}})
        Preferences::SetText(key, text);
    // The list in its present form is removed, so that the older entries are the sole source.
    Preferences::Delete("OpenOrders");
    Preferences::Save();
    const int before = player.CoinsCount;
    // The second start must not read the older entries again and deliver twice.
    for (int start = 0; start < 2; ++start) {
        Kill();
        ReportPurchase(coins, "2");
        EXPECT_EQ(player.CoinsCount, before + 7 + 70);
    }
}

// A report for another product comes in during a purchase. Its coins are delivered at once, but
// the buyer's callback must wait for the basket and not take the other product for its own.
TEST_F(PurchasesTest, OlderPurchaseDeliversItsOwnGoodsDuringAnotherOne) {
    Answer("bought");
    const int before = player.CoinsCount;
    Buy(basket);
    ReportPurchase(coins, "older");
    EXPECT_EQ(player.CoinsCount, before + 1000);
    EXPECT_THAT(outcomes, IsEmpty());
    Run(untilDone);
    EXPECT_EQ(player.CoinsCount, before + 1000 + 4500);
    ASSERT_EQ(outcomes.size(), 1);
    EXPECT_EQ(outcomes[0].productId, basket);
    EXPECT_TRUE(outcomes[0].bought);
}

TEST_F(PurchasesTest, LatePaymentDeliversAProductThatIsNoLongerSold) {
    // A copy of the id, because the list it comes from is emptied below.
    const std::string product = offersConfig->OffersList[0].OfferPacks[0].ProductIDAndroid;
    const int before = player.CoinsCount;
    Answer("deferred");
    Buy(product, 10);
    Run(untilDone);
    ASSERT_EQ(outcomes.size(), 1);
    EXPECT_EQ(outcomes[0].reason, PurchaseFailureReason::ExistingPurchasePending);
    EXPECT_FALSE(screen.IsKeptOn());

    // The documents have to change between the restart and Open(), so Kill() can't be used here.
    Restart(true);
    kit::Edit(offersConfig).OffersList.clear();
    kit::Edit(configs.storeIAPConfig).IAPItemsList.clear();
    Clock::SimulateSleep(std::chrono::hours(24));
    Answer("");
    Open();
    Run(70);
    EXPECT_EQ(player.CoinsCount, before + 10);
    EXPECT_EQ(player.TotalIAPCount, 1);
    // The buyer was already told that the payment is pending. The late delivery doesn't call back
    // a second time.
    EXPECT_EQ(outcomes.size(), 1);
}

// No tap came before this report, so no shown reward is stored and the goods are taken from the
// offer in the document.
TEST_F(PurchasesTest, OfferIsDeliveredEvenIfTheDeviceHasForgottenIt) {
    const OfferPack& pack = offersConfig->OffersList[0].OfferPacks[0];
    const int before = player.CoinsCount;
    ReportPurchase(pack.ProductIDAndroid, "order");
    EXPECT_EQ(player.CoinsCount, before + pack.PackItems.CoinReward);
}

TEST_F(PurchasesTest, UnknownProductIsDeliveredOnceTheCatalogueHasIt) {
    const int before = player.CoinsCount;
    // A copy, to put the catalogue back later.
    const StoreIAPData catalogue = *configs.storeIAPConfig;
    kit::Edit(configs.storeIAPConfig).IAPItemsList.clear();
    for (const char* order : {"first", "first", "second"}) ReportPurchase(coins, order);
    ReportPurchase("of tomorrow", "third");
    // Orders are confirmed although nothing can be delivered yet, because the game keeps them on
    // its own list. All four reports count, including the repeated one.
    EXPECT_EQ(Count("confirm"), 4);
    EXPECT_EQ(player.TotalIAPCount, 0);

    Kill();
    EXPECT_EQ(player.CoinsCount, before);
    kit::Edit(configs.storeIAPConfig) = catalogue;
    // The list as it was before any delivery. Putting it back below makes the next start see
    // orders that the profile has already received.
    const std::string kept = Preferences::GetText("OpenOrders");
    for (int start = 0; start < 3; ++start) {
        Kill();
        // "first" was reported twice but is one order, so two orders of 1000 coins arrive. "of
        // tomorrow" stays on the list.
        EXPECT_EQ(player.CoinsCount, before + 2000);
        EXPECT_EQ(player.TotalIAPCount, 2);
        EXPECT_EQ(OpenOrders::Paid().size(), 1);
        // Simulate a game that was killed before it removed the delivered orders from its list.
        Preferences::SetText("OpenOrders", kept);
        Preferences::Save();
    }
}

TEST_F(PurchasesTest, FailedPurchaseGivesTheReasonAndCanStillBePaid) {
    struct Case {
        std::string answer;
        PurchaseFailureReason reason;
        int coins;  // delivered if the store reports the purchase later
    };
    // The answer comes at once, without any time passing, because the store has no such product to
    // sell.
    Buy("not loaded by the store");
    ASSERT_EQ(outcomes.size(), 1);
    EXPECT_EQ(outcomes[0].reason, PurchaseFailureReason::ProductUnavailable);
    // After "cancelled" the shown 10 coins are forgotten, so a later payment brings the
    // catalogue's 1000. The other failures leave open whether money was taken, and the 10 coins
    // remain promised.
    for (const Case& test : {Case{"cancelled", PurchaseFailureReason::UserCancelled, 1000},
                             Case{"PaymentDeclined", PurchaseFailureReason::PaymentDeclined, 10},
                             Case{"SignatureInvalid", PurchaseFailureReason::SignatureInvalid, 10},
                             Case{"failed", PurchaseFailureReason::Unknown, 10}}) {
        outcomes.clear();
        Answer(test.answer);
        Buy(coins, 10);
        Run(untilDone);
        ASSERT_EQ(outcomes.size(), 1) << test.answer;
        EXPECT_FALSE(outcomes[0].bought);
        EXPECT_EQ(outcomes[0].reason, test.reason) << test.answer;
        const int before = player.CoinsCount;
        // The reply's name also serves as order id, which makes it different in each round.
        ReportPurchase(coins, test.answer);
        EXPECT_EQ(player.CoinsCount, before + test.coins) << test.answer;
    }
}

// The game waits more than 20 seconds for the reply but gives up within 35.
TEST_F(PurchasesTest, LostReplyDoesNotBlockThePlayer) {
    const int before = player.CoinsCount;
    Answer("lost");
    Buy(coins, 10);
    Run(20);
    EXPECT_THAT(outcomes, IsEmpty());
    Run(15);
    ASSERT_EQ(outcomes.size(), 1);
    EXPECT_EQ(outcomes[0].reason, PurchaseFailureReason::Unknown) << "nobody knows whether the player has paid";
    EXPECT_FALSE(screen.IsKeptOn());
    EXPECT_EQ(player.CoinsCount, before + 10) << "the store reports the purchase when it is asked again";

    // While the store's own dialog is open, that limit doesn't apply: after 60 seconds there is
    // still no new outcome.
    Answer("sheet");  // the player takes a minute
    Buy(coins);
    Run(60);
    EXPECT_EQ(outcomes.size(), 1);
    EXPECT_EQ(Scenes::FindFirst<PurchaseDialog>()->product->text, "Handful of coins");
}

TEST_F(PurchasesTest, PricesComeFromThePlayersStore) {
    EXPECT_EQ(Purchases::Get().GetProductPriceString(coins), "$0.99");
    EXPECT_EQ(Purchases::Get().GetProductPriceString("unknown"), "");
    // Prices are asked for when the game opens, so the change of region needs a restart. The
    // region is put back at the end, because other tests expect dollars.
    Device::Facts().Region = "DE";
    Kill();
    EXPECT_EQ(Purchases::Get().GetProductPriceString(coins), "0,99 €");
    Device::Facts().Region = "US";
}
