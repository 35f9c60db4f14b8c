#pragma once

#include "game/BoostType.h"
#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class TextBrisklane;
struct BoosterData;

// Sells a pack of one tool for coins, in the level's own scene.
class BoostShopNew : public IngameBasePopup {
public:
    void InitData(BoostType kind);
    void OnActionButton();

    WeakRef<TextBrisklane> boosterTitle;
    WeakRef<TextBrisklane> boosterDesc;
    WeakRef<Image> boosterIcon;
    WeakRef<Label> instance;  // number of tools in a pack
    WeakRef<Label> cost;

private:
    const BoosterData* BoostData() const;
    BoostType boostToBuy = BoostType::Rainbow;
};
BOOST_DESCRIBE_STRUCT(BoostShopNew, (IngameBasePopup),
                      (boosterTitle, boosterDesc, boosterIcon, instance, cost, OnActionButton))

}  // namespace brisklane
