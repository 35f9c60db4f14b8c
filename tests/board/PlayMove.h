/*
 * Turns a found move into input calls: a swap when it names two squares, else a press and release
 * on one.
 */
#pragma once

#include "board/LevelManager.h"
#include "board/matching/MoveFinder.h"
#include "board/moves/MoveInput.h"

namespace brisklane {

// Makes a move that `FindMove` has returned, like a player.
inline void PlayMove(LevelManager& level, const PossibleMove& move) {
    MoveInput& moves = *level.moves;
    // `items` must not be empty, as front() is read before any case is chosen.
    Square& first = *level.GetSquare(move.items.front());
    if (move.xSq != noCell) {
        moves.Swap(*level.GetSquare(move.oSq), *level.GetSquare(move.xSq));
    } else if (move.items.size() > 1) {
        moves.Swap(first, *level.GetSquare(move.items[1]));
    } else {
        moves.Press(first.Position());
        moves.Release(first.Position());
    }
}

}  // namespace brisklane
