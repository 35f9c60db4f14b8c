#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

// Reads all that a level text has; the game does it with whatever text was published.
FUZZ(Level, "content/levels") {
    LevelConfig level;
    level.ProcessGameDataFromString(input, 1);
    BuildBoard(level);
}
