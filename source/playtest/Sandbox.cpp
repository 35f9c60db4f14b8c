/*
 * Switches the data folder and the clock, and later winds things down in a fixed order: first the
 * world, then background writing, then the preferences and the clock.
 */
#include "playtest/Sandbox.h"

#include "engine/data/BackgroundSync.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"

namespace brisklane {

using namespace engine;

Sandbox::Sandbox() : startTime(Clock::UtcNow()) {
    DataFolder::SetRoot(data.path);
    Preferences::Reload();
    Clock::UseManualTime(startTime);
}

Sandbox::~Sandbox() {
    World::Clear();
    BackgroundSync::Finish();  // it may still be writing into the folder
    Preferences::Reload();
    // If manual time has run 60 seconds ahead, this moves the clock by -60.
    Clock::MoveWallClock(startTime - Clock::UtcNow());
}

}  // namespace brisklane
