/*
 * Creates the tool buttons whenever a level has loaded, and fades them out together with the
 * board's tray when the level is about to end. InitBoosts sorts a copy of the configured boosters
 * and gives each new button its tool through UpdateActive.
 */
#include "level_screens/boosters/BoosterPanel.h"

#include "board/LevelManager.h"
#include "board/interfaces/PlayerState.h"
#include "board/panel/BoardFrame.h"
#include "board/panel/LevelPanel.h"
#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "level_screens/boosters/BoostIcon.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoosterPanel);

namespace {
constexpr float fadeTime = 0.25f;  // seconds
}

void BoosterPanel::Wake() {
    LevelManager::OnLevelLoaded.Add(this, [this] { InitBoosts(); });
}

void BoosterPanel::Update() {
    const LevelManager* level = LevelManager::Instance().Get();
    const GameState state = level ? level->gameStatus() : GameState::Playing;
    const bool away = state == GameState::PreWinAnimations || state == GameState::Win || state == GameState::PreFailed;
    // Touches are blocked at once, while the fade still runs.
    group->blocksTouches = !away;
    // Depends on the frame time: a frame of 0.05 seconds moves alpha by 0.2, so a full fade takes
    // five of them.
    const float step = Clock::FrameTime() / fadeTime;
    group->alpha = std::clamp(group->alpha + (away ? -step : step), 0.0f, 1.0f);
    if (level && level->panel) level->panel->Object().Need<BoardFrame>().tray->alpha = group->alpha;
}

void BoosterPanel::InitBoosts() {
    // Runs for every loaded level, so the buttons of the previous one have to go first.
    for (const WeakRef<BoostIcon>& icon : std::exchange(InGameBoosts, {}))
        if (icon) icon->Object().Destroy();
    const auto& config = LoadedGameConfigurations::Instance().boosterConfig;
    if (!config || !PlayerState::Exists()) return;

    std::vector<BoosterData> tools = config->BoosterList;
    std::erase_if(tools, [](const BoosterData& booster) { return !IsInGameBoostType(booster.BoostType); });
    // Stable, so tools with the same unlock level keep their configured order.
    std::ranges::stable_sort(tools, {}, &BoosterData::UnlockLevel);
    const int playerLevel = PlayerState::Get().HighestLevel();
    const bool mainProgression = MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::MAIN_PROGRESSION;
    for (const BoosterData& tool : tools) {
        // Leave out tools that the player unlocked only after this level.
        const bool replayed =
            playerLevel >= tool.UnlockLevel && LevelManager::Instance()->currentLevel < tool.UnlockLevel;
        // A player at level 30 who replays level 5 doesn't see a tool from level 12. A player at
        // level 5 does see it, as locked. Other modes show both.
        if (replayed && mainProgression) continue;
        const WeakRef<SceneObject> button = CreateFromTemplate("level_screens/boost_icon", &Object());
        if (!button) return;
        InGameBoosts.emplace_back(button->Get<BoostIcon>());
        InGameBoosts.back()->UpdateActive(tool, playerLevel);
    }
}

}  // namespace brisklane
