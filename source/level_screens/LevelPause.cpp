/*
 * Shares one pause between all callers: the first sets the status to Pause, and the destructor of
 * the shared object lets the level continue.
 */
#include "level_screens/LevelPause.h"

#include "board/LevelManager.h"
#include "board/level_flow/LevelReports.h"

namespace brisklane {

struct PausedLevel {
    explicit PausedLevel(LevelManager& level) : level(&level) { level.SetGameStatus(GameState::Pause); }
    ~PausedLevel() {
        // Resume only if the status is still Pause, so that a level which has ended meanwhile
        // isn't restarted.
        if (level && level->gameStatus() == GameState::Pause) level->SetGameStatus(GameState::Playing);
    }
    PausedLevel(const PausedLevel&) = delete;

    WeakRef<LevelManager> level;
};

namespace {

// Weak, because a strong pointer here would keep the level paused forever.
std::weak_ptr<PausedLevel> currentPause;

}  // namespace

LevelPause PauseLevel() {
    const WeakRef<LevelManager> level = LevelManager::Instance();
    if (!level) return nullptr;
    const auto kept = currentPause.lock();
    if (kept && kept->level == level && level->gameStatus() == GameState::Pause) return kept;
    if (level->gameStatus() != GameState::Playing) return nullptr;
    const auto pause = std::make_shared<PausedLevel>(*level);
    currentPause = pause;
    return pause;
}

void LeaveLevel() {
    // Detach the level first, so that windows closing later don't set it back to Playing.
    if (const auto pause = currentPause.lock()) pause->level = nullptr;
    LevelManager::Instance()->reports->LevelSkipEvent();
}

}  // namespace brisklane
