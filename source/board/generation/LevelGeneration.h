#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// The start board, without ready matches and with a move; and the reshuffle of a board that has none left.
class LevelGeneration {
public:
    explicit LevelGeneration(LevelManager& level) : level(level) {}

    void GenerateLevelAndAnimateField();
    Routine LevelStartGenLevel();
    // The board has no move: reshuffles it, once at a time.
    void NoMatches();
    int GetNoMoreMatchesCount() const { return nNoMoreMatchesCount; }

    int nNoMoreMatchesCount = 0;
    bool bHandlingNoMatches = false;

private:
    Routine CheckFallingAtStart();

    LevelManager& level;
};

}  // namespace brisklane
