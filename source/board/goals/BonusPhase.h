#pragma once

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// A won level's last show: leftover moves turn into power-ups, which fire and pay coins.
class BonusPhase {
public:
    explicit BonusPhase(LevelManager& level) : level(level) {}

    // Builds the goal bar and the coin counter for a new board.
    void InitTargetsAndBonus();
    void Start();
    // The player pressed: straight to the result.
    void SkipPreWin();
    Routine CollectBonus(Ref<Square> fromSq);

    int bonusCount = 0;
    // The start of this level took a life, which its win gives back.
    bool lifeTaken = false;

private:
    LevelManager& level;
};

}  // namespace brisklane
