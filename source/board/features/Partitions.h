#pragma once

#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"
#include "engine/draw/SpriteRenderer.h"

namespace brisklane {

// The walls between cells, with their images and the hits that they have left. The rules read the positions of walls
// from `BoardData`.
class PartitionManager {
public:
    explicit PartitionManager(LevelManager& level) : level(level) {}

    void LoadPartitionSets();
    void CreateImages();
    // Hits the wall between two neighbouring cells, if there is one.
    void BreakPartition(Square* first, Square* second);
    // Returns the remaining walls, with the hits that they have left.
    std::vector<PartitionText> Remaining() const;

private:
    struct Partition {
        PartitionText text;  // `breakSteps` goes down with each hit
        WeakRef<SpriteRenderer> image;

        bool IsTop() const { return text.first.col == text.second.col; }
        bool IsBreakable() const { return text.breakSteps > 0; }
        Sprite Look() const;
    };
    void OnPartitionDestroyed(const Partition& gone);

    LevelManager& level;
    std::vector<Partition> partitions;
};

}  // namespace brisklane
