/*
 * Draws the joined background behind cells of the same kind, with rounded corners and borders, and
 * puts the kind's layer image on top. GenerateRegions draws the whole board once. After that,
 * changes to blocks redraw only the nearby cells through DrawAround: new blocks at once, destroyed
 * ones together at the end of the frame. `drawn` remembers one image per cell and kind, so that
 * Draw can replace it.
 */
#include "board/features/TiledRegions.h"

#include "board/LevelManager.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"
#include "engine/motion/Tween.h"

namespace brisklane {

namespace {

constexpr float growTime = 0.4f;

// Adds an image for one side of a cell. The images show the left side, and are mirrored for the right one.
void AddPiece(SceneObject& region, const char* sprite, Color tint, bool right, bool flipY = false,
              int order = orderRegion) {
    auto& renderer = SceneObject::Create("Piece", &region).Add<SpriteRenderer>();
    renderer.sprite = sprite;
    renderer.color = tint;
    renderer.flipX = right;
    renderer.flipY = flipY;
    renderer.order = order;
}

}  // namespace

void TiledRegions::GenerateRegions() {
    drawn.clear();
    squaresToUpdate.clear();
    const auto& squares = level.GetSquaresArray();
    for (Square* square : squares) AddLayer(*square);
    // Each kind that occurs is drawn on all cells, because cells of other kinds may have to show
    // its inner corners.
    for (const CellKind& kind : cellKinds)
        if (std::ranges::count(squares, kind.type, &Square::Type) > 0)
            for (Square* square : squares) Draw(*square, kind);
}

void TiledRegions::AddLayer(Square& square) {
    const char* layer = KindOf(square.Type()).region.layer;
    if (layer && square.look) square.look->AddLayer(layer, orderRegionTop, false);
}

// Draws each quarter of a cell: filled, rounded off or with a part of the border. This depends on its three neighbours.
void TiledRegions::Draw(Square& square, const CellKind& kind) {
    if (!kind.region.layer) return;
    const auto belongs = [&](int colDelta, int rowDelta) {
        // In single mode no cell joins its neighbours, so each one gets four rounded corners.
        if (level.bSingleMode) return false;
        const Square* neighbour = square.GetNeighbor(colDelta, rowDelta);
        return neighbour && neighbour->Type() == kind.type;
    };
    const bool inside = square.Type() == kind.type;
    WeakRef<SceneObject>& region = drawn[{square.cell, kind.type}];
    if (region) region->Destroy();
    // The entry is reset here because the early return below would otherwise leave it pointing to
    // the destroyed image.
    region = nullptr;
    // An outside cell only gets inner corners, and these need a neighbour of the kind at the side.
    // Checking left and right is therefore enough.
    if (!inside && !belongs(-1, 0) && !belongs(1, 0)) return;

    region = &SceneObject::Create("Region", &square.Object());
    for (int row : {-1, 1})
        for (int col : {-1, 1}) {
            const bool beside = belongs(col, 0), over = belongs(0, row), corner = belongs(col, row);
            const bool right = col > 0, bottom = row > 0;
            // If three cells form an L, the fourth cell of the square fills the bend with one
            // inner corner. That piece is drawn in front of the regions.
            if (!inside) {
                if (beside && over && corner)
                    AddPiece(*region, bottom ? "board/region_inner_bottom" : "board/region_inner_top", kind.region.tint,
                             right, false, orderRegionTop);
            } else if (beside && over) {
                // The diagonal neighbour doesn't matter here. If it is of another kind, it draws
                // the inner corner itself.
                AddPiece(*region, "board/region_fill", kind.region.tint, right, bottom);
            } else if (beside) {
                AddPiece(*region, bottom ? "board/region_bottom" : "board/region_top", kind.region.tint, right);
            } else if (over) {
                AddPiece(*region, "board/region_side", kind.region.tint, right, bottom);
            } else {
                AddPiece(*region, bottom ? "board/region_outer_bottom" : "board/region_outer_top", kind.region.tint,
                         right);
                // Draw this only once for each pair of cells that touch at a corner.
                if (corner && !bottom)
                    AddPiece(*region, "board/region_join", kind.region.tint, right, false, orderRegion - 1);
            }
        }
}

void TiledRegions::DrawAround(Square& square) {
    // Quarters depend on diagonal neighbours too, so a change can reach all 8 cells around it. All
    // kinds are redrawn, since a cell can leave one region and join another.
    Square::Neighbours changed = square.GetAll8Neighbours();
    changed.push_back(&square);
    for (const CellKind& kind : cellKinds)
        for (Square* one : changed) Draw(*one, kind);
}

void TiledRegions::OnBlockDestroyed(Square& square) {
    if (!level.IsRendered()) return;
    squaresToUpdate.emplace_back(&square);
    // Only the first block of a batch starts the routine, and later ones just join the list. A
    // blast of 5 blocks leads to one pass.
    if (squaresToUpdate.size() == 1) level.ShowOnBoard(DrawLater());
}

Routine TiledRegions::DrawLater() {
    co_await EndOfFrame();
    // The list is emptied before drawing, so the next destroyed block starts a new routine.
    // Squares that are gone by now are skipped.
    for (const WeakRef<Square>& square : std::exchange(squaresToUpdate, {}))
        if (square) DrawAround(*square);
}

void TiledRegions::OnBlockCreated(Square& square) {
    if (!level.IsRendered()) return;
    // The layer is added first because the animation below looks for it as the top layer. Kinds
    // without a layer appear without growing.
    AddLayer(square);
    DrawAround(square);
    SceneObject* layer = square.look ? square.look->TopLayer() : nullptr;
    if (!layer) return;
    layer->SetScale(0);
    Tween::Scale(*layer, {1, 1}, growTime, {.ease = Ease::OutBack});
}

}  // namespace brisklane
