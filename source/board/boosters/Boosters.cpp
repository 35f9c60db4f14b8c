#include "board/boosters/Boosters.h"

#include "board/LevelManager.h"
#include "board/boosters/BoosterEffects.h"
#include "board/neighbours/LevelAnalytics.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/neighbours/LevelTutorial.h"
#include "board/neighbours/PlayerState.h"
#include "board/objects/ItemGeneratorManager.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

void Boosters::InitBoosts() {
    UnCheckBoost();
    NormalView();
    bIsActive = false;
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

    MetaIngameDataBridge.UpdateBoosterUsed(used, 1);
    if (used != BoostType::MeteorShower) LevelCharacter::Get().SetState(CharacterState::BoosterUsedReaction);
    if (infinite.contains(used)) return;
    PlayerState::Get().SpendBooster(used);
    LevelAnalytics::Get().LogBoosterUse(used);
}

bool Boosters::TakesPress(Square& square) {
    // The hand works on the next swap instead.
    if (activatedBoost == BoostType::None || activatedBoost == BoostType::Hand) return false;
    if (CanActOn(square) && LevelTutorial::Get().AllowsTap(square)) level.boosterEffects->Start(activatedBoost, square);
    return true;
}

bool Boosters::CanActOn(const Square& square) const {
    if (!level.itemGenerators->IsProcessingFullyCompleted()) return false;
    if (!square.item) return square.IsHaveDestroybleObstacle();
    // An ingredient can be dug out of its cage only.
    return activatedBoost != BoostType::Shovel || square.item->currentType != ItemsTypes::INGREDIENT ||
           !square.CanGoOut();
}

}  // namespace brisklane
