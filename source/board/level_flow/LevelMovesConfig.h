#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/config/OwnDocument.h"

namespace brisklane {

struct LevelMoves {
    int LevelId = 0;
    int Moves = 0;  // if above 0, replaces the limit in the level's text
};
BOOST_DESCRIBE_STRUCT(LevelMoves, (), (LevelId, Moves))

struct LevelMovesConfig {
    std::vector<brisklane::LevelMoves> LevelMoves;
};
BOOST_DESCRIBE_STRUCT(LevelMovesConfig, (), (LevelMoves))

extern OwnDocument<LevelMovesConfig> levelMovesConfig;

}  // namespace brisklane
