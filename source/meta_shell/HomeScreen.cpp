#include "meta_shell/HomeScreen.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(HomeScreen);

namespace {

// From here on a button has room for the number alone.
constexpr int firstBareLevel = 100;

}  // namespace

void HomeScreen::Initialize() {}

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
        ExplainMissingLevel();
    else
        LevelGoalsPopup::Open(levelDifficulty);
}

}  // namespace brisklane
