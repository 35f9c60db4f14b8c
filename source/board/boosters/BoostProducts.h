#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

struct BoostProduct {
    BoostType type = BoostType::None;
    // How many power-ups it brings when it is taken into a level; a pair has a number for each of its two kinds.
    std::vector<int> subItemCount;
    // What a trial sells, when it isn't the usual: amounts, and their prices in gems.
    std::vector<int> count;
    std::vector<int> GemPrices;
    // Given to a player who has never had any.
    int boostInitCount = 3;
};
BOOST_DESCRIBE_STRUCT(BoostProduct, (), (type, subItemCount, count, GemPrices, boostInitCount))

class BoostProducts : public SceneInstance<BoostProducts, Duplicate::Replaces> {
public:
    // What the scene lists for a booster; nothing but its kind where it lists nothing.
    static BoostProduct Of(BoostType kind);
    // How many power-ups of its first (0) or second (1) kind a booster brings; 1 where nothing is listed.
    static int CountOf(BoostType kind, std::size_t place);

    std::vector<BoostProduct> boostProducts;
};
BOOST_DESCRIBE_STRUCT(BoostProducts, (Component), (boostProducts))

}  // namespace brisklane
