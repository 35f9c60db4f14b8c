#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

// How many power-ups one booster brings that is taken into a level; a pair has a number for each of its two kinds.
struct BoostProduct {
    BoostType type = BoostType::None;
    std::vector<int> subItemCount;
};
BOOST_DESCRIBE_STRUCT(BoostProduct, (), (type, subItemCount))

class BoostProducts : public SceneInstance<BoostProducts, Second::Replaces> {
public:
    // 1 where nothing is listed.
    static int CountOf(BoostType kind, std::size_t place);

    std::vector<BoostProduct> boostProducts;
};
BOOST_DESCRIBE_STRUCT(BoostProducts, (Component), (boostProducts))

}  // namespace brisklane
