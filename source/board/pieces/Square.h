#pragma once

#include <vector>

#include "board/BoardData.h"
#include "board/pieces/Item.h"

namespace brisklane {

class SquareLook;

// One cell of the board, also where the board has a hole. Its kind, layers, walls and portals stand in the board's
// data, where the rules read them; what a hit does to it, the level's Hits know.
class Square : public Component {
public:
    Cell cell = noCell;
    int col = 0;
    int row = 0;
    // The piece on it. Hold alone changes it.
    WeakRef<Item> item;
    void Hold(WeakRef<Item> piece);

    // --- what it is
    CellData& Data() const { return *data; }
    SquareTypes Type() const { return data->type; }
    void SetType(SquareTypes type) { data->type = type; }
    bool IsNone() const { return Type() == SquareTypes::NONE; }
    // Nothing to touch or to hit: conveyors may carry pieces over a hole.
    bool IsEmptyHole() const { return IsNone() && !item; }
    bool CanGoInto() const { return brisklane::CanGoInto(Type()); }
    bool CanGoOut() const { return brisklane::CanGoOut(Type()); }
    bool CanConveyorMove() const { return brisklane::CanConveyorMove(Type()); }
    bool IsHaveDestroybleObstacle() const { return brisklane::IsHaveDestroybleObstacle(Type()); }
    // Standing layers.
    int Blocks() const { return data->blockCount; }
    // False for a wire block that will still have layers when all hits have reached it: it keeps its piece.
    bool DestroyWillRemoveItem() const { return data->DestroyWillRemoveItem(); }

    // --- beside it; nullptr outside the grid
    Square* GetNeighbor(int colDelta, int rowDelta) const;
    // Above, below, left, right.
    std::vector<Square*> GetAll4Neighbours() const;
    std::vector<Square*> GetAll8Neighbours() const;
    Vec2 Position() const { return Object().WorldPosition(); }

    // --- pieces
    // A new piece, `raiseToHieght` above the cell. None for a hole, and where the level text wants none.
    Item* GenItem(float raiseToHieght, GenFrom genFrom, int specifiedCol = -1);

    // --- the hits that it took
    bool HadAHitInCurrentFall() const;
    void ClearLastHitMoveID();
    void OnShovelApply();
    int moveIDLastHit = -1;
    int comboIDLastHit = -1;
    // The cells whose blasts hit this one since the move began.
    std::vector<Cell> triggerIds;

    // --- what it shows; none while nobody can see the board
    // Lights the cell up: a blast reaches it after so many seconds, or a power-up forms there.
    void Highlight(float blastDelay, bool bCreatedPowerup = false);
    WeakRef<SquareLook> look;
    void CreateLook(const LevelConfig& text);

    // The view puts it in its place.
    void Init(Cell place, Coord at, CellData& itsData);

private:
    CellData* data = nullptr;
};
BOOST_DESCRIBE_STRUCT(Square, (Component), ())

}  // namespace brisklane
