#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// The kinds of pieces. Level files, settings and profiles store these names and numbers, so never rename or reorder
// them. ANY and EMPTY are only used in level files. `count` is the number of kinds.
BOOST_DEFINE_ENUM_CLASS(ItemsTypes, NONE, VERTICAL_STRIPPED, HORIZONTAL_STRIPPED, EXPLOSIVE, RAINBOW, INGREDIENT,
                        PROPELLER, TNT, EMPTY, ANY, SPECIAL, DIRECT_COLLECT, count)

}  // namespace brisklane
