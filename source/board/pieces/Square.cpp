/*
 * Ties a cell of the grid to its data, its piece and its image. Init must come first, because the
 * type, the layers and SetItem go through the data pointer. GenItem fills the cell with a new
 * piece, and CreateLook builds the image from the level's text and the layers that are left. The
 * hit methods compare stored numbers with the current turn, so old hits expire by themselves when
 * the turn moves on.
 */
#include "board/pieces/Square.h"

#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace brisklane {

void Square::Init(Cell place, Coord at, CellData& itsData) {
    cell = place;
    col = at.col;
    row = at.row;
    data = &itsData;
}

void Square::SetItem(WeakRef<Item> piece) {
    // The piece is stored here and in the cell's data, and the two must agree. A piece that is
    // replaced keeps its own link to this square, which is why LeaveSquare compares before it
    // clears.
    item = piece;
    data->piece = piece.Get();
    if (piece) piece->square = this;
}

Square* Square::GetNeighbor(int colDelta, int rowDelta) const {
    return Level().GetSquare(col + colDelta, row + rowDelta);
}

Square::Neighbours Square::GetAll4Neighbours() const {
    Neighbours found;
    for (Coord direction : {Coord{0, -1}, Coord{0, 1}, Coord{-1, 0}, Coord{1, 0}})
        if (Square* neighbour = GetNeighbor(direction.col, direction.row)) found.push_back(neighbour);
    return found;
}
Square::Neighbours Square::GetAll8Neighbours() const {
    Neighbours found = GetAll4Neighbours();
    for (Coord direction : {Coord{1, -1}, Coord{1, 1}, Coord{-1, -1}, Coord{-1, 1}})
        if (Square* neighbour = GetNeighbor(direction.col, direction.row)) found.push_back(neighbour);
    return found;
}

Item* Square::GenItem(float raiseToHieght, GenFrom genFrom, int specifiedCol) {
    if (IsNone()) return nullptr;
    // Only pieces from the level's text can be left out this way. The check comes before the
    // object is created, so nothing has to be removed again.
    if (genFrom == GenFrom::LevelItems && Level().GetLevelItem(cell).type == ItemsTypes::EMPTY) return nullptr;

    SceneObject& object = SceneObject::Create("Item", Object().Parent());
    object.SetPosition(Object().Position() + Vec2{0, raiseToHieght});
    Item& made = object.Add<Item>();
    if (Item* old = item.Get()) {
        LogError(
            "Square is assigned new item while it has an existing item. Curr item:{},{},{}. New item:{},{},{}. [{},{}]",
            static_cast<int>(old->currentType), static_cast<int>(old->nextType), old->COLOR,
            static_cast<int>(made.currentType), static_cast<int>(made.nextType), made.COLOR, col, row);
        // The old piece goes before the new one is set. Should its destruction end later,
        // LeaveSquare finds another piece here and leaves it alone.
        old->DestroyImmediate();
    }
    SetItem(&made);
    made.justCreatedItem = raiseToHieght > 0;
    made.genFrom = genFrom;
    made.specifiedCol = specifiedCol;

    if (Level().IsRendered()) made.CreateLook();
    if (!made.justCreatedItem) FixedTime::Start(&object, made.AppearInNextStep());
    return &made;
}

// --- hits

bool Square::HadAHitInCurrentFall() const {
    // Both numbers must match. A hit in move 5 at combo 1 counts until the combo becomes 2, and
    // then the cell can be hit again within the same move.
    return moveIDLastHit == Level().turn.moveID && comboIDLastHit == Level().turn.combo;
}

void Square::ClearLastHitMoveID() {
    // One number that doesn't match is enough for HadAHitInCurrentFall, so comboIDLastHit can
    // stay.
    moveIDLastHit = -1;
    triggerIds.clear();
}

void Square::OnShovelApply() {
    ClearLastHitMoveID();
    for (Square* neighbour : GetAll4Neighbours()) neighbour->ClearLastHitMoveID();
}

namespace {

// Tells whether a new layer hides the one below it. For the block kinds listed here the rules
// decide, and other kinds show just their top layer.
bool ShowsOnlyTop(SquareTypes kind) {
    const BoardRules& rules = BoardRules::Now();
    switch (kind) {
        case SquareTypes::BLOCK:
        case SquareTypes::DOUBLEBLOCK:
            return rules.bDoubleBlockRenderOnlyOneLayer;
        case SquareTypes::SOLIDBLOCK:
            return rules.bSolidBlockRenderOnlyOneLayer;
        case SquareTypes::WIREBLOCK:
            return rules.bWireBlockRenderOnlyOneLayer;
        default:
            return true;
    }
}

}  // namespace

void Square::CreateLook(const LevelConfig& text) {
    if (IsNone()) return;
    const WeakRef<SceneObject> image = CreateFromTemplate("board/square", &Object());
    look = image ? image->Get<SquareLook>() : nullptr;
    if (!look) return;
    // Alternate between two images, like on a chessboard.
    const bool dark = (col + row + (text.maxCols % 2 == 0 ? 1 : 0)) % 2 != 0;
    // The extra 1 for an even number of columns swaps the two images: the cell at column 0 and row
    // 0 is dark with 8 columns and light with 9.
    look->cell->sprite = dark ? "board/cell_b" : "board/cell_a";

    // Show the layers that the level's text has put here, as far as they are left.
    const SquareBlocks& placement = text.levelSquares[cell];
    const int ground = placement.GroundLayers();
    // A region draws the layers of its own cells.
    const CellKind& kind = KindOf(Type());
    // Layers are counted from the bottom, so those already destroyed are missing at the top.
    const int standing = kind.region.layer ? Blocks() - kind.layers : Blocks();
    // With 2 ground layers and 3 standing, layers 0 and 1 show block images 1 and 2, and layer 2
    // shows obstacle image 1.
    for (int layer = 0; layer < standing; ++layer) {
        const bool onGround = layer >= ground;
        const CellKind::Layers& images = KindOf(onGround ? placement.obstacle : placement.block).images;
        // Obstacles start again at image 1. Layers beyond the last image repeat it, and a kind
        // without images gives 0 and adds nothing.
        const int number = std::min(onGround ? layer - ground + 1 : layer + 1, images.count);
        // The lowest layer of the block and the lowest of the obstacle don't hide what is below
        // them, so the ground stays visible under an obstacle.
        if (number > 0)
            look->AddLayer(
                fmt::format("{}{}", images.image, number), onGround ? orderObstacle : orderBlock,
                layer > (onGround ? ground : 0) && ShowsOnlyTop(onGround ? placement.obstacle : placement.block));
    }
}

void Square::Highlight(float blastDelay, bool bCreatedPowerup) {
    // Without the rule, the light comes at once, whatever the blast's delay.
    if (look) look->Highlight(BoardRules::Now().sqHighlightSyncWithBlast ? blastDelay : 0, bCreatedPowerup);
}

}  // namespace brisklane
