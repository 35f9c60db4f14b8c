#pragma once

#include "game/BoostType.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

// Sells a pack of one booster for coins. A level that is played stands still meanwhile.
class BuyBoosterPopup : public BasePopup {
public:
    // `bought` hears of a purchase. Whoever has too few coins is led to the shop; at home that closes the opener, too.
    static void Open(BoostType kind, std::function<void()> bought = {}, WeakRef<BasePopup> opener = nullptr);

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnActionButton();

    WeakRef<TextBrisklane> boosterTitle;
    WeakRef<TextBrisklane> boosterDesc;
    WeakRef<Image> boosterIcon;
    WeakRef<Label> instance;  // how many are in a pack
    WeakRef<Label> cost;

private:
    BoostType boostToBuy = BoostType::None;
};
BOOST_DESCRIBE_STRUCT(BuyBoosterPopup, (BasePopup),
                      (boosterTitle, boosterDesc, boosterIcon, instance, cost, OnActionButton))

}  // namespace brisklane
