#include "board/panel/BoardFrame.h"

#include "board/LevelManager.h"
#include "board/blasts/GameFieldAnim.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoardFrame);

namespace {

// From the end of the edge to the visitor's middle.
constexpr float visitorCells = 1.8f;
// What must be left of the board's size when it makes room.
constexpr float leastForVisitor = 0.88f;

}  // namespace

void BoardFrame::LateUpdate() {
    const LevelManager* level = LevelManager::Instance;
    Camera* camera = Camera::Main();
    if (!camera || !level || level->GetSquaresArray().empty()) return;
    const Rect board = level->PlaceOnScreen();
    if (board.size.x <= 0) return;  // nothing but holes
    const Vec2 screen = Display::Size();
    const float pixels = std::min(screen.x / Canvas::reference.x, screen.y / Canvas::reference.y);
    const float height = screen.y / pixels;
    const float free = height - above - below;
    const float cell = LevelView::squareHeight * level->GameField->Scale().y;

    // Of the canvas, to one of the world.
    const float full =
        std::min({(Canvas::reference.x - 2 * beside) / board.size.x, free / board.size.y, largestCell / cell});
    const float withVisitor = std::min(full, (free - 2 * visitorHeight) / board.size.y);
    const float units = withVisitor >= full * leastForVisitor ? withVisitor : full;
    camera->halfHeight = height / units / 2;
    const float middle = (below - above) / 2;
    camera->Object().SetWorldPosition(board.Center() - Vec2{0, middle / units});

    edges->SetActive(level->fieldAnim->IsGameFieldAnimationFinished());
    edges->SetRect({.at = {0, middle}, .size = board.size * units});
    Decorate(*level, cell * units, (free - board.size.y * units) / 2);
}

// A board may lack its corners, so each thing looks for the cells that it stands on.
void BoardFrame::Decorate(const LevelManager& level, float cell, float room) {
    const auto [first, last] = level.Corners();
    const auto stands = [&level](int col, int row) {
        const Square* square = level.GetSquare(col, row);
        return square && !square->IsNone();
    };
    const auto moveTo = [cell, begin = first.col](SceneObject& object, float col) {
        RectPlace place = object.GetRect();
        place.at.x = (col - static_cast<float>(begin)) * cell;
        object.SetRect(place);
    };
    int from = first.col, to = last.col, low = first.col;
    while (!stands(from, first.row)) ++from;
    while (!stands(to, first.row)) --to;
    while (!stands(low, last.row)) ++low;
    int end = from;
    while (stands(end, first.row)) ++end;

    const float ledge = static_cast<float>(end - from);
    visitor->SetActive(room >= visitorHeight - 1 && ledge * cell >= visitor->GetRect().size.x);
    moveTo(*visitor, static_cast<float>(from) + std::min(ledge / 2, visitorCells));
    // Portals lie on the edge as well, and must be seen.
    for (const auto& sprig : {upperSprig, lowerSprig}) sprig->SetActive(level.LC.strPortals.empty());
    moveTo(*upperSprig, static_cast<float>(to + 1));
    moveTo(*lowerSprig, static_cast<float>(low));
}

}  // namespace brisklane
