/*
 * Runs `pose` in an endless routine with the game time since its start, and relies on the
 * destructor of `Show` to end it.
 */
#include "board/effects/Show.h"

#include "board/LevelView.h"
#include "engine/core/Clock.h"

namespace brisklane {

namespace {

Routine Move(std::function<void(float)> pose) {
    for (const double begun = Clock::GameTime();; co_await NextFrame())
        pose(static_cast<float>(Clock::GameTime() - begun));
}

}  // namespace

Show::Show(LevelView& level, std::function<void(float)> pose) {
    if (level.IsRendered()) routine = level.ShowOnBoard(Move(std::move(pose)));
}

}  // namespace brisklane
