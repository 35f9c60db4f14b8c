/*
 * Finds out from the saved list of won levels whether the last one is among them, and opens the
 * popup by its name. Closing the popup leads on to the league.
 */
#include "meta_shell/home/EveryLevelWonPopup.h"

#include "board/level_flow/SaveWonLevel.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/home/LeagueArea.h"

namespace brisklane {

DESCRIBE_COMPONENT(EveryLevelWonPopup);

// True once: `OnHomeArrival` then gives the rewards for won levels, which clears the list.
bool EveryLevelWonPopup::IsDue() {
    // The list holds level numbers as text, so with 500 levels this looks for "500".
    return LevelsToReward.Contains(std::to_string(LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels));
}

void EveryLevelWonPopup::Open() { PopupManager::Open(PopupNamed("EVERY_LEVEL_WON")); }

void EveryLevelWonPopup::InitData() {
    CallAfterClosing([] {
        // The home screen can be gone by the time the popup closes.
        if (HomeScreen::Instance()) HomeScreen::Instance()->league->OnEnterLeague();
    });
}

}  // namespace brisklane
