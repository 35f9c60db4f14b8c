#include <gtest/gtest.h>

#include "engine/device/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/config/records/OffersConfig.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/popups/PopupManager.h"
#include "sdk/PhoneSheet.h"
#include "sdk/SimulatedStore.h"
#include "store/offers/OfferPopup.h"
#include "store/purchases/IAPManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePanel.h"
#include "store/street_sale/StreetSalePopup.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace {

using namespace brisklane;

// Who stands open while a parent pays for what the player has asked for.
class SellersTest : public kit::PlayerTest {
protected:
    SellersTest() {
        player.CurrentMatchThreeLevel = 30;
        SceneObject& layer = SceneObject::Create("Popups");
        layer.Add<PopupManager>().popupParentObj = &layer;
        IAPManager::CreateObject();
        Run(1);
    }
    // Taps, lets a parent pay, taps again; answers how often the store was asked.
    int BuyThroughParent(const std::function<void()>& tap) {
        Simulation::SetAnswer("store", "deferred");
        tap();
        Run(3);
        PopupManager::Instance()->TopPopup()->ClosePopup(false);  // the message about it
        Run(1);
        Simulation::SetAnswer("store", "");
        Run(70);
        tap();
        Run(1);
        return static_cast<int>(std::ranges::count(Simulation::Calls(), "buy", &Simulation::Call::name));
    }
};

}  // namespace

TEST_F(SellersTest, AnOfferIsNotSoldTwice) {
    OfferConfigData offer = configs.offersConfig->OffersList[0];
    offer.OneTimePurchase = true;
    offer.OfferType = "PLAYER_SPECIFIC";
    offer.Duration = 3600;
    offer.UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
    kit::Edit(configs.offersConfig).OffersList = {offer};
    OffersManager::Instance().GetOffersDetails();
    OffersManager::Instance().OpenOffer(eOfferType::PLAYER_SPECIFIC);
    Run(1);
    const int before = player.CoinsCount;
    const Ref popup = Scenes::FindFirst<OfferPopup>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(BuyThroughParent([&] { popup->OnBuyOffer1(); }), 1);
    EXPECT_EQ(player.CoinsCount, before + offer.OfferPacks[0].PackItems.CoinReward);
}

TEST_F(SellersTest, ATierOfTheStreetSaleIsNotSoldTwice) {
    StreetSaleManager& sale = StreetSaleManager::Instance();
    while (sale.SaleDataItems().front().SaleProductIDAndroid == StreetSaleManager::freeTier)
        sale.UpdateStreetSaleData();
    const StreetSaleData sold = sale.SaleDataItems().front();
    StreetSalePopup::Open();
    Run(1);
    const Ref panel = Scenes::FindFirst<StreetSalePanel>();
    const int before = player.CoinsCount;
    EXPECT_EQ(BuyThroughParent([&] {
                  if (panel) panel->ActionDelegate();
              }),
              1);
    EXPECT_FALSE(panel);
    EXPECT_EQ(player.CoinsCount, before + sold.Reward.CoinReward);
    EXPECT_NE(sale.SaleDataItems().front().Tier, sold.Tier);
}

TEST_F(SellersTest, AnOfferThatIsPaidWhileThePlayerLetsItGoCountsAsBought) {
    OfferConfigData offer = configs.offersConfig->OffersList[0];
    offer.OfferType = "ONE_TIME_SURFACE";
    offer.UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
    offer.FollowUpOfferOnPurchase = "thanks";
    offer.FollowUpOfferOnExpiry = "cheaper";
    kit::Edit(configs.offersConfig).OffersList = {offer};
    OffersManager::Instance().GetOffersDetails();
    OffersManager::Instance().OpenOffer(eOfferType::ONE_TIME_SURFACE);
    Run(1);
    const Ref popup = Scenes::FindFirst<OfferPopup>();
    ASSERT_TRUE(popup);
    popup->ClosePopup(true);
    Run(1);
    const Ref question = Scenes::FindFirst<ConfirmationPopup>();
    ASSERT_TRUE(question);
    OffersManager::StorePendingPurchase(offer);
    PurchaseService::Instance().Purchased({offer.OfferPacks[0].ProductIDAndroid, "order"});
    question->CancelBtnDelegate();
    Run(1);
    EXPECT_FALSE(popup);
    EXPECT_EQ(OffersSaveData::GenerateFromSave()->OneTimeSurfaceFollowupOfferId, "thanks");
}

TEST_F(SellersTest, TheBackKeyWaitsForTheStore) {
    StreetSalePopup::Open();
    Run(1);
    const Ref popup = PopupManager::Instance()->TopPopup();
    Purchases::Get().OnPurchaseClicked("brisklane.coins.1", {}, "shop");
    const auto pressBack = [this] {
        Input::PressKey(Key::Back);
        RunFrame();
        Input::ReleaseKey(Key::Back);
        Run(1);
    };
    pressBack();  // "Loading"
    ASSERT_TRUE(PhoneSheet::Instance());
    pressBack();
    EXPECT_FALSE(PhoneSheet::Instance());
    EXPECT_TRUE(popup);
    pressBack();
    EXPECT_FALSE(popup);
}
