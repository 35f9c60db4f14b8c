/*
 * Ends a step on the home screens at most once, hands control back to the manager, and aims the
 * hand.
 */
#include "level_screens/tutorials/FtueStep.h"

#include "level_screens/tutorials/FtueManager.h"
#include "level_screens/tutorials/TutorialOverlay.h"

namespace brisklane {

void FtueStep::OnStepOver() {
    // A second tap during `waitTime` would otherwise skip the following step.
    if (std::exchange(isOver, true)) return;
    spotlight.SwitchOff();
    Overlay().Clear();
    Overlay().SetDarkLayerActiveOpacity(0);
    if (waitTime <= 0) return FtueManager::Instance()->GotoNextStep();
    CallLater(waitTime, [] { FtueManager::Instance()->GotoNextStep(); });
}

void FtueStep::PointAt(SceneObject& target, bool flipPointer) {
    // Remembers the last centre, so that the hand stays there if the target is destroyed.
    const auto centre = [target = WeakRef(&target), last = Vec2()]() mutable {
        return target ? last = target->WorldRect().Center() : last;
    };
    Overlay().PointAt(centre, {.animation = "tap", .flipped = flipPointer});
}

TutorialOverlay& FtueStep::Overlay() { return *FtueManager::Instance()->overlay; }

}  // namespace brisklane
