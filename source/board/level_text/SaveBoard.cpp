/*
 * Writes a running level as a level text that starts from the current position. `SaveBoard` copies
 * the configuration, replaces the limit, goals, cells, partitions and hidden objects with their
 * present state, and lets `ToText` write the copy. The running level isn't changed.
 */
#include "board/level_text/SaveBoard.h"

#include <fmt/core.h>
#include <map>

#include "board/LevelManager.h"
#include "board/features/HiddenObjects.h"
#include "board/features/Partitions.h"
#include "board/features/SpecialItemPrefab.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

SquareBlocks Save(const Square& square) {
    const CellKind& kind = KindOf(square.Type());
    if (kind.object != CellKind::Object::None)
        throw engine::Exception("can't save a board with objects that cover several cells");
    if (kind.placement == CellKind::Placement::AsGround) return {.block = KindInTexts(square.Type(), square.Blocks())};
    // `nLayer` counts from 0, so 3 blocks become layer 2. With 0 blocks, the result is still 0 and
    // not -1.
    return {.obstacle = square.Type(), .nLayer = std::max(square.Blocks() - 1, 0)};
}

ItemEditor Save(const Item* item) {
    if (!item) return {.type = ItemsTypes::EMPTY};
    // Ingredients are numbered relative to the first one, which gets 0.
    if (item->currentType == ItemsTypes::INGREDIENT)
        return {.color = item->COLOR - GetIngredientColor(TargetType::INGREDIENT1), .type = item->currentType};
    // For a special piece, the colour field contains the index of its prefab.
    if (const SpecialItemPrefab* special = item->siInst.get())
        return {.color = special->prefabIndx,
                .type = item->currentType,
                .nLayer = special->TopLayer(),
                .startAtClr = std::max(special->layers.back().matchColor, 0)};
    return {.color = std::max(item->COLOR, 0), .type = item->currentType};
}

// Returns an index into `plusNVals`, or -1.
int SaveExtraMoves(const Item* item) {
    // Without a piece this searches for 0, which isn't in `plusNVals`, so the result is -1. A
    // value of 3 gives 1.
    const auto value = std::ranges::find(plusNVals, item ? item->plusNVal : 0);
    return value == plusNVals.end() ? -1 : static_cast<int>(value - plusNVals.begin());
}

}  // namespace

std::string SaveBoard(const LevelManager& level) {
    LevelConfig saved = level.LC;
    saved.limit = level.Limit;
    // `ToText` writes `count`, not `left`: if 12 of 20 are collected, the saved goal is 8.
    for (TargetData& goal : saved.targets) goal.count = goal.left;
    std::erase_if(saved.targets, [](const TargetData& goal) { return goal.count <= 0; });
    // Keep the original goals if all are reached, because a level without goals can't be played.
    if (saved.targets.empty()) saved.targets = level.LC.targets;
    for (const Square* square : level.GetSquaresArray()) {
        saved.levelSquares[square->cell] = Save(*square);
        saved.levelItems[square->cell] = Save(square->item.Get());
        saved.plusNIndices[square->cell] = SaveExtraMoves(square->item.Get());
    }
    std::map<int, std::string> walls;  // by the hits that they have left
    // Partitions with the same number of hits left share one set, such as `2 | [...] [...]`.
    for (const PartitionText& wall : level.partitions->Remaining())
        walls[wall.breakSteps] += fmt::format("[{}] ", wall.coords);
    saved.strPartitionSets.clear();
    for (const auto& [hits, places] : walls) saved.strPartitionSets.push_back(fmt::format("{} | {}", hits, places));
    saved.strHiddenObjects.clear();
    for (const HiddenObjectText& object : level.hiddenObjects->Remaining())
        saved.strHiddenObjects += fmt::format("[{},{},{}] ", object.at.col, object.at.row, object.prefabIndx);
    return saved.ToText();
}

}  // namespace brisklane
