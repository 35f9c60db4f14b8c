/*
 * Shortens a hedge by one cell per hit, from its far end towards the shears on its first cell.
 * Draw adds one child image per square, in the same order, and TakeHit relies on this to find the
 * image to shrink.
 */
#include "board/objects/ShrinkingObstacle.h"

#include "board/pieces/AddSprite.h"
#include "board/pieces/DrawOrder.h"
#include "engine/motion/Tween.h"

namespace brisklane {

namespace {

// Cells per second.
constexpr float shrinkSpeed = 5;
constexpr float snapTurn = 25;
constexpr float snapTime = 0.25f;

// Returns the rotation with which the shears point along the hedge.
float TurnOf(Coord direction) {
    return direction.row == 0 ? (direction.col > 0 ? 0 : 180) : direction.row > 0 ? -90 : 90;
}

}  // namespace

bool ShrinkingObstacle::TakeHit(bool /*byPowerup*/, const std::vector<int>& /*matchColors*/) {
    Square& last = *squares.back();
    // The first square stays in the list even after the last hit, so `squares` is never emptied
    // here.
    if (squares.size() > 1) {
        Free(last);
        squares.pop_back();
    }
    const bool isOver = LayersLeft() == 0;
    Release(isOver, "board/shears", isOver ? 0 : 1, last.Position());
    if (image && image->ChildCount() > squares.size()) {
        // After the removal, the size is the index of the lost cell: four squares become three,
        // and child 3 shrinks.
        SceneObject& cut = image->Child(squares.size());
        Tween::Scale(cut, {0, 0}, 1 / shrinkSpeed, {.ease = Ease::InQuad});
        // Turned too far at first, so that the tween can snap the shears back.
        image->Child(0).SetRotation(TurnOf(prefab.direction) + snapTurn);
        Tween::Turn(image->Child(0), -snapTurn, snapTime, {.ease = Ease::OutBack});
    }
    return true;
}

void ShrinkingObstacle::Draw(SceneObject& image) {
    for (const Square* square : squares) {
        const bool first = square == squares.front();
        SceneObject& part = AddSprite(image, first ? "board/shears" : prefab.layers.front(),
                                      orderObstacle + (first ? 1 : 0), square->Object().Position() - image.Position());
        if (first) part.SetRotation(TurnOf(prefab.direction));
    }
}

}  // namespace brisklane
