#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// Level files, settings and profiles store these names and numbers, so never rename or reorder them.
BOOST_DEFINE_ENUM_CLASS(LevelDifficulty, NONE, VERYEASY, EASY, MEDIUM, HARD, VERYHARD)
BOOST_DEFINE_ENUM_CLASS(PlayerSkillLevel, SL_1, SL_2, SL_3, SL_4, SL_5)

}  // namespace brisklane
