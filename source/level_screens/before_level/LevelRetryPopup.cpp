/*
 * Offers to play the level again after an attempt, with a look that depends on mode and
 * difficulty. Start fills in the level number, boosters and lives, then sets up the ad offer of
 * the base class. Afterwards the lives follow the updates of LivesManager. OnPlay enters the level
 * or opens the refill popup, and closing without playing leads to the main screen.
 */
#include "level_screens/before_level/LevelRetryPopup.h"

#include "board/LevelManager.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"
#include "level_screens/before_level/BoosterRow.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelRetryPopup);

namespace {

eGamePopups PopupFor(LevelDifficulty difficulty) {
    // The league comes before difficulty: a hard level played in a league still opens the league's
    // popup.
    if (MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION)
        return eGamePopups::LEVEL_RETRY_LEAGUE;
    return difficulty == LevelDifficulty::HARD       ? eGamePopups::LEVEL_RETRY_HARD
           : difficulty == LevelDifficulty::VERYHARD ? eGamePopups::LEVEL_RETRY_VERYHARD
                                                     : eGamePopups::LEVEL_RETRY;
}

}  // namespace

// The same kind serves all four popups of PopupFor, so the hard, very hard and league ones also
// take their layout from the entry for LEVEL_RETRY.
LevelRetryPopup::LevelRetryPopup()
    : LevelEntryPopup({eGamePopups::LEVEL_RETRY, "levelretrypopup", "LevelRetryPopup"}) {}

void LevelRetryPopup::Open() { PopupManager::Open(PopupFor(LevelManager::Instance()->LC.levelDifficulty)); }

void LevelRetryPopup::Start() {
    MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = 0;
    const eGameMode mode = MetaIngameDataBridge::Instance().CurrentModeType;
    if (mode == eGameMode::LEAGUE_PROGRESSION) LevelId->SetStringId("strStageNumber");
    LevelId->LoadFormattedString(NextLevelNumber(mode));
    // Use the level that was just played, because its league may have ended in the meantime.
    ShowContents(LevelManager::Instance()->LC.boostsAvailable);
    if (LivesManager* lives = LivesManager::Instance().Get())
        lives->LivesUIUpdate.Add(this, &LevelRetryPopup::ShowLives);
    ShowLives();
    // Comes after ShowContents, which fills the row that this checks and hides any offer.
    OfferFreeBooster();
}

void LevelRetryPopup::ShowLives() {
    const LivesManager* lives = LivesManager::Instance().Get();
    const bool infinite = lives && lives->IsInfiniteActive();
    // Without a LivesManager the text is empty and the normal panel shows.
    livesText->text = lives ? std::to_string(lives->LivesCount()) : "";
    infiniteLivesPanel->SetActive(infinite);
    normalLivesPanel->SetActive(!infinite);
}

void LevelRetryPopup::OnPlay() {
    if (CanPlayLevel()) {
        closeOnBack = false;  // the popup stays open until its scene is unloaded
        return EnterLevel();
    }
    // The retry popup isn't closed here, so the player returns to it after the refill popup.
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    LivesRefillPopup::Open({.forceOpen = true}, true);
}

void LevelRetryPopup::OnLeft() { GotoMetaMainScreen(); }

}  // namespace brisklane
