#pragma once

#include <functional>

namespace engine {

// A desktop may end while the game's window still stands there. Then `leave` is called, wherever the game is in its
// frame, and the process ends with it: the library of the desktop would end it without a word.
void LeaveWithDisplay(std::function<void()> leave);

// From then on nobody may ask the desktop for anything.
bool IsDisplayLost();

}  // namespace engine
