/*
 * Turns the level data in `LC` into board objects and answers questions about them by cell, by
 * column and row, or by point. `GenerateLevel` empties the field, builds the board data, creates
 * one square for each cell and then fills the squares with items. Images are a separate last step,
 * so a board can exist and be played without them. `squares` and `board` share the same cell
 * index, and the look-ups here depend on that.
 */
#include "board/LevelView.h"

#include <cmath>

#include "board/Areas.h"
#include "board/level_text/StartBoard.h"
#include "board/new_pieces/RarePieces.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/Outline.h"
#include "board/pieces/PieceLook.h"
#include "board/pieces/SquareLook.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Random.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

// Dividing the number of columns and rows by this centres the board, because it is drawn at 68% of its size.
constexpr float cellsPerUnit = 2.75f;
// Moves the board up, to make room for the arrows below the collectors.
constexpr float collectorShift = 0.3f;
// Relative to the collector's square. Negative y points down, as in `PositionOf`.
constexpr Vec2 arrowPlace{0, -1.06f};
constexpr float overgrowTime = 0.25f;  // seconds

// --- look-ups

Square* LevelView::GetSquare(int col, int row, bool safe) const {
    if (squares.empty()) return nullptr;
    return GetSquare(safe ? board.Nearest(col, row) : board.At(col, row));
}
Item* LevelView::GetItem(int col, int row) const { return GetItem(board.At(col, row)); }
Item* LevelView::GetItem(Cell cell) const {
    const Square* square = GetSquare(cell);
    return square ? square->item.Get() : nullptr;
}

std::vector<Item*> LevelView::GetItems() const {
    std::vector<Item*> items;
    items.reserve(squares.size());
    for (const Square* square : squares)
        if (Item* item = square->item.Get()) items.push_back(item);
    return items;
}
// Cells without an item are skipped, so the result can be shorter than `cells` and its indexes
// don't have to match.
std::vector<Item*> LevelView::ItemsOn(const std::vector<Cell>& cells) const {
    std::vector<Item*> items;
    items.reserve(cells.size());
    for (Cell cell : cells)
        if (Item* item = GetItem(cell)) items.push_back(item);
    return items;
}
// Unlike `ItemsOn`, this indexes `squares` directly: each cell must be on the board, and the
// result has one entry per cell in the same order.
std::vector<Square*> LevelView::SquaresOf(const std::vector<Cell>& cells) const {
    std::vector<Square*> found;
    found.reserve(cells.size());
    for (Cell cell : cells) found.push_back(squares[cell]);
    return found;
}

Item* LevelView::GetItemOfMostCommonColor() {
    const BoardData& now = Board();
    return GetItem(GetItemOfColor(now, GetMostCommonColor(CountColors(now))));
}

// By default any colour may be picked. With `bIgnoreZeroProbColors`, only the colours that can
// appear at the current skill level remain in the mask.
std::vector<Item*> LevelView::GetRandomItems(int count, bool bIgnoreZeroProbColors) {
    std::bitset<maxColors> colors;
    colors.set();
    if (bIgnoreZeroProbColors) {
        colors.reset();
        for (int color : GetProbableColors()) colors.set(color);
    }
    return ItemsOn(brisklane::GetRandomItems(Board(), count, Random::Rules(), colors));
}

// The centre of the cell in the local space of `GameField`. Rows count downwards while y grows
// upwards, so column 2, row 3 is at (2 * width, -3 * height).
Vec2 LevelView::PositionOf(Cell cell) const {
    const Coord at = board.Place(cell);
    return {squareWidth * at.col, -squareHeight * at.row};
}

// Reads the size from `LC` and not from `board`, because `GenerateLevel` needs it before the board
// is built. Nine columns give x = -9 / 2.75, about -3.27.
Vec2 LevelView::RestPosition() const {
    return {-LC.maxCols / cellsPerUnit, LC.maxRows / cellsPerUnit + (HasIngredientTarget() ? collectorShift : 0)};
}

// Search from the edges, because this runs several times per frame and the first line usually has a cell.
std::pair<Coord, Coord> LevelView::Corners() const {
    const auto isEmpty = [this](Coord at, int colStep, int rowStep) {
        for (; board.Contains(at); at = {at.col + colStep, at.row + rowStep})
            if (board[board.At(at.col, at.row)].type != SquareTypes::NONE) return false;
        return true;
    };
    // The loops for `first` use <= so that it can pass `last` if all cells are NONE. `first` then
    // ends at (cols, rows), and `BoardRect` gets a width and height of 0.
    Coord first, last{board.cols - 1, board.rows - 1};
    while (first.row <= last.row && isEmpty({0, first.row}, 1, 0)) ++first.row;
    while (first.row < last.row && isEmpty({0, last.row}, 1, 0)) --last.row;
    while (first.col <= last.col && isEmpty({first.col, 0}, 0, 1)) ++first.col;
    while (first.col < last.col && isEmpty({last.col, 0}, 0, 1)) --last.col;
    return {first, last};
}

// Uses the resting position, so the result stays the same while the field is moved. Positions are
// cell centres, hence the extra half cell: if columns 1 to 7 are in use, the rectangle starts at
// 0.5 cells and is 7 cells wide.
Rect LevelView::BoardRect() const {
    const auto [first, last] = Corners();
    const Vec2 scale = GameField->Scale();
    const Vec2 cell{squareWidth * scale.x, squareHeight * scale.y};
    const Vec2 corner = RestPosition() + Vec2{(first.col - 0.5f) * cell.x, -(last.row + 0.5f) * cell.y};
    return {corner, {(last.col - first.col + 1) * cell.x, (last.row - first.row + 1) * cell.y}};
}

