#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// Which levels are played: those of the road, or the league's stages.
BOOST_DEFINE_ENUM_CLASS(eGameMode, MAIN_PROGRESSION, LEAGUE_PROGRESSION)

}  // namespace brisklane
