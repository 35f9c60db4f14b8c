/*
 * Offers another try after a lost level, in a popup that depends on the mode and the difficulty.
 * Playing again needs a life, or leads to the refill popup; closing always leads home.
 */
#include "level_screens/LevelRetryPopup.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelRetryPopup);

namespace {

eGamePopups PopupFor(LevelDifficulty difficulty) {
    // The league comes first, so its levels get the same popup whatever their difficulty.
    if (MetaIngameDataBridge.CurrentModeType == eGameMode::LEAGUE_PROGRESSION) return eGamePopups::LEVEL_RETRY_LEAGUE;
    return difficulty == LevelDifficulty::HARD       ? eGamePopups::LEVEL_RETRY_HARD
           : difficulty == LevelDifficulty::VERYHARD ? eGamePopups::LEVEL_RETRY_VERYHARD
                                                     : eGamePopups::LEVEL_RETRY;
}

}  // namespace

void LevelRetryPopup::Open() { PopupManager::Open(PopupFor(LevelManager::Instance()->LC.levelDifficulty)); }

void LevelRetryPopup::Start() {
    // The tier staked on the lost try is gone. If the next try can't be loaded, LevelInterface
    // gives back this 0.
    MetaIngameDataBridge.PowerRushTierBeforeLevel = 0;
    LevelId->LoadFormattedString(NextLevelNumber());
}

void LevelRetryPopup::OnPlay() {
    if (CanPlayLevel()) {
        if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(false, true);
        return;
    }
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    LivesRefillPopup::Open({.forceOpen = true});
}

void LevelRetryPopup::ClosePopup(bool /*playSound*/) {
    // The chosen boosters are kept in the bridge and would outlast this popup, so clear them
    // before going home.
    MetaIngameDataBridge.ClearPregameBoosterList();
    MetaIngameDataBridge.ClearPregameInfiniteBoosterList();
    BasePopup::ClosePopup(true);
    GotoMetaMainScreen();
}

}  // namespace brisklane
