#pragma once

#include <map>

#include "board/pieces/Square.h"

namespace brisklane {

// Draws neighbouring vines or rocks as one region with a border. Does nothing while the board isn't rendered.
class TiledRegions {
public:
    explicit TiledRegions(LevelManager& level) : level(level) {}

    void GenerateRegions();
    // Redraws the regions at the end of the frame, once for all hits.
    void OnBlockDestroyed(Square& square);
    void OnBlockCreated(Square& square);

private:
    void AddLayer(Square& square);
    void Draw(Square& square, const CellKind& kind);
    void DrawAround(Square& square);
    Routine DrawLater();

    LevelManager& level;
    std::map<std::pair<Cell, SquareTypes>, WeakRef<SceneObject>> drawn;
    std::vector<WeakRef<Square>> squaresToUpdate;
};

}  // namespace brisklane
