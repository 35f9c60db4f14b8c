#pragma once

#include <string>

namespace brisklane {

class LevelManager;

// Returns the running level as a level text, with its current cells and pieces, and the remaining limit and goals.
// Damaged walls are saved as new ones. Throws `Exception` if the board has objects that cover several cells.
std::string SaveBoard(const LevelManager& level);

}  // namespace brisklane
