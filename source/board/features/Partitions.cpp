/*
 * Tracks the walls that hits can reach, from loading to their removal. LoadPartitionSets copies
 * them from the level, and CreateImages then attaches an image to the second cell of each one.
 * BreakPartition counts hits down in the copied text, so the level's own list stays as it was
 * loaded. When the last hit is used up, OnPartitionDestroyed clears the flags in the cell data,
 * which is where the rules look for walls.
 */
#include "board/features/Partitions.h"

#include "board/LevelManager.h"
#include "board/effects/BoardCues.h"
#include "board/pieces/DrawOrder.h"
#include "engine/motion/Tween.h"

namespace brisklane {

constexpr float hitSwell = 1.2f;
constexpr float hitTime = 0.25f;

namespace {

// True if the wall's second cell in the level's text is the right or lower one. All other walls only stop swaps.
bool CanBeHit(const PartitionText& wall) {
    const Coord from = wall.first, to = wall.second;
    return (from.col == to.col && from.row + 1 == to.row) || (from.row == to.row && from.col + 1 == to.col);
}

}  // namespace

Sprite PartitionManager::Partition::Look() const {
    const char direction = IsTop() ? 'h' : 'v';
    return IsBreakable() ? fmt::format("board/wall_break_{}_{}", direction, text.breakSteps)
                         : fmt::format("board/wall_{}", direction);
}

void PartitionManager::LoadPartitionSets() {
    partitions.clear();
    // The second cell carries both the image and the wall flags, so a wall without that cell is
    // left out.
    for (const PartitionText& text : level.LC.partitions)
        if (CanBeHit(text) && level.GetSquare(text.second.col, text.second.row)) partitions.push_back({text, {}});
}

std::vector<PartitionText> PartitionManager::Remaining() const {
    std::vector<PartitionText> walls;
    // Walls that only stop swaps were never copied to `partitions`, so they come unchanged from
    // the level.
    for (const PartitionText& text : level.LC.partitions)
        if (!CanBeHit(text)) walls.push_back(text);
    for (const Partition& wall : partitions) walls.push_back(wall.text);
    return walls;
}

void PartitionManager::CreateImages() {
    for (Partition& wall : partitions) {
        const Square& square = *level.GetSquare(wall.text.second.col, wall.text.second.row);
        auto& renderer = SceneObject::Create("Partition", &square.Object()).Add<SpriteRenderer>();
        renderer.sprite = wall.Look();
        renderer.order = orderWall;
        wall.image = &renderer;
    }
}

void PartitionManager::BreakPartition(Square* first, Square* second) {
    if (!first || !second) return;
    // Stored walls have their upper or left cell first. Sorting by cell number lets callers pass
    // the two cells in either order.
    if (first->cell > second->cell) std::swap(first, second);
    const Coord from{first->col, first->row}, to{second->col, second->row};
    const auto wall = std::ranges::find_if(
        partitions, [&](const Partition& one) { return one.text.first == from && one.text.second == to; });
    // A wall that was loaded with 0 steps ends here, so it can't be broken.
    if (wall == partitions.end() || !wall->IsBreakable()) return;

    // With 2 steps, the first hit leaves 1 and changes the sprite to the one for 1 step. The
    // second hit leaves 0 and removes the wall.
    --wall->text.breakSteps;
    level.cues->Play(BoardCue::WallIsHit, (first->Position() + second->Position()) / 2, wall->IsTop() ? 0 : 90);
    if (wall->text.breakSteps > 0) {
        if (!wall->image) return;
        wall->image->sprite = wall->Look();
        wall->image->Object().SetScale(hitSwell);
        Tween::Scale(wall->image->Object(), {1, 1}, hitTime, {.ease = Ease::OutBack});
        return;
    }
    if (wall->image) wall->image->Object().Destroy();
    // The wall is moved out first because erasing invalidates the iterator, and its cells are
    // still needed afterwards.
    const Partition gone = std::move(*wall);
    partitions.erase(wall);
    OnPartitionDestroyed(gone);
}

void PartitionManager::OnPartitionDestroyed(const Partition& gone) {
    CellData& cell = level.GetSquare(gone.text.second.col, gone.text.second.row)->Data();
    (gone.IsTop() ? cell.wallTop : cell.wallLeft) = false;
    // The text may contain this wall twice, with its cells in both orders. It then still stops swaps.
    const bool stays = std::ranges::any_of(level.LC.partitions, [&gone](const PartitionText& text) {
        return text.first == gone.text.second && text.second == gone.text.first;
    });
    (gone.IsTop() ? cell.swapWallTop : cell.swapWallLeft) = stays;
}

}  // namespace brisklane
