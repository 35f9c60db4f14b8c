#include "board/moves/DoubleTap.h"

#include "engine/core/Clock.h"

namespace brisklane {

namespace {
constexpr double longestTap = 0.5;
}

void DoubleTap::OnMouseDown(Item* item) {
    if (started) {
        if (!item || lastItem != item) Reset();
        return;
    }
    started = true;
    lastItem = item;
    timeStarted = Clock::RealTime();
}

bool DoubleTap::OnMouseUp(Item* item) {
    if (item && lastItem == item) return true;
    Reset();
    return false;
}

void DoubleTap::Update() {
    if (started && Clock::RealTime() - timeStarted > longestTap) Reset();
}

}  // namespace brisklane
