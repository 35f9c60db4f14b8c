#pragma once

#include <string>

namespace brisklane {

class LevelManager;

// The running level as a level text: its cells and pieces, and what is left of its limit and goals. Walls stand whole
// again. A board with objects on several cells can't be saved: an Exception.
std::string SaveBoard(const LevelManager& level);

}  // namespace brisklane
