#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class OfferPackItem;

// The tab where coins, packs and the player's special offers are sold.
class ShopScreen : public BaseScreen {
public:
    void OnScreenSelected() override;

    Ref<SceneObject> battlePassPackPanel;
    std::vector<Ref<OfferPackItem>> specialPacks;
};
BOOST_DESCRIBE_STRUCT(ShopScreen, (BaseScreen), (battlePassPackPanel, specialPacks))

}  // namespace brisklane
