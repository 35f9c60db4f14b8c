#include "board/LevelManager.h"
#include "board/features/SpecialItems.h"
#include "board/new_pieces/NewPieces.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Random.h"

namespace brisklane {

Routine Item::AppearInNextStep() {
    co_await NextFrame();
    Appear();
}

void Item::Appear() {
    if (bGenColorOnStart) Level().newPieces->GenColor(*this);
    if (nextType != ItemsTypes::NONE) {
        currentType = std::exchange(nextType, ItemsTypes::NONE);
    } else if (currentType == ItemsTypes::NONE) {
        MaybeAddPlusN();
    }
    appeared = true;
    Show();
}

// Adds extra moves or seconds to pieces that have them in the level's text, and to one new piece in `oneInN`.
void Item::MaybeAddPlusN() {
    LevelManager& level = Level();
    int index = -1;
    if (genFrom == GenFrom::LevelItems) {
        index = square ? level.GetLevelItemPlusNIndx(square->cell) : -1;
    } else if (level.gameStatus() != GameState::PreWinAnimations && !level.AllPlusNItemsGenerated() &&
               level.LC.oneInN > 0 && Random::Rules().Range(0, level.LC.oneInN) == 0) {
        index = level.GetIndxForPlusNItem();
    }
    if (index < 0) return;
    level.specials->AddPlusN(*this, index);
    ++level.nPlusNItemsGenerated;
}

}  // namespace brisklane
