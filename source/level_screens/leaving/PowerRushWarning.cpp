/*
 * Pauses the level while the warning is open, and leaves the level on request.
 */
#include "level_screens/leaving/PowerRushWarning.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "level_screens/LevelPause.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushWarning);

void PowerRushWarning::Open() { PopupManager::Open(eGamePopups::POWERRUSH_WARNING); }

void PowerRushWarning::InitData() {
    // The callback does nothing itself. It keeps the pause alive by owning it.
    OnClosing([pause = PauseLevel()] {});
}

void PowerRushWarning::Quit() {
    LeaveLevel();
    ClosePopup(true);
}

}  // namespace brisklane
