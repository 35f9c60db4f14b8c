#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// Whether the player plays the normal levels or the stages of the league.
BOOST_DEFINE_ENUM_CLASS(eGameMode, MAIN_PROGRESSION, LEAGUE_PROGRESSION)

}  // namespace brisklane
