#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Pieces fall in at one cell and out at another. The rules read the ends from the board's data; here is what is seen.
class PortalManager {
public:
    explicit PortalManager(LevelManager& level) : level(level) {}

    void LoadPortals();
    void CreatePictures();
    // A piece passes: the entry, then the exit.
    void ShowPass(const Square& end);

private:
    LevelManager& level;
};

}  // namespace brisklane
