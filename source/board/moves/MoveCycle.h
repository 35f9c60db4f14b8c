#pragma once

#include "board/moves/DoubleTap.h"
#include "board/moves/Drag.h"
#include "board/moves/MoveSequence.h"

namespace brisklane {

// The player's touches, and what a move counts for.
class MoveCycle {
public:
    explicit MoveCycle(LevelManager& level);

    // --- touches, in the world's units. The level reads the pointer each frame; tests and tutorials may press as well.
    void Press(Vec2 point);
    void MoveTo(Vec2 point);
    void Release(Vec2 point);
    // Drags a piece onto its neighbour, as the player does.
    void Swap(Square& from, Square& to);
    void OnDoubleTap(Item& item);
    void Update();
    // The board takes moves for the first time. Until then the last swap is remembered.
    bool HasOpened() const { return opened; }

    // A move of the player has begun; tools cost none of the limit.
    void OnMove(bool bDecrementLimit);
    // The player's swaps and taps on this board; tools are not among them.
    MoveSequence played;

    // --- time in the level, in seconds
    float levelTimeSpent = 0;
    float levelTimeSpentExPreWin = 0;

    void Reset();

private:
    Item* ItemAt(Vec2 point) const;
    // Whether the player may touch the pieces now.
    bool TakesMoves() const;
    void OpenOnceReady();

    LevelManager& level;
    DoubleTap doubleTap;
    Drag drag;
    bool opened = false;
};

}  // namespace brisklane
