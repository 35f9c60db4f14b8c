#pragma once

#include <functional>
#include <thread>

namespace engine {

// A desktop may end while the game's window still stands there. Then `leave` is called, wherever the game is in its
// frame, and the process ends with it: the library of the desktop would end it without a word.
void LeaveWithDisplay(std::function<void()> leave);

// While a window is being opened, the library of a Wayland desktop that has ended waits for it forever, and the process
// hears no signal. As long as this lives, the process ends with the desktop, or when it is `unwanted`: nothing is there
// yet that could be lost.
class WindowOpening {
public:
    explicit WindowOpening(std::function<bool()> unwanted);

private:
    std::jthread watch;
};

// From then on nobody may ask the desktop for anything.
bool IsDisplayLost();

}  // namespace engine
