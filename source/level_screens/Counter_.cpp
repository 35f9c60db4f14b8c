/*
 * Shows a value of the current level in a label. `Start` picks the function for the value by the
 * name of the scene object, and `Update` calls it each time and passes the text on to the label.
 */
#include "level_screens/Counter_.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/panel/GoalIcon.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/NumberText.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(Counter_);

namespace {

std::string Caption(const Counter_& counter) {
    const eGameMode mode = MetaIngameDataBridge::Instance().CurrentModeType;
    if (mode != eGameMode::LEAGUE_PROGRESSION)
        return LanguageManager::Instance().GetFormattedText("strLevelNumber", Level().currentLevel);
    // Keep the stage's number: a win raises it while this level is still on the screen.
    const std::string& shown = counter.txt->text;
    // Only an empty label gets a number, so in this mode the label must be empty when the level
    // starts.
    return shown.empty() ? LanguageManager::Instance().GetFormattedText("strStageNumber", NextLevelNumber(mode))
                         : shown;
}

std::string Description(const Counter_& counter) {
    const std::vector<TargetData>& targets = Level().goals->GetTargets();
    // A negative index turns into a huge number here, so one comparison covers both ends. With two
    // targets, 0 and 1 give a description, while 2 and -1 give an empty text.
    const auto place = static_cast<std::size_t>(counter.targetIndx);
    return place < targets.size() ? GetTargetDescription(targets[place]) : "";
}

// The names must match those of the scene objects exactly. The lambdas capture nothing, so they
// convert to plain function pointers.
constexpr struct {
    std::string_view name;
    std::string (*read)(const Counter_& counter);
} counters[] = {
    {"Score", [](const Counter_&) { return std::to_string(Level().score->points); }},
    {"Level", Caption},
    {"TargetScore", [](const Counter_&) { return std::to_string(Level().LC.star1); }},
    {"TargetBlocks", [](const Counter_&) { return std::to_string(Level().goals->TargetBlocks); }},
    {"TargetDescription1", Description},
    {"BestScore",
     [](const Counter_&) {
         return LanguageManager::Instance().GetFormattedText("strBestScore", Level().score->GetCurrLevelScore());
     }},
    // Used in playtests only.
    {"Lifes", [](const Counter_&) { return std::to_string(Preferences::GetInt("Lifes")); }},
    {"Gems", [](const Counter_&) { return NumberText(Preferences::GetInt("Gems")); }},
};

}  // namespace

void Counter_::Start() {
    txt = Object().Get<Label>();
    // The struct has no name, so its type is taken from an element of the table.
    const auto* counter = std::ranges::find(counters, Object().name, &std::remove_cvref_t<decltype(*counters)>::name);
    // For an unknown name `read` isn't set, and `Update` tests for that.
    if (counter != std::end(counters)) read = counter->read;
}

void Counter_::Update() {
    // The functions use the level's data, so they mustn't run without a level.
    if (!read || !LevelManager::Instance()) return;
    // The label is assigned only if the text differs, so an unchanged value leaves it alone.
    if (std::string text = read(*this); text != txt->text) txt->text = std::move(text);
}

}  // namespace brisklane
