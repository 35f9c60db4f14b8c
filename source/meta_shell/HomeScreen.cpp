#include "meta_shell/HomeScreen.h"

#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/ReturnHome.h"

namespace brisklane {

DESCRIBE_COMPONENT(HomeScreen);

namespace {

// From here on a button has room for the number alone.
constexpr int firstBareLevel = 100;
// Until the first look has been taken and the popups begin.
constexpr double arrivalDelay = 1;

}  // namespace

void HomeScreen::Start() {
    UpdatePlayButton();
    std::vector<HomeIcon*> icons;
    Object().CollectInChildren(icons, true);
    for (HomeIcon* icon : icons) icon->Prepare();
    MetaIngameDataBridge.PowerRushTierBeforeLevel = 0;
    if (MetaIngameDataBridge.LevelCompleted && LoadingScreen::Instance())
        LoadingScreen::Instance()->SetTransOutCompleteCb(ReturnHome);
    else
        CallLater(arrivalDelay, ReturnHome);
}

void HomeScreen::Enabled() {
    OnScreenSelected();
    Utility::AddScreensInQueue("HomeScreen");
}

void HomeScreen::UpdatePlayButton() {
    const std::optional<LevelConfig> next = ReadNextLevel();
    levelDifficulty = next ? next->levelDifficulty : LevelDifficulty::NONE;
    const std::size_t shown = levelDifficulty == LevelDifficulty::HARD       ? 1
                              : levelDifficulty == LevelDifficulty::VERYHARD ? 2
                                                                             : 0;
    for (std::size_t button = 0; button < playBtns.size(); ++button) playBtns[button]->SetActive(button == shown);
    const int level = NextLevelNumber();
    playBtns[shown]->Child(0).GetInChildren<Label>()->text =
        level >= firstBareLevel ? std::to_string(level) : LanguageManager::Instance().GetFormattedText("strLvl", level);
}

void HomeScreen::Play() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    if (!CanPlayLevel())
        LivesRefillPopup::Open();
    else if (levelDifficulty == LevelDifficulty::NONE)
        OneActionButtonPopup::Open({"strComingSoon", "strMoreLevelsComing", "strClose"});
    else
        LevelGoalsPopup::Open(levelDifficulty);
}

bool HomeScreen::IsHomeScreenModeActive() const { return content->interactable; }
void HomeScreen::SetHomeScreenModeActive(bool active) { content->interactable = active; }

void HomeScreen::FadeoutCanvas(float seconds) { Fade(0, seconds); }
void HomeScreen::FadeinCanvas(float seconds) { Fade(1, seconds); }

void HomeScreen::Fade(float alpha, float seconds) {
    Tween::StopAll(*content);
    Tween::Value(*content, content->alpha, alpha, seconds, [this](float now) { content->alpha = now; });
}

}  // namespace brisklane
