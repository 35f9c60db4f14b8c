/*
 * Keeps track of the tool that the player has selected, and decides whether a press on the board
 * may use it. An accepted press goes from `HandlePress` through `CanActOn` to
 * `BoosterEffects::Start`. The tool is charged when `SetActivatedBoost` receives None while one is
 * selected, so calling `UnCheckBoost` before that would lose the charge.
 */
#include "board/boosters/Boosters.h"

#include "board/LevelManager.h"
#include "board/boosters/BoosterEffects.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/interfaces/PlayerState.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

void Boosters::InitBoosts() {
    UnCheckBoost();
    NormalView();
    nBoostUsed.clear();
}

void Boosters::UnCheckBoost() {
    activatedBoost = BoostType::None;
    UnLockBoosts();
}

void Boosters::SetActivatedBoost(BoostType kind) {
    const BoostType used = activatedBoost;
    UnCheckBoost();
    if (kind != BoostType::None) {
        activatedBoost = kind;
        return LockBoosts();
    }
    if (used == BoostType::None || level.gameStatus() != GameState::Playing) return;

    MetaIngameDataBridge::Instance().UpdateBoosterUsed(used, 1);
    if (BoosterEffects::ToolOf(used).triggersReaction)
        LevelCharacter::Get().SetState(CharacterState::BoosterUsedReaction);
    // Free tools have been counted and reacted to by now, but they don't reduce the player's stock
    // and aren't logged.
    if (infinite.contains(used)) return;
    PlayerState::Get().SpendBooster(used);
    LevelAnalytics::Get().LogBoosterUse(used);
}

bool Boosters::HandlePress(Square& square) {
    if (activatedBoost == BoostType::None || !BoosterEffects::ToolOf(activatedBoost).work) return false;
    if (CanActOn(square) && LevelTutorial::Get().AllowsTap(square)) level.boosterEffects->Start(activatedBoost, square);
    // Also true for a press that was refused, so that it doesn't start a drag. The tool stays
    // selected.
    return true;
}

bool Boosters::CanActOn(const Square& square) const {
    const Tool& tool = BoosterEffects::ToolOf(activatedBoost);
    // Don't use up a tool that would change nothing.
    if (!level.boosterEffects->HasWork(tool, square)) return false;
    if (!square.item) return !tool.needsColor && square.IsHaveDestroybleObstacle();
    if (tool.needsColor && square.item->currentType == ItemsTypes::RAINBOW) return false;
    return !tool.sparesIngredients || square.item->currentType != ItemsTypes::INGREDIENT || !square.CanGoOut();
}

}  // namespace brisklane
