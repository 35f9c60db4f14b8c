#pragma once

#include "board/pieces/Square.h"
#include "game/BoostType.h"

namespace brisklane {

class LevelManager;

// What the tools do to the board: the shovel digs up one cell, lines are cleared cell by cell, stars fall around a
// cell. Each ends with the cascade. The hand is a swap, which the drag carries out.
class BoosterEffects {
public:
    explicit BoosterEffects(LevelManager& level) : level(level) {}

    // Locks the input until the board has settled. The tool is spent once its work begins.
    void Start(BoostType kind, Square& target);

private:
    Routine Run(BoostType kind, Ref<Square> target);
    Routine Work(BoostType kind, Ref<Square> target);
    Routine Dig(Ref<Square> target);
    Routine ClearLine(BoostType kind, Ref<Square> target);
    Routine MeteorShower(Ref<Square> target);
    Routine Meteor(Ref<Square> target, bool fromRight);
    void Hit(Square& square, Square* centre);

    LevelManager& level;
    int nMeteorsActive = 0;
};

}  // namespace brisklane
