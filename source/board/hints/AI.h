#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Finds moves and shows one to a player who hesitates.
class AI {
public:
    explicit AI(LevelManager& level) : level(level) {}

    bool IsMovePossible(bool bShowTip);
    // Starts the wait for the next hint, or the reshuffle when there is no move.
    void StartRoutine_CheckPossibleCombine();
    // Clears everything that a hint put on the board.
    void OnMove();
    void StartRoutine_CreateFTUEBorder(const std::vector<Square*>& nextMoveSqueres);
    void ClearBorder();

    bool allowShowTip = false;

private:
    LevelManager& level;
};

}  // namespace brisklane
