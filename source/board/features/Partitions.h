#pragma once

#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"
#include "engine/draw/SpriteRenderer.h"

namespace brisklane {

// Walls between cells. The rules read where they stand from the board's data; here is what keeps them standing.
class PartitionManager {
public:
    explicit PartitionManager(LevelManager& level) : level(level) {}

    void LoadPartitionSets();
    void CreatePictures();
    // A hit on the wall between two neighbours; harmless without one.
    void BreakPartition(Square* first, Square* second);

private:
    struct Partition {
        PartitionText text;
        int breakStepsLeft = 0;
        WeakRef<SpriteRenderer> picture;

        bool IsTop() const { return text.first.col == text.second.col; }
        bool IsBreakable() const { return text.breakSteps > 0; }
        Sprite Look() const;
    };
    void OnPartitionDestroyed(const Partition& gone);

    LevelManager& level;
    std::vector<Partition> partitions;
};

}  // namespace brisklane
