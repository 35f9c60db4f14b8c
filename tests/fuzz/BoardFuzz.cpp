#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

// Reads a complete level, as the game does with any text that has been published.
FUZZ(Level, "content/levels") {
    LevelConfig level;
    level.ProcessGameDataFromString(input, 1);
    BuildBoard(level);
}
