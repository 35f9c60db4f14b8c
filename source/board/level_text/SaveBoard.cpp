#include "board/level_text/SaveBoard.h"

#include "board/LevelManager.h"
#include "board/features/SpecialItemPrefab.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

SquareBlocks Save(const Square& square) {
    const CellKind& kind = KindOf(square.Type());
    if (kind.object != CellKind::Object::None)
        throw engine::Exception("can't save a board with objects that cover several cells");
    if (kind.placement == CellKind::Placement::AsGround) return {.block = KindInTexts(square.Type(), square.Blocks())};
    return {.obstacle = square.Type(), .nLayer = std::max(square.Blocks() - 1, 0)};
}

ItemEditor Save(const Item* item) {
    if (!item) return {.type = ItemsTypes::EMPTY};
    if (item->currentType == ItemsTypes::INGREDIENT)
        return {.color = item->COLOR - GetIngredientColor(TargetType::INGREDIENT1), .type = item->currentType};
    if (const SpecialItemPrefab* special = item->siInst.get())
        return {.color = special->prefabIndx,
                .type = item->currentType,
                .nLayer = special->TopLayer(),
                .startAtClr = std::max(special->layers.back().matchColor, 0)};
    return {.color = std::max(item->COLOR, 0), .type = item->currentType};
}

}  // namespace

std::string SaveBoard(const LevelManager& level) {
    LevelConfig saved = level.LC;
    saved.limit = level.Limit;
    for (TargetData& goal : saved.targets) goal.count = goal.left;
    std::erase_if(saved.targets, [](const TargetData& goal) { return goal.count <= 0; });
    // Keep the original goals if all are reached, because a level without goals can't be played.
    if (saved.targets.empty()) saved.targets = level.LC.targets;
    for (const Square* square : level.GetSquaresArray()) {
        saved.levelSquares[square->cell] = Save(*square);
        saved.levelItems[square->cell] = Save(square->item.Get());
    }
    return saved.ToText();
}

}  // namespace brisklane
