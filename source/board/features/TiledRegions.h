#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// The joined looks of thriving and undestroyable cells, with their border.
class TiledRegions {
public:
    explicit TiledRegions(LevelManager& level) : level(level) {}

    void GenerateRegions();
    void OnBlockDestroyed(Square& square);
    void OnBlockCreated(Square& square);

private:
    LevelManager& level;
};

}  // namespace brisklane
