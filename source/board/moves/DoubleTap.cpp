/*
 * Remembers the last press, and lets one release claim it as a tap.
 */
#include "board/moves/DoubleTap.h"

#include "engine/core/Clock.h"

namespace brisklane {

namespace {
constexpr double longestTap = 0.5;
}

void DoubleTap::OnMouseDown(Item* item) {
    pressed = item;
    pressTime = Clock::RealTime();
}

bool DoubleTap::OnMouseUp(const Item* item) {
    // Clears the press even if the tap fails, so a second release finds none.
    const WeakRef<Item> began = std::exchange(pressed, nullptr);
    return began && began == item && Clock::RealTime() - pressTime <= longestTap;
}

}  // namespace brisklane
