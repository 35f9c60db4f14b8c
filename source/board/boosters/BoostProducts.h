#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

struct BoostProduct {
    BoostType type = BoostType::None;
    // The number of power-ups that the booster places in a level. Boosters with two kinds of power-up have a number for
    // each.
    std::vector<int> subItemCount;
    // The amounts that playtests sell, and their prices in gems, if they differ from the usual ones.
    std::vector<int> count;
    std::vector<int> GemPrices;
    // Given to players who have never had this booster.
    int boostInitCount = 3;
};
BOOST_DESCRIBE_STRUCT(BoostProduct, (), (type, subItemCount, count, GemPrices, boostInitCount))

class BoostProducts : public SceneInstance<BoostProducts, Duplicate::DestroyOldObject> {
public:
    // The scene's entry for a booster, or an entry with default values if there is none.
    static BoostProduct Of(BoostType kind);
    // The number of power-ups of the first (0) or second (1) kind that a booster places, or 1 if the scene doesn't list
    // it.
    static int CountOf(BoostType kind, std::size_t place);

    std::vector<BoostProduct> boostProducts;
};
BOOST_DESCRIBE_STRUCT(BoostProducts, (Component), (boostProducts))

}  // namespace brisklane
