#include "meta_shell/home/EveryLevelWonPopup.h"

#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/home/LeagueArea.h"

namespace brisklane {

DESCRIBE_COMPONENT(EveryLevelWonPopup);

// Exclude the league, because its stages are also won after the last level.
bool EveryLevelWonPopup::IsDue() {
    return MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::MAIN_PROGRESSION &&
           Player().CurrentMatchThreeLevel > LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels;
}

void EveryLevelWonPopup::Open() { PopupManager::Open(PopupNamed("EVERY_LEVEL_WON")); }

void EveryLevelWonPopup::InitData() {
    CallAfterClosing([] {
        if (HomeScreen::Instance()) HomeScreen::Instance()->league->OnEnterLeague();
    });
}

}  // namespace brisklane
