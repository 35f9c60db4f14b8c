#pragma once

#include "game/BoostType.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

// Sells a pack of one booster for coins. Pauses a running level.
class BuyBoosterPopup : public BasePopup {
public:
    // Calls `bought` after a purchase. If the player has too few coins, opens the shop.
    static void Open(BoostType kind, std::function<void()> bought = {});

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnActionButton();

    WeakRef<TextBrisklane> boosterTitle;
    WeakRef<TextBrisklane> boosterDesc;
    WeakRef<Image> boosterIcon;
    WeakRef<Label> instance;  // number of boosters in a pack
    WeakRef<Label> cost;

private:
    BoostType boostToBuy = BoostType::None;
};
BOOST_DESCRIBE_STRUCT(BuyBoosterPopup, (BasePopup),
                      (boosterTitle, boosterDesc, boosterIcon, instance, cost, OnActionButton))

}  // namespace brisklane
