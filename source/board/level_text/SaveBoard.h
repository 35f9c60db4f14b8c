#pragma once

#include <string>

namespace brisklane {

class LevelManager;

// Returns the running level as a level text, with its current cells and pieces, and the remaining limit and goals.
// Walls and hidden objects are saved as they were at the start, even if they are gone. Throws `Exception` if the board
// has objects that cover several cells.
std::string SaveBoard(const LevelManager& level);

}  // namespace brisklane
