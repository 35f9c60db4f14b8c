#pragma once

#include "board/moves/DoubleTap.h"
#include "board/moves/Drag.h"
#include "board/moves/MoveSequence.h"

namespace brisklane {

// Handles the player's touches, and counts the moves.
class MoveInput {
public:
    explicit MoveInput(LevelManager& level);

    // --- touches, in world units. The level forwards the pointer in each frame. Tests and tutorials may call these
    // functions too.
    void Press(Vec2 point);
    void MoveTo(Vec2 point);
    void Release(Vec2 point);
    // Drags a piece onto its neighbour, like the player.
    void Swap(Square& from, Square& to);
    void OnDoubleTap(Item& item);
    void Update();
    // True once the player can move for the first time. If the player swipes earlier, the last swap is carried out
    // then.
    bool IsUnlocked() const { return unlocked; }

    // Called when the player's move has begun. `bDecrementLimit` is false for tools, because they don't cost a move.
    void OnMove(bool bDecrementLimit);
    // The player's swaps and taps on this board, without tools.
    MoveSequence played;

    // --- seconds spent in the level
    float levelTimeSpent = 0;
    float levelTimeSpentExPreWin = 0;

    void Reset();

private:
    Item* ItemAt(Vec2 point) const;
    bool AcceptsMoves() const;
    void UnlockOnceReady();

    LevelManager& level;
    DoubleTap doubleTap;
    Drag drag;
    bool unlocked = false;
};

}  // namespace brisklane
