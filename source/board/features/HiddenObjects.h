#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Things that lie below the blocks until all of their cells are clear.
class HiddenObjectManager {
public:
    explicit HiddenObjectManager(LevelManager& level) : level(level) {}

    void LoadHiddenObjects();
    void CreatePictures();
    // True when this call uncovered one.
    bool CheckIfHiddenObjectsRevealed();
    bool HasHiddenObjectBelow(const Square& square) const;
    float GetPartialCompletion() const;

private:
    LevelManager& level;
};

}  // namespace brisklane
