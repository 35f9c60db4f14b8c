#pragma once

#include <vector>

#include "board/moves/DoubleTap.h"
#include "board/moves/Drag.h"
#include "board/moves/MoveSequence.h"

namespace brisklane {

class LevelManager;

// The player's touches, and the count and order of one move: swap or tap, matches, cascade.
class MoveCycle {
public:
    explicit MoveCycle(LevelManager& level);

    // --- touches, in the world's units. The level reads the pointer each frame; tests and tutorials may press as well.
    void Press(Vec2 point);
    void MoveTo(Vec2 point);
    void Release(Vec2 point);
    // Drags a piece onto its neighbour, as the player does.
    void Swap(Square& from, Square& to);
    // Fires a power-up.
    void OnDoubleTap(Item& item);
    void Update();
    // The board takes moves for the first time. Until then the last swap is remembered.
    bool HasOpened() const { return opened; }

    // --- the move
    // Input is locked, from the start of a move until the board has settled: while anybody holds a lock.
    bool dragBlocked() const { return nInputLocks > 0; }
    int moveID = 0;
    int playerOpID = 0;
    // Detections with matches in this move.
    int combo = 0;
    Ref<Item> lastDraggedItem;
    Ref<Item> lastSwitchedItem;
    // The player's swaps and taps on this board; tools are not among them.
    MoveSequence played;
    void OnMove(bool bDecrementLimit);
    // Destroys the matches that a swap made.
    void CombineAndDestroy();
    // The groups of matching pieces; those that form a power-up are marked with it.
    std::vector<std::vector<Ref<Item>>> GetCombine();
    // Starts the cascade; harmless while it runs.
    void FindMatches();
    Routine FindMatchDelay();
    Routine FindMatchesPostAllDestroy(float delay);

    // --- who is busy
    int nItemsWaitingDestroy = 0;
    int nSquaresWaitingDestroy = 0;
    // Batches of hits on large obstacles and item generators.
    int nObstacleHits = 0;
    int nGeneratorHits = 0;
    int nInputLocks = 0;
    bool IsAllDestoyFinished() const { return nItemsWaitingDestroy <= 0 && nSquaresWaitingDestroy <= 0; }
    bool IsAllItemsFallDown() const;
    bool IsIngredientFalling() const;
    bool IsFallDownInProgress() const;
    // Large obstacles or item generators work off their hits.
    bool AreObjectsProcessing() const;
    bool IsWaitingToStartFall() const { return waitingToStartFall; }
    // The board rests and may be judged: no move under way, no fall, destruction, flight or busy object.
    bool IsQuiet() const;

    // --- time in the level, in seconds
    float levelTimeSpent = 0;
    float levelTimeSpentExPreWin = 0;

    // For a new board.
    void Reset();
    // Grows with every board: what was busy on an older one counts no more.
    int boardID = 0;

private:
    Item* ItemAt(Vec2 point) const;
    void OpenOnceReady();

    LevelManager& level;
    DoubleTap doubleTap;
    Drag drag;
    bool opened = false;
    bool waitingToStartFall = false;
};

// Counts something as busy while it lives, also when its routine ends early.
class Busy {
public:
    Busy(MoveCycle& moves, int MoveCycle::*counter) : moves(moves), counter(counter), boardID(moves.boardID) {
        ++(moves.*counter);
    }
    ~Busy() {
        if (boardID == moves.boardID) --(moves.*counter);
    }
    Busy(const Busy&) = delete;

private:
    MoveCycle& moves;
    int MoveCycle::*counter;
    int boardID;
};

// Keeps the player's hands off the board while it lives. Whoever goes on with the work takes a lock of its own before
// this one ends.
struct InputLock : Busy {
    explicit InputLock(MoveCycle& moves) : Busy(moves, &MoveCycle::nInputLocks) {}
};

}  // namespace brisklane
