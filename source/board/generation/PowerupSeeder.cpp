/*
 * Resets the seed counts with each move, prepares the type lists for a refill, and credits new
 * propellers to a power-up quest. The two seed sets belong to the generator in level.colors and
 * are held by reference, so that object must exist before this one is built.
 */
#include "board/generation/PowerupSeeder.h"

#include "board/LevelManager.h"
#include "board/generation/PieceColors.h"
#include "board/goals/Score.h"
#include "board/neighbours/PlayerState.h"
#include "game/neighbours/WeeklyQuest.h"

namespace brisklane {

PowerupSeeder::PowerupSeeder(LevelManager& level)
    : powerups(level.colors->generator.powerups), patterns(level.colors->generator.patterns), level(level) {}

void PowerupSeeder::OnMove() { powerups.generatedInCurrMove = patterns.generatedInCurrMove = 0; }

void PowerupSeeder::BeginRefill() {
    if (powerups.currFallGen) powerups.SetupTypesList();
    if (patterns.currFallGen) patterns.SetupTypesList();
}

void PowerupSeeder::UpdateOnPowerupsGenerated(ItemsTypes type, Vec2 spawnPosition) {
    const auto quest = WeeklyQuest::Get().Current();
    // A quest of power-ups is one of propellers.
    if (type != ItemsTypes::PROPELLER || !quest || quest->PowerType == ItemsTypes::NONE) return;
    // BonusPhase::ComputeRewards has already credited the quest for the leftover moves.
    if (level.gameStatus() == GameState::PreWinAnimations) return;
    const int count = PlayerState::Get().DifficultyMultiplier();
    PlayerState::Get().UpdateOnPowerupGenerated(type, count);
    level.score->PopupQuestCount(count, spawnPosition);
}

}  // namespace brisklane
