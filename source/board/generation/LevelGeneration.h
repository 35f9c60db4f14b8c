#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

// Creates the starting board, which has a possible move but no matches yet. Reshuffles boards without a possible move.
class LevelGeneration {
public:
    explicit LevelGeneration(LevelManager& level) : level(level) {}

    void GenerateLevelAndAnimateField();
    Routine LevelStartGenLevel();
    // Reshuffles the board, because there is no possible move. Does nothing if a reshuffle is already running, or if
    // the level isn't being played.
    void NoMatches();
    int GetNoMoreMatchesCount() const { return noMatchesCount; }

    void Reset() {
        noMatchesCount = 0;
        isHandlingNoMatches = false;
    }

private:
    Routine NoMatchesCor();
    Routine ReGenLevel();
    // Turns a piece into a rocket, which the player can always fire.
    void GiveMove();
    // Gives `free` pieces other colours until there is no match, and at least one possible move if `needed` is true.
    // Returns false if this fails.
    bool Arrange(const std::vector<Item*>& free, bool needed);

    LevelManager& level;
    int noMatchesCount = 0;
    bool isHandlingNoMatches = false;
};

}  // namespace brisklane
