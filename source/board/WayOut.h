#pragma once

#include "game/TargetType.h"

namespace brisklane {

class LevelConfig;
struct BoardData;

// Whether an ingredient may get from where it comes to a collector: by swaps and falls, through portals and on
// conveyors, whatever breaks on the way. A generator puts it anywhere.
bool HasWayOut(TargetType ingredient, bool fromGenerator, const LevelConfig& level, const BoardData& board);

}  // namespace brisklane
