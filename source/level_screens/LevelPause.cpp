#include "level_screens/LevelPause.h"

#include "board/LevelManager.h"
#include "board/level_flow/LevelReports.h"

namespace brisklane {

struct Standstill {
    explicit Standstill(LevelManager& level) : level(&level) { level.SetGameStatus(GameState::Pause); }
    ~Standstill() {
        if (level && level->gameStatus() == GameState::Pause) level->SetGameStatus(GameState::Playing);
    }
    Standstill(const Standstill&) = delete;

    WeakRef<LevelManager> level;
};

namespace {

std::weak_ptr<Standstill> running;

}  // namespace

LevelPause PauseLevel() {
    const WeakRef<LevelManager> level = LevelManager::Instance();
    if (!level) return nullptr;
    const auto kept = running.lock();
    if (kept && kept->level == level && level->gameStatus() == GameState::Pause) return kept;
    if (level->gameStatus() != GameState::Playing) return nullptr;
    const auto pause = std::make_shared<Standstill>(*level);
    running = pause;
    return pause;
}

void LeaveLevel() {
    if (const auto pause = running.lock()) pause->level = nullptr;
    LevelManager::Instance()->reports->LevelSkipEvent();
}

}  // namespace brisklane
