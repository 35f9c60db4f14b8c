#pragma once

#include <functional>
#include <thread>

namespace engine {

// Sets a function to call if the desktop ends while the window is open. It is called wherever the game is in its frame,
// and the process exits after that. Without this, the desktop's library would exit the process at once, and unsaved
// changes would be lost.
void OnDisplayLost(std::function<void()> handler);

// While this lives, the process exits if the desktop ends or `isCancelled` returns true. Use it while a window is being
// opened: if a Wayland desktop ends at that time, its library waits forever, and the process doesn't react to signals.
// No progress can be lost yet.
class WindowOpeningGuard {
public:
    explicit WindowOpeningGuard(std::function<bool()> isCancelled);

private:
    std::jthread watch;
};

// If this returns true, nothing may use the desktop any more.
bool IsDisplayLost();

}  // namespace engine
