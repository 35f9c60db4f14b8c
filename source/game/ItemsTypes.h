#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// Kinds of pieces. Numbers and names are stored in level texts, settings and profiles: never reorder.
// ANY and EMPTY only stand in level texts; `count` is no piece.
BOOST_DEFINE_ENUM_CLASS(ItemsTypes, NONE, VERTICAL_STRIPPED, HORIZONTAL_STRIPPED, EXPLOSIVE, RAINBOW, INGREDIENT,
                        PROPELLER, TNT, EMPTY, ANY, SPECIAL, DIRECT_COLLECT, count)

}  // namespace brisklane
