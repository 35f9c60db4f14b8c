#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// The kinds of goals. Level files, settings and profiles store these names and numbers, so never rename or reorder
// them. The list is split, because BOOST_DEFINE_ENUM_CLASS can't take this many names.
#define TARGET_TYPES_1                                                                                                 \
    NONE, SCORE, ITEM1, ITEM2, ITEM3, ITEM4, ITEM5, ITEM6, INGREDIENT1, INGREDIENT2, SOLID_BLOCK, WIRE_BLOCK,          \
        DOUBLE_BLOCK, THRIVING, PWR_PROPELLER, PWR_EXPLOSIVE, PWR_VERTICAL_STRIPPED, PWR_HORIZONTAL_STRIPPED, PWR_TNT, \
        PWR_RAINBOW, HIDDEN_OBJECT, LO_MULTILAYER, LO_MULTISTAGE, LO_COLORCHANGING, LO_MULTILAYER_PWRUP,               \
        LO_MULTISTAGE_PINATA, LO_MULTILAYER_COLORED, LO_MULTISTAGE_HIDDEN, LO_MULTILAYER_COLORED_V2,                   \
        LO_MULTISTAGE_COLORED
#define TARGET_TYPES_2                                                                                           \
    SI_SINGLESTAGE, SI_SINGLESTAGE_PWUP, SI_MULTISTAGE, SI_MULTISTAGE_PWUP, SI_MULTISTAGE_HIDDEN,                \
        SI_MULTISTAGE_HIDDEN_PWUP, SI_SINGLESTAGE_COLORED, SI_SINGLESTAGE_COLOR_CHANGING, SI_MULTISTAGE_COLORED, \
        DC_01, DC_02, DC_03, DC_04, DC_05, DC_06, DC_07, DC_08, DC_09, DC_10, PWR_VERT_HORI_STRIPPED,            \
        SI_SINGLESTAGE_V2, LO_SHRINKING_OBSTACLE, LO_SHRINKING_OBSTACLE_PWRUP
enum class TargetType { TARGET_TYPES_1, TARGET_TYPES_2 };
BOOST_DESCRIBE_ENUM_BEGIN(TargetType)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, TargetType, TARGET_TYPES_1)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, TargetType, TARGET_TYPES_2)
BOOST_DESCRIBE_ENUM_END(TargetType)
#undef TARGET_TYPES_1
#undef TARGET_TYPES_2

}  // namespace brisklane
