#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

// The start board, without ready matches and with a move, and the reshuffle of a board that has none left.
class LevelGeneration {
public:
    explicit LevelGeneration(LevelManager& level) : level(level) {}

    void GenerateLevelAndAnimateField();
    Routine LevelStartGenLevel();
    // The board has no move: reshuffles it, once at a time.
    void NoMatches();
    int GetNoMoreMatchesCount() const { return noMatchesCount; }

    void Reset() {
        noMatchesCount = 0;
        isHandlingNoMatches = false;
    }

private:
    Routine NoMatchesCor();
    Routine ReGenLevel();
    // Turns a piece into a rocket, which can always be fired.
    void GiveMove();
    // Gives `free` pieces other colours until no match is ready, and there is a move if one is `needed`. False when
    // that can't be had.
    bool Arrange(const std::vector<Item*>& free, bool needed);

    LevelManager& level;
    int noMatchesCount = 0;
    bool isHandlingNoMatches = false;
};

}  // namespace brisklane
