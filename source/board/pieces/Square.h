#pragma once

#include <boost/container/small_vector.hpp>
#include <vector>

#include "board/BoardData.h"
#include "board/pieces/Item.h"

namespace brisklane {

class SquareLook;

// A cell of the board, or a hole in it. The rules read its kind, layers, walls and portals from `BoardData`. See `Hits`
// for the effects of hits.
class Square : public Component {
public:
    Cell cell = noCell;
    int col = 0;
    int row = 0;
    // The piece in the cell. Only `SetItem` may change it.
    WeakRef<Item> item;
    void SetItem(WeakRef<Item> piece);

    // --- properties
    CellData& Data() const { return *data; }
    SquareTypes Type() const { return data->type; }
    void SetType(SquareTypes type) { data->type = type; }
    bool IsNone() const { return Type() == SquareTypes::NONE; }
    // True if there is nothing to touch or to hit. A hole can contain a piece while a conveyor carries it.
    bool IsEmptyHole() const { return IsNone() && !item; }
    bool CanGoInto() const { return brisklane::CanGoInto(Type()); }
    bool CanGoOut() const { return brisklane::CanGoOut(Type()); }
    bool CanConveyorMove() const { return brisklane::CanConveyorMove(Type()); }
    bool IsHaveDestroybleObstacle() const { return brisklane::IsHaveDestroybleObstacle(Type()); }
    int Blocks() const { return data->blockCount; }
    bool DestroyWillRemoveItem() const { return data->DestroyWillRemoveItem(); }

    // --- neighbours; `nullptr` outside the grid
    Square* GetNeighbor(int colDelta, int rowDelta) const;
    using Neighbours = boost::container::small_vector<Square*, 8>;
    // In this order: above, below, left, right.
    Neighbours GetAll4Neighbours() const;
    Neighbours GetAll8Neighbours() const;
    Vec2 Position() const { return Object().WorldPosition(); }

    // --- pieces
    // Creates a piece `raiseToHieght` above the cell. Returns `nullptr` for a hole, or if the level's text leaves the
    // cell empty. A piece in the cell itself appears in the next step. For one above it, the caller must call `Appear`.
    Item* GenItem(float raiseToHieght, GenFrom genFrom, int specifiedCol = -1);

    // --- hits
    bool HadAHitInCurrentFall() const;
    void ClearLastHitMoveID();
    void OnShovelApply();
    int moveIDLastHit = -1;
    int comboIDLastHit = -1;
    // The cells whose blasts have hit this one since the move began.
    std::vector<Cell> triggerIds;

    // --- looks; without an effect while the board isn't rendered
    // Lights the cell up, because a blast reaches it after `blastDelay` seconds, or because a power-up appears there.
    void Highlight(float blastDelay, bool bCreatedPowerup = false);
    WeakRef<SquareLook> look;
    void CreateLook(const LevelConfig& text);

    void Init(Cell place, Coord at, CellData& itsData);

private:
    CellData* data = nullptr;
};
BOOST_DESCRIBE_STRUCT(Square, (Component), ())

}  // namespace brisklane
