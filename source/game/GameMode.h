/*
 * Defines the game modes so that Boost.Describe knows their names.
 */
#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(eGameMode, MAIN_PROGRESSION, LEAGUE_PROGRESSION)

}  // namespace brisklane
