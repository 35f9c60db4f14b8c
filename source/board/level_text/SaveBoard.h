#pragma once

#include <string>

namespace brisklane {

class LevelManager;

// Returns the running level as a level text, with its current board, and the remaining limit and goals. Throws
// `Exception` if the board has objects that cover several cells.
std::string SaveBoard(const LevelManager& level);

}  // namespace brisklane
