/*
 * Fills the offers in a booster's popup and sells them for gems. The labels and the purchase both
 * read `OfferAt`, so the player pays the price that is shown. `SetBoost` must run before
 * `BuyBoost`, because it stores the kind to sell.
 */
#include "playtest/BoostShop.h"

#include <fmt/core.h>

#include "board/boosters/BoostProducts.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "playtest/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostShop);

constexpr std::array usualCounts{1, 3, 5};
constexpr std::array usualPrices{4, 10, 15};

void BoostShop::SetBoost(BoostType kind) {
    boostType = kind;
    BoostInfo::SetBoost(kind);
    for (std::size_t place = 0; place < offers.size(); ++place) {
        const Offer offer = OfferAt(place);
        offers[place]->Need("Count").Need<Label>().text = fmt::format("x{}", offer.count);
        offers[place]->Need("Price").Need<Label>().text = NumberText(offer.price);
    }
}

BoostShop::Offer BoostShop::OfferAt(std::size_t place) const {
    const BoostProduct product = BoostProducts::Of(boostType);
    // The product's own offer needs both a count and a price at this place. Otherwise the usual
    // one applies: place 1 gives 3 boosters for 10 gems, and places above 2 throw.
    const bool own = place < product.count.size() && place < product.GemPrices.size();
    return own ? Offer{product.count[place], product.GemPrices[place]}
               : Offer{usualCounts.at(place), usualPrices.at(place)};
}

void BoostShop::BuyBoost(int place) {
    const Offer offer = OfferAt(place);
    InitScript& player = *InitScript::Instance();
    if (!player.RequireGems(offer.price)) return;
    player.BuyBoost(boostType, offer.price, offer.count);
    HidePopup();
}

}  // namespace brisklane
