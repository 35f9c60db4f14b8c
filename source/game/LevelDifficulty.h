#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// Numbers and names are stored in level texts, settings and profiles: never reorder.
BOOST_DEFINE_ENUM_CLASS(LevelDifficulty, NONE, VERYEASY, EASY, MEDIUM, HARD, VERYHARD)
BOOST_DEFINE_ENUM_CLASS(PlayerSkillLevel, SL_1, SL_2, SL_3, SL_4, SL_5)

}  // namespace brisklane
