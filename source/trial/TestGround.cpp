/*
 * Gives a test its own data folder, freshly loaded preferences and a driven clock that starts at
 * the present. The destructor clears the world before it finishes late writes.
 */
#include "trial/TestGround.h"

#include "engine/data/DataFolder.h"
#include "engine/data/LateSync.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"

namespace brisklane {

using namespace engine;

TestGround::TestGround() : begun(Clock::UtcNow()) {
    DataFolder::SetRoot(data.path);
    Preferences::Reload();
    Clock::Drive(begun);
}

TestGround::~TestGround() {
    World::Clear();
    LateSync::Finish();  // it still writes into the folder
    Preferences::Reload();
    Clock::MoveWallClock(begun - Clock::UtcNow());
}

}  // namespace brisklane
