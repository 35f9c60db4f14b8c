#pragma once

#include <future>
#include <string>
#include <vector>

namespace brisklane {

// Plays the real game in the background: opens each popup in the state that it needs, moves to the next area, reads its
// dialogue, builds a decoration, and plays a level. Finds mistakes in templates that only show in a running game. The
// result has all warnings and errors that the game has logged. Call this before there are threads, because it copies
// the process.
std::future<std::vector<std::string>> PlayGames();

}  // namespace brisklane
