#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// The kinds of cells. Level files, settings and profiles store these names and numbers, so never rename or reorder
// them.
BOOST_DEFINE_ENUM_CLASS(SquareTypes, NONE, EMPTY, BLOCK, WIREBLOCK, SOLIDBLOCK, DOUBLEBLOCK, UNDESTROYABLE, THRIVING,
                        LO_MULTILAYER, LO_MULTISTAGE, LO_COLORCHANGER, LO_MULTILAYER_PWRUP, LO_MULTISTAGE_PINATA,
                        LO_MULTILAYER_COLORED, LO_MULTISTAGE_HIDDEN, LO_MULTILAYER_COLORED_v2, LO_MULTISTAGE_COLORED,
                        ItemGen_01, ItemGen_02, ItemGen_03, ItemGen_04, ItemGen_05, ItemGen_06, ItemGen_07, ItemGen_08,
                        ItemGen_09, ItemGen_10, ItemGen_11, ItemGen_12, ItemGen_13, ItemGen_14, ItemGen_15, ItemGen_16,
                        ItemGen_17, ItemGen_18, ItemGen_19, ItemGen_20, LO_SHRINKING_OBSTACLE,
                        LO_SHRINKING_OBSTACLE_PWRUP)

}  // namespace brisklane
