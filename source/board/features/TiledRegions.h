#pragma once

#include <map>

#include "board/pieces/Square.h"

namespace brisklane {

// The joined looks of thriving and undestroyable cells, with their border. Boards that nobody sees have none.
class TiledRegions {
public:
    explicit TiledRegions(LevelManager& level) : level(level) {}

    void GenerateRegions();
    // The regions are drawn anew at the end of the frame, once for all hits.
    void OnBlockDestroyed(Square& square);
    void OnBlockCreated(Square& square);

private:
    void AddLayer(Square& square);
    void Draw(Square& square, const CellKind& kind);
    void DrawAround(Square& square);
    Routine DrawLater();

    LevelManager& level;
    // What is drawn on a cell, by its kind.
    std::map<std::pair<Cell, SquareTypes>, WeakRef<SceneObject>> drawn;
    std::vector<WeakRef<Square>> squaresToUpdate;
};

}  // namespace brisklane
