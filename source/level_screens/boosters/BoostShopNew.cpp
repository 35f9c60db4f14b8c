/*
 * Fills a shop panel with one booster's pack and sells it. InitData stores the booster and
 * OnActionButton looks it up again, so it has to run before the button is used.
 */
#include "level_screens/boosters/BoostShopNew.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/OpenCoinShop.h"
#include "level_screens/boosters/BoosterPack.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostShopNew);

const BoosterData* BoostShopNew::BoostData() const {
    return LoadedGameConfigurations::Instance().boosterConfig->Find(boostToBuy);
}

void BoostShopNew::InitData(BoostType kind) {
    Object().SetActive(true);
    boostToBuy = kind;
    if (const BoosterData* booster = BoostData())
        ShowBoosterPack(*booster, {*boosterTitle, *boosterDesc, *boosterIcon, *instance, *cost});
}

void BoostShopNew::OnActionButton() {
    const BoosterData* booster = BoostData();
    if (!booster) return;
    // With too few coins the coin shop opens and this popup isn't hidden, so the purchase can be
    // repeated.
    if (!BuyBoosterPack(*booster, "boostshopnew")) return OpenCoinShop();
    HidePopup();
}

}  // namespace brisklane
