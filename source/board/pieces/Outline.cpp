/*
 * Draws borders out of small sprites that become children of the cells they lie in.
 * GenerateOutline follows the edge of the whole board and its holes, and decides by a cell's place
 * in the grid and by which neighbours are holes. DrawOutline surrounds any set of cells, given as
 * a function, and returns the sprites so that the caller can remove them later. Both look at one
 * cell at a time and choose between straight lines and corners from its neighbours.
 */
#include "board/pieces/Outline.h"

#include "board/LevelView.h"
#include "board/pieces/AddSprite.h"
#include "board/pieces/DrawOrder.h"
#include "engine/draw/SpriteRenderer.h"

namespace brisklane {

namespace {

// Distances of lines from the middle of their cell, in world units: in the outermost cells, next to a cell, and at a
// corner.
constexpr float inEdge = 0.425f;
constexpr float besideCell = 0.395f;
constexpr float atCorner = 0.015f;

// A corner of a cell, given by the cell beyond it, and the rotation of the line around it. The line around an inner
// corner is rotated by another 180 degrees.
struct Corner {
    int col;
    int row;
    float degrees;
};
constexpr Corner corners[] = {{-1, -1, 180}, {1, -1, 90}, {-1, 1, 270}, {1, 1, 0}};

// The sprite is a child of the cell, so `place` is relative to the cell's middle. Rows count
// downwards but y points up, which is why callers negate the row.
void CreateOutline(const Square& square, const char* sprite, Vec2 place, float degrees) {
    AddSprite(square.Object(), sprite, orderOutline, place).SetRotation(degrees);
}

void SetOutline(const LevelView& level, const Square& square, float zRot) {
    // Outside the grid, use the nearest cell.
    const auto isFilled = [&](int colDelta, int rowDelta) {
        return !level.GetSquare(square.col + colDelta, square.row + rowDelta, true)->IsNone();
    };
    if (square.IsNone()) {
        bool hasCorner = false;
        // A hole gets a rounded corner wherever two filled cells meet around it. With filled cells
        // to the left and above, the rotation is 180 + 180, a full turn, so the sprite stays as it
        // is.
        for (const auto& [col, row, degrees] : corners) {
            if (!isFilled(col, 0) || !isFilled(0, row)) continue;
            CreateOutline(square, "board/outline_2", {}, degrees + 180);
            hasCorner = true;
        }
        // Straight lines are for holes without such a corner, one for each filled side. For a
        // filled cell above, the place is (0, 0.395) and the line is turned by 90 degrees.
        for (const Coord side : {Coord{0, -1}, Coord{0, 1}, Coord{-1, 0}, Coord{1, 0}})
            if (!hasCorner && isFilled(side.col, side.row))
                CreateOutline(square, "board/outline_1", Vec2{1.0f * side.col, -1.0f * side.row} * besideCell,
                              side.col == 0 ? 90 : 0);
        return;
    }
    const bool atSide = square.col == 0 || square.col == level.LC.maxCols - 1;
    const bool atEnd = square.row == 0 || square.row == level.LC.maxRows - 1;
    // True for a cell at exactly one edge of the grid. The rotation carries the line from the left
    // to that edge: 90 degrees turn (-0.425, 0) into (0, -0.425), the bottom. Cells in the grid's
    // corners, which are at two edges, and inner cells go on to the loop below.
    if (atSide != atEnd) {
        CreateOutline(square, "board/outline_1", Affine::Place({}, zRot, {1, 1}) * Vec2{-inEdge, 0}, zRot);
        return;
    }
    for (const auto& [col, row, degrees] : corners) {
        // Both neighbours are missing only at the grid's own corner. Otherwise an inner cell gets
        // a corner where the two sides and the diagonal between them are all holes.
        const bool isOfGrid = !square.GetNeighbor(col, 0) && !square.GetNeighbor(0, row);
        if (isOfGrid || (!atSide && !isFilled(col, 0) && !isFilled(0, row) && !isFilled(col, row)))
            CreateOutline(square, "board/outline_3", Vec2{1.0f * col, -1.0f * row} * atCorner, degrees);
    }
}

}  // namespace

// Cells inside draw the outer corners and straight lines, and cells outside draw the inner
// corners. So `squares` must also contain the cells around the region, or its inner corners are
// missing.
std::vector<WeakRef<SceneObject>> DrawOutline(const std::vector<Square*>& squares,
                                              const std::function<bool(const Square&)>& isInside,
                                              const OutlineLook& look) {
    std::vector<WeakRef<SceneObject>> parts;
    for (Square* square : squares) {
        const auto inside = [&](int colDelta, int rowDelta) {
            // A neighbour beyond the grid counts as outside, so the border closes along the edge
            // of the board.
            const Square* neighbour = square->GetNeighbor(colDelta, rowDelta);
            return neighbour && isInside(*neighbour);
        };
        const auto add = [&](const char* sprite, float degrees) {
            SceneObject& object = SceneObject::Create("Outline", &square->Object());
            object.SetRotation(degrees);
            auto& renderer = object.Add<SpriteRenderer>();
            renderer.sprite = sprite;
            renderer.order = look.order;
            renderer.layer = look.layer;
            parts.emplace_back(&object);
        };
        const bool left = inside(-1, 0), right = inside(1, 0), above = inside(0, -1), below = inside(0, 1);
        const bool leftAbove = inside(-1, -1), rightAbove = inside(1, -1);
        const bool leftBelow = inside(-1, 1), rightBelow = inside(1, 1);
        if (!isInside(*square)) {
            const bool joins = look.joinsCorners;
            if (left && above && (leftAbove || joins)) add(look.inner, 180);
            if (right && above && (rightAbove || joins)) add(look.inner, 90);
            if (left && below && (leftBelow || joins)) add(look.inner, -90);
            if (right && below && (rightBelow || joins)) add(look.inner, 0);
            continue;
        }
        // Where two inside cells touch only diagonally and corners are joined, the outer corner is
        // left out. The two outside cells between them draw inner corners there instead.
        const auto ends = [&look](bool corner) { return !corner || !look.joinsCorners; };
        if (!left && !above && ends(leftAbove)) add(look.outer, 0);
        if (!right && !above && ends(rightAbove)) add(look.outer, -90);
        if (!left && !below && ends(leftBelow)) add(look.outer, 90);
        if (!right && !below && ends(rightBelow)) add(look.outer, 180);
        // Each side looks for its next cell in one direction only, so a side of three cells gets
        // two lines and not four. In a column of three, the lower two draw the left side and the
        // upper two the right side, while the corners close both ends.
        if (!left && !leftAbove && above) add(look.straight, 90);
        if (!above && !rightAbove && right) add(look.straight, 0);
        if (!right && !rightBelow && below) add(look.straight, -90);
        if (!below && !leftBelow && left) add(look.straight, 180);
    }
    return parts;
}

void GenerateOutline(const LevelView& level) {
    // The rotation stands for an edge: 0 is left, 90 bottom, 180 right and 270 top. SetOutline
    // uses it just for cells at exactly one edge, so the value for corners and inner cells doesn't
    // matter.
    for (const Square* square : level.GetSquaresArray())
        SetOutline(level, *square,
                   square->col == 0                      ? 0
                   : square->row == level.LC.maxRows - 1 ? 90
                   : square->col == level.LC.maxCols - 1 ? 180
                                                         : 270);
}

}  // namespace brisklane
