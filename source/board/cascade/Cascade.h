#pragma once

#include <optional>
#include <vector>

#include "board/cascade/FallFlight.h"
#include "board/pieces/Square.h"

namespace brisklane {

// Brings the board to rest after a move: pieces fall, new ones come, matches go, until nothing happens any more.
class Cascade {
public:
    explicit Cascade(LevelManager& level);

    // Only one runs at a time: a second start is harmless.
    void FindMatches();
    // The same after so many seconds, and once everything that breaks has gone.
    Routine FindMatchesPostAllDestroy(float delay);
    // Destroys the matches that a swap made.
    void CombineAndDestroy();

    // The ingredients on the board after the last cascade.
    std::vector<WeakRef<Item>> ingredientList;
    // A thriving block was destroyed in this move: none grows.
    void KeepFromThriving() { thrivingBlockDestroyed = true; }

    void Reset();

private:
    // Cells have become free: pieces may fall there.
    void FallAgain();
    Routine CatchAndLog();
    Routine FallingDown();
    bool HasGaps() const;
    Routine UntilDestroyed();
    Routine LetFall();
    // Moves the pieces to where they will land; gives the new ones.
    std::vector<WeakRef<Item>> ComputeFallPaths();
    // Pieces that match. Where they form a power-up, one of them is marked with it, and the others gather there.
    struct Group {
        std::vector<WeakRef<Item>> items;
        std::optional<Coord> formsAt;
    };
    std::vector<Group> GetCombine();
    Routine DestroyMatches();
    // What spreads takes a cell, once a move.
    void Thrive();
    void Settle();

    LevelManager& level;
    FallFlight flight;
    bool running = false;
    bool thrivingBlockDestroyed = false;
    bool isFallPending = false;
    bool leftToRight = false;
    // The last pass destroyed something.
    bool destroyed = false;
    // Passes of this cascade that did.
    int steps = 0;
    int lastMoveIDThriveAttempted = -1;
    int lastItemClrUpdatePlayerOpID = -1;
};

}  // namespace brisklane
