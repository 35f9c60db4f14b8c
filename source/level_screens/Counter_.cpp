#include "level_screens/Counter_.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(Counter_);

namespace {

LevelManager& Level() { return *LevelManager::Instance(); }

std::string Caption() {
    const bool league = MetaIngameDataBridge.CurrentModeType == eGameMode::LEAGUE_PROGRESSION;
    return LanguageManager::Instance().GetFormattedText(league ? "strStageNumber" : "strLevelNumber",
                                                        Level().currentLevel);
}

constexpr struct {
    std::string_view name;
    std::string (*read)();
} counters[] = {
    {"Score", [] { return std::to_string(Level().score->points); }},
    {"countBonus", [] { return std::to_string(Level().bonus->bonusCount); }},
    {"Level", Caption},
    {"TargetBlocks", [] { return std::to_string(Level().goals->TargetBlocks); }},
    {"TargetScore", [] { return std::to_string(Level().LC.star1); }},
    {"BestScore",
     [] { return LanguageManager::Instance().GetFormattedText("strBestScore", Level().score->GetCurrLevelScore()); }},
    // Of a trial.
    {"Lifes", [] { return std::to_string(Preferences::GetInt("Lifes")); }},
    {"Gems", [] { return std::to_string(Preferences::GetInt("Gems")); }},
};

}  // namespace

void Counter_::Start() {
    txt = Object().Get<Label>();
    const auto* counter = std::ranges::find(counters, Object().name, &std::remove_cvref_t<decltype(*counters)>::name);
    if (counter != std::end(counters)) read = counter->read;
}

void Counter_::Update() {
    if (!read || !LevelManager::Instance()) return;
    if (std::string text = read(); text != txt->text) txt->text = std::move(text);
}

}  // namespace brisklane
