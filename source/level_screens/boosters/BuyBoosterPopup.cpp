/*
 * Sells a booster pack in a popup of its own. Open packs the booster and the callback as
 * arguments, InitData unpacks the booster for the labels, and OnActionButton fetches the callback
 * after a successful purchase.
 */
#include "level_screens/boosters/BuyBoosterPopup.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LevelPause.h"
#include "level_screens/OpenCoinShop.h"
#include "level_screens/boosters/BoosterPack.h"

namespace brisklane {

DESCRIBE_COMPONENT(BuyBoosterPopup);

namespace {

struct Contents {
    BoostType kind = BoostType::Rainbow;
    std::function<void()> bought;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (kind, bought))

}  // namespace

void BuyBoosterPopup::Open(BoostType kind, std::function<void()> bought) {
    PopupManager::Open(eGamePopups::BOOST_BUY_POPUP, PackArguments(Contents{kind, std::move(bought)}),
                       {.forceOpen = true});
}

const PopupSample sample({eGamePopups::BOOST_BUY_POPUP}, [](auto) { BuyBoosterPopup::Open(BoostType::Shovel); });

void BuyBoosterPopup::InitData() {
    boostToBuy = UnpackArguments<Contents>().kind;
    const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(boostToBuy);
    if (!booster) return;
    ShowBoosterPack(*booster, {*boosterTitle, *boosterDesc, *boosterIcon, *instance, *cost});
}

void BuyBoosterPopup::OnPopupOpenComplete() {
    // The callback does nothing itself. It holds the result of PauseLevel for as long as the popup
    // keeps the callback.
    OnClosing([pause = PauseLevel()] {});
}

void BuyBoosterPopup::OnActionButton() {
    const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(boostToBuy);
    if (!booster) return;
    // Returns before the callback and the closing, so the popup remains for another try.
    if (!BuyBoosterPack(*booster, "buyboosterpopup")) return OpenCoinShop(*this);
    // The callback is optional, and an empty function must not be called. It runs before the popup
    // closes.
    if (const auto bought = UnpackArguments<Contents>().bought) bought();
    ClosePopup(true);
}

}  // namespace brisklane
