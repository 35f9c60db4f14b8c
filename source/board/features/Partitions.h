#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Walls between cells. The rules read where they stand from the board's data; here is what keeps them standing.
class PartitionManager {
public:
    explicit PartitionManager(LevelManager& level) : level(level) {}

    void LoadPartitionSets();
    void CreatePictures();
    // A hit on the wall between two neighbours; harmless without one.
    void BreakPartition(Square* first, Square* second);
    // Another hit in the same step of the cascade counts again for the walls around the cell.
    void ClearLastHits(const Square& around);

private:
    LevelManager& level;
};

}  // namespace brisklane
