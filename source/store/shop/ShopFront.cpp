/*
 * Opens the shop that fits the place where the player is, and tells OffersManager of the moments
 * at which an offer may open by itself. Initialize registers the object for both interfaces
 * through which other code calls it.
 */
#include "store/shop/ShopFront.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/MainUI.h"
#include "store/offers/OffersManager.h"
#include "store/shop/InGameShop.h"

namespace brisklane {

DESCRIBE_COMPONENT(ShopFront);

void ShopFront::Initialize() {
    Shop::Register();
    HomePopups<HomeTurn::Offers>::Register();
}

void ShopFront::OpenForCoins() {
    // A level takes precedence over the main UI. With neither of them, the call does nothing.
    if (LevelManager::Instance())
        InGameShop::Open();
    else if (MainUI::Instance())
        MainUI::Instance()->RiderctToScreen(eGameScreens::SHOP);
}

void ShopFront::OfferAtLoss() {
    constexpr ePlacementForOffer loss = ePlacementForOffer::INGAME_LEVEL_LOSS;
    const auto& rules = Miscellaneous().OffersPlacementCooldown;
    const auto rule = std::ranges::find(rules, loss, &OfferPlacementCooldown::Placement);
    // Without a rule for a loss, no offer is looked for. With a ConditionalValue of 900, a player
    // with 899 coins qualifies and one with 900 doesn't.
    if (rule != rules.end() && Player().CoinsCount < rule->ConditionalValue)
        OffersManager::Instance().CheckForAutoPlacement(loss);
}

bool ShopFront::OpenPending(const HomeArrival& arrival) {
    OffersManager::Instance().CheckForHomePlacement(arrival.isLaunch, arrival.levelWon);
    return false;
}

}  // namespace brisklane
