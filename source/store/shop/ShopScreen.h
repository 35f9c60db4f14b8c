#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class OfferPackItem;

// The tab where coins, packs and the player's special offers are sold.
class ShopScreen : public SceneInstance<ShopScreen, Second::Leaves, BaseScreen> {
public:
    void OnScreenSelected() override;

    std::vector<Ref<OfferPackItem>> specialPacks;
};
BOOST_DESCRIBE_STRUCT(ShopScreen, (BaseScreen), (specialPacks))

}  // namespace brisklane
