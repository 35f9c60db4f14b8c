#include "engine/draw/DisplayLoss.h"

#include <X11/Xlib.h>
#include <cstdlib>
#include <utility>

#include "engine/core/Log.h"

namespace engine {
namespace {

std::function<void()>& Leaving() {
    static auto& leaving = *new std::function<void()>;
    return leaving;
}
bool isLost = false;

int Leave(::Display*) {
    // A second time: what is done on leaving has asked the desktop after all.
    if (!std::exchange(isLost, true)) {
        LogError("The display has ended, and the game with it.");
        Guarded("leaving", Leaving());
    }
    std::_Exit(EXIT_FAILURE);
}

}  // namespace

void LeaveWithDisplay(std::function<void()> leave) {
    Leaving() = std::move(leave);
    XSetIOErrorHandler(Leave);
}

bool IsDisplayLost() { return isLost; }

}  // namespace engine
