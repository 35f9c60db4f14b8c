#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(Level, "content/levels") {
    LevelConfig level;
    level.ProcessGameDataFromString(input, 1);
    const StartBoard start = BuildBoard(level);
    ReadConveyors(level.strConveyors, level.maxCols, level.maxRows);
    ReadHiddenObjects(level.strHiddenObjects);
    ReadCollectors(level.strCollectors, start.board);
}
