#include "board/panel/BoardFrame.h"

#include "board/CellKinds.h"
#include "board/LevelManager.h"
#include "board/effects/GameFieldAnim.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"
#include "engine/ui/ScreenShape.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoardFrame);

namespace {

// The space that the panel and the controls take, and the maximum size of a cell. In canvas units; a canvas has at
// least 1080 by 1920 of them.
struct Margins {
    float above, below, left, beside, largestCell;
};
constexpr Margins portrait{380, 230, 0, 26, 142};
constexpr Margins tall{350, 490, 0, 26, 142};
constexpr Margins landscape{80, 40, 840, 46, 205};  // there are flowers on the upper edge
// The board's distance from the controls on its left, as a fraction of their width, if there is enough space.
constexpr float distance = 0.12f;
// Space for the arrows below the board, in world units. Not needed above a single row of tools, because there is always
// enough.
constexpr float collectorArrows = 0.6f;
// The flowers on the upper edge must be at least this far below the top of the screen, in canvas units. Otherwise they
// would cover the stars of the score bar.
constexpr float minSpaceForFlowers = 440;
// Cells from the end of the edge to the middle of the visitor.
constexpr float visitorCells = 1.8f;
// The visitor only appears if the board keeps at least this fraction of its size.
constexpr float minSizeForVisitor = 0.88f;
// The visitor is larger when she is next to the board.
constexpr float asideScale = 1.45f;
// The transparent margin above the tray's image.
constexpr float trayMargin = 4;

bool HasCell(const LevelManager& level, int col, int row) {
    const Square* square = level.GetSquare(col, row);
    return square && !square->IsNone();
}

// True if the level started with a generator on this cell. The visitor avoids such cells, because a hive below her
// would look like a part of her clothes.
bool HasGenerator(const LevelManager& level, int col, int row) {
    return IsItemGenerator(level.LC.levelSquares[static_cast<std::size_t>(col + row * level.LC.maxCols)].obstacle);
}

// The widest part of the upper edge without gaps, in columns. Some boards have no corners.
struct Ledge {
    int from = 0;
    int end = 0;
    explicit Ledge(const LevelManager& level) {
        const auto [first, last] = level.Corners();
        for (int col = first.col, begin = col; col <= last.col; ++col) {
            if (!HasCell(level, col, first.row) || HasGenerator(level, col, first.row))
                begin = col + 1;
            else if (col + 1 - begin > end - from)
                from = begin, end = col + 1;
        }
    }
    float Width() const { return static_cast<float>(end - from); }
};

}  // namespace

void BoardFrame::LateUpdate() {
    const LevelManager* level = LevelManager::Instance().Get();
    Camera* camera = Camera::Main();
    if (!camera || !level || level->GetSquaresArray().empty()) return;
    const Rect board = level->BoardRect();
    if (board.size.x <= 0) return;  // the board consists only of holes
    const Vec2 screen = Display::Size();
    const float pixels = std::min(screen.x / Canvas::reference.x, screen.y / Canvas::reference.y);
    const float height = screen.y / pixels;
    const Margins& margins = Landscape::IsOn() ? landscape : Tall::IsOn() ? tall : portrait;
    const float arrows = &margins != &portrait && !level->collectorSquares.empty() ? collectorArrows : 0;
    const Vec2 free{screen.x / pixels - margins.left - 2 * margins.beside, height - margins.above - margins.below};
    const float cell = LevelView::squareHeight * level->GameField->Scale().y;

    // Sizes in world units. `full`, `withVisitor` and `units` are the number of canvas units per world unit.
    const float taken = board.size.y + arrows;
    const float full = std::min({free.x / board.size.x, free.y / taken, margins.largestCell / cell});
    const float withVisitor = std::min(full, (free.y - visitorHeight) / taken);
    const bool visited = !Landscape::IsOn() && withVisitor >= full * minSizeForVisitor &&
                         Ledge(*level).Width() * cell * withVisitor >= visitor->GetRect().size.x;
    const float units = visited ? withVisitor : full;
    camera->halfHeight = height / units / 2;
    // Put the board in the middle of its space, or lower if the visitor needs this.
    const float left = free.y - taken * units;
    const float lower = visited ? std::max(visitorHeight - left / 2, 0.0f) : 0;
    const float spare = std::min(free.x - board.size.x * units, margins.left * distance);
    // The board must not be closer to the edge of the screen than to the controls on its left.
    const float aside = std::min(margins.left + spare, tray->Object().GetRect().at.x);
    const Vec2 middle{aside / 2, (margins.below - margins.above + arrows * units) / 2 - lower};
    camera->Object().SetWorldPosition(board.Center() - middle / units);

    edges->SetActive(level->fieldAnim->IsGameFieldAnimationFinished());
    edges->SetRect({.at = middle, .size = board.size * units});
    visitor->SetActive(visited || Landscape::IsOn());
    const float above = height / 2 - middle.y - board.size.y * units / 2;
    Decorate(*level, cell * units, Landscape::IsOn() || above >= minSpaceForFlowers);
}

void BoardFrame::MoveVisitorToTray() {
    const SceneObject& ledge = tray->Object();
    const Rect rect = ledge.LocalRect(), board = edges->LocalRect();
    Vec2 place = edges->ToLocal(ledge.ToWorld({rect.Center().x, rect.Top() - trayMargin}));
    // While the tray fades, she ducks, and comes up again at the lower edge of the screen.
    if (tray->alpha < 0.5f) place.y = edges->ToLocal(Object().ToWorld(Object().LocalRect().position)).y;
    const float shown = std::max(std::abs(2 * tray->alpha - 1), 0.01f);
    AnchoredRect aside = visitor->GetRect();
    aside.at = place - Vec2{board.position.x, board.Top()};
    visitor->SetRect(aside);
    visitor->SetScale(Vec2{1, shown} * (asideScale * ledge.Scale().x));
}

// Moves the decorations to cells that exist.
void BoardFrame::Decorate(const LevelManager& level, float cell, bool hasFlowersAbove) {
    const auto [first, last] = level.Corners();
    const auto moveTo = [cell, begin = first.col](SceneObject& object, float col) {
        AnchoredRect place = object.GetRect();
        place.at.x = (col - static_cast<float>(begin)) * cell;
        object.SetRect(place);
    };
    int to = last.col, low = first.col;
    while (!HasCell(level, to, first.row)) --to;
    while (!HasCell(level, low, last.row)) ++low;

    if (Landscape::IsOn()) {
        MoveVisitorToTray();
    } else {
        const Ledge ledge(level);
        AnchoredRect above = visitor->GetRect();
        above.at.y = 0;
        visitor->SetRect(above);
        visitor->SetScale(1);
        moveTo(*visitor, static_cast<float>(ledge.from) + std::min(ledge.Width() / 2, visitorCells));
    }
    // Hide the flowers if there are portals on the edge, or arrows below it, because the player must see these.
    moveTo(*upperSprig, static_cast<float>(to + 1));
    const AnchoredRect face = visitor->GetRect(), sprig = upperSprig->GetRect();
    const bool coversFace = !Landscape::IsOn() && visitor->IsActiveSelf() &&
                            sprig.at.x - sprig.pivot.x * sprig.size.x < face.at.x + (1 - face.pivot.x) * face.size.x;
    upperSprig->SetActive(level.LC.strPortals.empty() && !coversFace && hasFlowersAbove);
    lowerSprig->SetActive(level.LC.strPortals.empty() && level.collectorSquares.empty());
    moveTo(*lowerSprig, static_cast<float>(low));
}

}  // namespace brisklane
