#include "level_screens/LevelRetryPopup.h"

#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelRetryPopup);

void LevelRetryPopup::Start() {
    MetaIngameDataBridge.PowerRushTierBeforeLevel = 0;
    LevelId->LoadFormattedString(NextLevelNumber());
}

void LevelRetryPopup::OnPlay() {
    if (CanPlayLevel()) {
        if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(false, true);
        return;
    }
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PopupManager::Open(eGamePopups::LIVES_REFILL, {true}, false, true);
}

void LevelRetryPopup::ClosePopup(bool /*playSound*/) {
    MetaIngameDataBridge.ClearPregameBoosterList();
    MetaIngameDataBridge.ClearPregameInfiniteBoosterList();
    BasePopup::ClosePopup(true);
    GotoMetaMainScreen();
}

}  // namespace brisklane