// The inverse of `PositionOf`. Rounding gives each square the area half a cell around its centre:
// x = 1.4 widths is column 1, 1.6 is column 2.
Square* LevelView::SquareAt(Vec2 worldPoint) const {
    if (!GameField) return nullptr;
    const Vec2 point = GameField->ToLocal(worldPoint);
    return GetSquare(static_cast<int>(std::round(point.x / squareWidth)),
                     static_cast<int>(std::round(-point.y / squareHeight)));
}

// --- the level's text

std::vector<int> LevelView::GetProbableColors() const { return LC.GetProbableColors(playerSkillLevel); }

bool LevelView::HasIngredientTarget() const {
    return std::ranges::any_of(LC.targets, [](const TargetData& target) {
        return target.type == TargetType::INGREDIENT1 || target.type == TargetType::INGREDIENT2;
    });
}

int LevelView::GetIndxForPlusNItem() const { return brisklane::GetIndxForPlusNItem(LC.plusNProbs, Random::Rules()); }

// --- building

RoutineHandle LevelView::StartOnBoard(Routine routine) { return FixedTime::Start(GameField.Get(), std::move(routine)); }
RoutineHandle LevelView::ShowOnBoard(Routine routine) { return Routines::Start(GameField.Get(), std::move(routine)); }

// Routines stop first, so that none of them resumes on squares that are gone. The loop relies on
// `Destroy` lowering the child count at once.
void LevelView::ClearBoard() {
    Routines::StopAll(GameField.Get());
    collectorSquares.clear();
    squares.clear();
    while (GameField->ChildCount() > 0) GameField->Child(GameField->ChildCount() - 1).Destroy();
    board = {};
}

void LevelView::GenerateLevel() {
    ClearBoard();
    const Screen* screen = Display::GetScreen();
    // The exchange must be evaluated first: it resets the flag, without which `StartRendering`
    // below would return early. A board that replaces a rendered one is rendered too, even without
    // a window.
    const bool mustRender = std::exchange(isRendered, false) || (screen && screen->Window());
    GameField->SetPosition(RestPosition());

    board = BuildBoard(LC);
    totalPlayableSquares = 0;
    squares.reserve(board.Count());
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        CreateSquare(cell);
        if (!KindOf(board[cell].type).blocksFalls) ++totalPlayableSquares;
    }
    collectorSquares = SquaresOf(LC.collectors);
    CreateBoardObjects();
    GenerateLevelItems();
    if (mustRender) StartRendering();
}

// Appends to `squares`, so it must be called for cells 0, 1, 2 and so on without gaps.
void LevelView::CreateSquare(Cell cell) {
    SceneObject& object = SceneObject::Create("Square", GameField.Get());
    object.SetPosition(PositionOf(cell));
    Square& square = object.Add<Square>();
    square.Init(cell, board.Place(cell), board[cell]);
    squares.push_back(&square);
}

void LevelView::StartRendering() {
    // The flag is set even if there are no squares yet. An early call is therefore remembered, and
    // the next `GenerateLevel` creates the images.
    if (std::exchange(isRendered, true) || squares.empty()) return;
    for (Square* square : squares) square->CreateLook(LC);
    for (Item* item : GetItems()) item->CreateLook();
    CreateImages();
}

void LevelView::CreateImages() {
    for (Square* square : collectorSquares) CreateArrow(*square);
    GenerateOutlineNew();
}

// An obstacle replaces the piece at once, so show how a copy of the piece disappears.
static void ShowOvergrown(const Item& item) {
    // The copy belongs to the square, because the item itself is destroyed right after this call.
    SceneObject& copy = CopyObject(item.look->Object(), &item.square->Object());
    Tween::Scale(copy, {0, 0}, overgrowTime, {.end = [copy = WeakRef(&copy)] { copy->Destroy(); }});
}

// The item goes before the type changes, and `OnObstacleCreated` runs last, so overrides see the
// new type and the raised `blockCount`. An item without a look disappears with no animation.
void LevelView::CreateObstacles(Square& square, SquareTypes type) {
    if (Item* item = square.item.Get()) {
        if (item->look) ShowOvergrown(*item);
        item->DestroyImmediate();
    }
    square.SetType(type);
    ++square.Data().blockCount;
    OnObstacleCreated(square);
}

void LevelView::CreateArrow(Square& square) {
    SceneObject& arrow = SceneObject::Create("Arrow", &square.Object());
    arrow.SetPosition(arrowPlace);
    auto& renderer = arrow.Add<SpriteRenderer>();
    renderer.sprite = "board/collector";
    renderer.order = orderOutline;
    arrow.Add<ClipPlayer>().Play("float");
}

void LevelView::GenerateLevelItems() {
    for (Cell cell : GetSquaresToFill(Board())) squares[cell]->GenItem(0, GenFrom::LevelItems);
}

void LevelView::GenerateOutlineNew() {
    DrawOutline(squares, [](const Square& square) { return !square.IsNone(); },
                {"board/border_outer", "board/border_straight", "board/border_inner", orderOutline});
}

}  // namespace brisklane
