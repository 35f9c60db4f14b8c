#include "board/LevelFaults.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

// Reads all that a level text has, and the game does it with whatever text was published.
FUZZ(Level, "content/levels") { FindLevelFaults(input); }
