/*
 * Shows the offers for one kind of booster and sells the one that is picked. SetBoost must come
 * before BuyBoost, because it stores the kind that BuyBoost looks up again. Both read amounts and
 * prices from BoostProducts by the same index, so the labels match what is charged.
 */
#include "trial/BoostShop.h"

#include "board/boosters/BoostProducts.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/texts/TextBrisklane.h"
#include "trial/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostShop);

void BoostShop::SetBoost(BoostType kind) {
    boostType = kind;
    Object().SetActive(true);
    // A kind without a record keeps the texts and icon shown before, but still gets its amounts
    // and prices.
    if (const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(kind)) {
        title->SetStringId(booster->Title);
        description->SetStringId(booster->Description);
        icon->sprite = booster->SpritePathPreGame;
    }
    const BoostProduct product = BoostProducts::Of(kind);
    for (std::size_t offer = 0; offer < offers.size(); ++offer) {
        offers[offer]->Find("Count")->Get<Label>()->text = fmt::format("x{}", product.count.at(offer));
        offers[offer]->Find("Price")->Get<Label>()->text = std::to_string(product.GemPrices.at(offer));
    }
}

void BoostShop::BuyBoost(int offer) {
    const BoostProduct product = BoostProducts::Of(boostType);
    InitScript& purse = *InitScript::Instance();
    // Without enough gems nothing is bought and the shop stays open.
    if (!purse.HasGems(product.GemPrices.at(offer))) return;
    purse.BuyBoost(boostType, product.GemPrices.at(offer), product.count.at(offer));
    HidePopup();
}

}  // namespace brisklane
