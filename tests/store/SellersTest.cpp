/*
 * Checks the screens that sell something for money, from the tap on a button to the thanks or the
 * message at the end. A table describes how to open each seller and find its button, and one
 * parameterised test sends every seller through every kind of trouble with the simulated store.
 * The remaining tests look at single cases, such as a payment by a parent, an event that ends, or
 * the back key during a purchase. HomePopupsTest provides the popups, and Top() tells which one is
 * in front.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Button.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "progression/LiveEvents.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPackItem.h"
#include "progression/season_pass/PassPopups.h"
#include "sdk/PurchaseDialog.h"
#include "sdk/SimulatedStore.h"
#include "sdk/SystemDialog.h"
#include "store/offers/OfferPopup.h"
#include "store/offers/OffersConfig.h"
#include "store/purchases/IAPManager.h"
#include "store/shop/OfferPackItem.h"
#include "store/shop/ShopPacks.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePanel.h"
#include "store/street_sale/StreetSalePopup.h"
#include "tests/kit/Edit.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

constexpr const char* oneTimeOffer = "ONE_TIME_SURFACE";
constexpr const char* timedOffer = "PLAYER_SPECIFIC";

// Replaces all offers in the document with a single one.
const OfferConfigData& SetOffer(const char* type) {
    // Keeps the first offer of the document and with it the packs, and overwrites the fields that
    // decide whether it is shown. The returned reference holds until the list changes its size.
    auto& offers = kit::Edit(offersConfig).OffersList;
    offers.resize(1);
    offers[0].OfferType = type;
    offers[0].OneTimePurchase = true;
    offers[0].Duration = 3600;
    offers[0].UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
    // Serves as a marker: if this id is noted as the follow-up, the game has counted the offer as
    // bought and not as declined.
    offers[0].FollowUpOfferOnPurchase = "thanks";
    // Makes the changed offer the current one before a seller opens it.
    OffersManager::Instance().GetOffersDetails();
    return offers[0];
}

// Tests everything that sells products for money, with a simulated store.
class SellersTest : public HomePopupsTest {
protected:
    // The events and the pass are set up before IAPManager, so that a purchase of the pass finds
    // what it belongs to.
    SellersTest() {
        player.CurrentMatchThreeLevel = 30;
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        Finish(BattlePassManager::Instance().LoadBundle());
        IAPManager::CreateObject();
        Run(1);
    }
    // A failed assertion can leave a test while the device is offline, and the next test would
    // inherit that.
    ~SellersTest() override { Device::SetOffline(false); }
    static void Answer(const std::string& answer) { Simulation::SetReply("store", answer); }
    // Needs an open popup, since the result of TopPopup() isn't checked.
    static void CloseTop() { PopupManager::Instance()->TopPopup()->ClosePopup(false); }

    // Taps, lets a parent pay, and taps again. Returns how often the game has ordered from the store.
    int BuyThroughParent(const std::function<void()>& tap) {
        Answer("deferred");
        tap();
        Run(3);
        CloseTop();  // the message about the pending payment
        Run(1);
        Answer("");
        // The parent pays during this time and the goods arrive. The second tap must then find
        // nothing left to sell, so callers expect a count of 1.
        Run(70);
        tap();
        Run(1);
        return static_cast<int>(std::ranges::count(Simulation::Calls(), "buy", &Simulation::Call::name));
    }
};

// The functions are plain pointers, so the lambdas in the table can't capture anything. The name
// becomes part of the test's name and may contain only letters and digits.
struct Seller {
    const char* name;
    void (*open)();
    Button* (*button)();  // valid once the seller is open
};

void ShowOnCanvas(const char* path) {
    SceneObject& canvas = SceneObject::Create("Shop");
    canvas.Add<Canvas>();
    CreateFromTemplate(path, &canvas);
}

// An entry added here automatically runs through all five kinds of trouble.
const Seller sellers[] = {
    {"Pack", [] { ShowOnCanvas("store/packs"); },
     [] { return Scenes::FindFirst<PackItem>()->Object().GetInChildren<Button>(); }},
    {"ShopOffer",
     [] {
         // The offer has to be set before its panel is created, and the panel is then told to read
         // it.
         SetOffer(timedOffer);
         ShowOnCanvas("store/offer");
         Scenes::FindFirst<OfferPackItem>()->UpdateUI();
     },
     [] { return Scenes::FindFirst<OfferPackItem>()->buyBtn.Get(); }},
    {"OfferOfTheMoment",
     [] {
         SetOffer(oneTimeOffer);
         OffersManager::Instance().OpenOffer(eOfferType::ONE_TIME_SURFACE);
     },
     [] { return Scenes::FindFirst<OfferLayout>()->buy.Get(); }},
    {"StreetSale",
     [] {
         StreetSaleManager& sale = StreetSales();
         // Moves past free tiers, which would give their goods without the store. The loop relies
         // on the sale having a tier with a price.
         while (sale.SaleDataItems().front().SaleProductIDAndroid == StreetSaleManager::freeTier)
             sale.UpdateStreetSaleData();
         StreetSalePopup::Open();
     },
     [] { return Scenes::FindFirst<StreetSalePanel>()->action.Get(); }},
    {"SeasonPass",
     [] {
         ShowOnCanvas("events/pass_offer");
         // The pack in the shop sells nothing itself. Its button opens the popup whose button
         // pays.
         Scenes::FindFirst<BattlePassPackItem>()->Object().GetInChildren<Button>()->Clicked();
     },
     [] { return WeakRef(Scenes::FindFirst<BattlePassActivatePopup>())->activateBtn.Get(); }},
};

enum class Trouble { Offline, Refused, Late, LostReply, ScreenClosed };
// Indexed with the value of Trouble, so both lists must keep the same order.
constexpr const char* troubles[] = {"Offline", "Refused", "Late", "LostReply", "ScreenClosed"};

class PurchaseAttempt : public SellersTest, public testing::WithParamInterface<std::tuple<Seller, Trouble>> {};

}  // namespace

// Each attempt must end with the paid goods and thanks, or with a message and a working button.
TEST_P(PurchaseAttempt, EndsWithGoodsOrAMessage) {
    const auto& [seller, end] = GetParam();
    seller.open();
    Run(1);
    // Held weakly, because the popup with the button may close during the attempt. An empty
    // reference later means that the seller has to be opened again.
    WeakRef<Button> button = seller.button();
    const auto tap = [&button] {
        // A failed assertion leaves just this lambda and not the whole test.
        ASSERT_TRUE(button && button->CanBeTouched());
        button->Clicked();
    };
    switch (end) {
        case Trouble::Offline:
            // The connection returns before the message is closed, so that the second attempt can
            // succeed.
            Device::SetOffline(true);
            tap();
            Run(1);
            Device::SetOffline(false);
            break;
        case Trouble::Refused:
            Answer("PaymentDeclined");
            tap();
            Run(2);
            break;
        case Trouble::Late:
            Answer("sheet");
            tap();
            // The player may take any time over the store's dialog. After 100 seconds the purchase
            // still counts as running, and then the player cancels it.
            Run(100);
            EXPECT_TRUE(Purchases::Get().IsBuying());
            Scenes::FindFirst<PurchaseDialog>()->Answer("cancelled");
            Run(2);
            break;
        case Trouble::LostReply:
            Answer("lost");
            tap();
            // 40 seconds are longer than the game waits for a lost reply.
            Run(40);
            break;
        case Trouble::ScreenClosed:
            Answer("bought");
            tap();
            // The popups go while the store is still working. The goods must arrive although the
            // seller that ordered them may be gone.
            PopupManager::Instance()->PopAllFromStack();
            Run(3);
            break;
    }
    EXPECT_FALSE(Purchases::Get().IsBuying());
    EXPECT_FALSE(Scenes::FindFirst<BackKey>()) << "the game is still covered";
    // No purchase counted means that the attempt failed. The player must then see a message, and
    // the same seller has to work at the second try.
    if (player.TotalIAPCount == 0) {
        EXPECT_TRUE(Top() == NO_INTERNET_POPUP || Top() == ONE_ACTION_POPUP) << "no message explains the problem";
        CloseTop();
        Run(1);
        if (!button) {  // the button's popup has closed
            seller.open();
            Run(1);
            button = seller.button();
        }
        Answer("bought");
        tap();
        Run(3);
    }
    // Holds for both ways through the test. Goods that arrived late must not be joined by a second
    // purchase.
    EXPECT_EQ(player.TotalIAPCount, 1);
    if (end == Trouble::LostReply && Top() != BATTLE_PASS_ACTIVATED_POPUP) {
        PopupManager::Instance()->PopAllFromStack();  // thanks for late goods wait until no popup is open
        Run(1);
    }
    // The pass has its own popup for thanks, the other sellers show a short text.
    EXPECT_TRUE(Top() == BATTLE_PASS_ACTIVATED_POPUP ||
                TextFeedbackManager::Instance()->text->stringID == "strPurchaseSuccessfull");
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

// Five sellers with five troubles make 25 tests, with names such as "PackOffline" and
// "StreetSaleLate".
INSTANTIATE_TEST_SUITE_P(All, PurchaseAttempt,
                         testing::Combine(testing::ValuesIn(sellers),
                                          testing::Values(Trouble::Offline, Trouble::Refused, Trouble::Late,
                                                          Trouble::LostReply, Trouble::ScreenClosed)),
                         [](const auto& test) {
                             return std::string(std::get<0>(test.param).name) +
                                    troubles[static_cast<int>(std::get<1>(test.param))];
                         });

TEST_F(SellersTest, OfflineTapDoesNotKeepAFinishedEventOpen) {
    for (const Seller& seller : sellers) {
        // Just these two belong to events that end.
        if (seller.name != std::string("StreetSale") && seller.name != std::string("SeasonPass")) continue;
        seller.open();
        Run(1);
        Device::SetOffline(true);
        seller.button()->Clicked();
        Run(1);
        Device::SetOffline(false);
        // Closes the message about the missing connection, so that the seller's popup is in front
        // again and can be watched.
        CloseTop();
        Run(1);
        const WeakRef popup = PopupManager::Instance()->TopPopup();
        ASSERT_TRUE(popup) << seller.name;
        // After 31 days the event is over. A failed tap mustn't leave the popup marked as busy, or
        // it would stay open here. The clock goes back afterwards for the next seller.
        Clock::MoveWallClock(std::chrono::days(31));
        Run(3);
        EXPECT_FALSE(popup) << seller.name;
        Clock::MoveWallClock(-std::chrono::days(31));
    }
}

TEST_F(SellersTest, OfferCanShowABannerAndACrossedOutPrice) {
    SetOffer(timedOffer);
    OfferPack& pack = kit::Edit(offersConfig).OffersList[0].OfferPacks[0];
    // The first round has neither banner nor second price, and both labels must be empty and
    // inactive. The second round adds them; the crossed-out $4.99 is the store's price for the
    // other product.
    for (const bool isReduced : {false, true}) {
        if (isReduced) {
            pack.StrikeProductIDAndroid = "brisklane.bundle.1";
            pack.BannerText = {{"English", "Sale"}};
        }
        OfferPopup::Open({offersConfig->OffersList[0], Clock::LocalNow() + std::chrono::hours(1)}, {});
        Run(1);
        const OfferLayout& layout = *Scenes::FindFirst<OfferLayout>();
        EXPECT_EQ(layout.bannerText->text, isReduced ? "Sale" : "");
        EXPECT_EQ(layout.bannerText->IsActive(), isReduced);
        EXPECT_EQ(layout.strikePrice->text, isReduced ? "$4.99" : "");
        EXPECT_EQ(layout.strikePrice->IsActive(), isReduced);
        CloseTop();
        Run(1);
    }
}

TEST_F(SellersTest, OfferIsNotSoldTwice) {
    const OfferConfigData& offer = SetOffer(timedOffer);
    OffersManager::Instance().OpenOffer(eOfferType::PLAYER_SPECIFIC);
    Run(1);
    const int before = player.CoinsCount;
    const WeakRef popup = Scenes::FindFirst<OfferPopup>();
    ASSERT_TRUE(popup);
    // The popup's own method is called both times, so it has to notice by itself that the offer
    // has been bought meanwhile.
    EXPECT_EQ(BuyThroughParent([&] { popup->OnBuyOffer1(); }), 1);
    EXPECT_EQ(player.CoinsCount, before + offer.OfferPacks[0].PackItems.CoinReward);
}

TEST_F(SellersTest, StreetSaleTierIsNotSoldTwice) {
    StreetSaleManager& sale = StreetSales();
    while (sale.SaleDataItems().front().SaleProductIDAndroid == StreetSaleManager::freeTier)
        sale.UpdateStreetSaleData();
    // A copy, because the sale moves on to its next tier once this one is paid.
    const StreetSaleData sold = sale.SaleDataItems().front();
    StreetSalePopup::Open();
    Run(1);
    const WeakRef panel = Scenes::FindFirst<StreetSalePanel>();
    const int before = player.CoinsCount;
    EXPECT_EQ(BuyThroughParent([&] {
                  // The panel closes when the goods arrive, so the second tap usually finds none.
                  // The tier must then have changed and its reward have come once.
                  if (panel) panel->ActionDelegate();
              }),
              1);
    EXPECT_FALSE(panel);
    EXPECT_EQ(player.CoinsCount, before + sold.Reward.CoinReward);
    EXPECT_NE(sale.SaleDataItems().front().Tier, sold.Tier);
}

TEST_F(SellersTest, OfferPaidWhileBeingDeclinedCountsAsBought) {
    const OfferConfigData& offer = SetOffer(oneTimeOffer);
    OffersManager::Instance().OpenOffer(eOfferType::ONE_TIME_SURFACE);
    Run(1);
    const WeakRef popup = Scenes::FindFirst<OfferPopup>();
    ASSERT_TRUE(popup);
    // Asks whether to give up the one-time offer. The payment arrives while this question is open.
    popup->ClosePopup(true);
    Run(1);
    const WeakRef question = Scenes::FindFirst<ConfirmationPopup>();
    ASSERT_TRUE(question);
    PurchaseService::Instance().Purchased({offer.OfferPacks[0].ProductIDAndroid, "order"});
    // The player declines an offer that has just been paid for. The purchase wins: the popup
    // closes and the follow-up is the one for buyers.
    question->CancelBtnDelegate();
    Run(1);
    EXPECT_FALSE(popup);
    EXPECT_EQ(OffersSaveData::GenerateFromSave()->Of(eOfferType::ONE_TIME_SURFACE).FollowUpId, "thanks");
}

TEST_F(SellersTest, SeasonPassPaidByAParentIsThankedForOnce) {
    // The purchase is reported without a tap in this session, as after a parent's payment.
    PurchaseService::Instance().Purchased({BattlePassManager::Instance().IAPProductId(), "order"});
    Run(1);
    EXPECT_EQ(Top(), BATTLE_PASS_ACTIVATED_POPUP);
    CloseTop();
    Run(1);
    // The pass has already been thanked for in its own popup, so the general text must not follow.
    EXPECT_NE(TextFeedbackManager::Instance()->text->stringID, "strPurchaseSuccessfull");
}

TEST_F(SellersTest, MessageAboutAPendingPaymentClosesWhenTheGoodsArrive) {
    OpenPassPopup(BATTLE_PASS_ACTIVATE_POPUP);
    Run(1);
    Answer("deferred");
    Scenes::FindFirst<BattlePassActivatePopup>()->activateBtn->Clicked();
    Run(3);
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);
    // The goods make the message pointless. It has to give way to the thanks by itself, and
    // nothing may be left below them once they are closed.
    PurchaseService::Instance().Purchased({BattlePassManager::Instance().IAPProductId(), "order"});
    Run(1);
    EXPECT_EQ(Top(), BATTLE_PASS_ACTIVATED_POPUP);
    CloseTop();
    EXPECT_EQ(Top(), NONE);
}

TEST_F(SellersTest, UnconfirmedPurchaseMayHaveBeenPaid) {
    ShowOnCanvas("store/packs");
    Run(1);
    const WeakRef pack = Scenes::FindFirst<PackItem>();
    // Closes the message of the previous attempt first, so that the text found afterwards belongs
    // to this one.
    const auto messageAfter = [&](const char* answer) {
        if (Top() != NONE) CloseTop();
        Answer(answer);
        pack->OnPurchase();
        Run(3);
        return Scenes::FindFirst<OneActionButtonPopup>()->messageText->stringID;
    };
    // A declined payment has certainly failed. After "failed" nobody knows whether money was
    // taken, so the text must differ, and the message disappears when the purchase is reported
    // after all.
    EXPECT_EQ(messageAfter("PaymentDeclined"), "strIapFailed");
    EXPECT_EQ(messageAfter("failed"), "strIapUnconfirmed");
    PurchaseService::Instance().Purchased({pack->ProductId(), "order"});
    Run(1);
    EXPECT_EQ(Top(), NONE);
}

TEST_F(SellersTest, BackKeyWaitsForTheStore) {
    StreetSalePopup::Open();
    Run(1);
    const WeakRef popup = PopupManager::Instance()->TopPopup();
    // Starts a purchase without a callback. The back key then goes to whatever lies in front: the
    // second press closes the system's dialog, and only the third one closes the popup.
    Purchases::Get().OnPurchaseClicked({.ProductId = "brisklane.coins.1"}, {});
    PressBack();  // ignored, because "Loading" covers the game
    ASSERT_TRUE(SystemDialog::Instance());
    PressBack();
    EXPECT_FALSE(SystemDialog::Instance());
    EXPECT_TRUE(popup);
    PressBack();
    EXPECT_FALSE(popup);
}

}  // namespace brisklane
