#pragma once

#include <optional>
#include <vector>

#include "board/cascade/FallFlight.h"
#include "board/pieces/Square.h"

namespace brisklane {

// Settles the board after a move: lets pieces fall, adds new ones and destroys matches, until nothing changes any more.
class Cascade {
public:
    explicit Cascade(LevelManager& level);

    // Starts a cascade. Does nothing if one is already running.
    void FindMatches();
    // Like `FindMatches`, but first waits for `delay` seconds, and until all breaking pieces are gone.
    Routine FindMatchesPostAllDestroy(float delay);
    // Destroys the matches that a swap has created.
    void CombineAndDestroy();

    // Keeps vines from growing after this move, because one of them was destroyed.
    void PreventThriving() { thrivingBlockDestroyed = true; }

    void Reset();

private:
    void FallAgain();
    Routine Run();
    Routine FallingDown();
    bool HasGaps() const;
    Routine UntilDestroyed();
    Routine LetFall();
    // Moves all pieces to the cells where they will land, and returns the new pieces.
    std::vector<WeakRef<Item>> ComputeFallPaths();
    // Pieces that match. If they form a power-up, one of them is marked to become it, and the others gather at its
    // cell.
    struct Group {
        std::vector<WeakRef<Item>> items;
        std::optional<Coord> formsAt;
    };
    std::vector<Group> GetCombine();
    Routine DestroyMatches();
    // Lets vines take over another cell, at most once per move.
    void Thrive();
    void Settle();

    LevelManager& level;
    FallFlight flight;
    bool running = false;
    bool thrivingBlockDestroyed = false;
    bool isFallPending = false;
    bool leftToRight = false;
    bool destroyed = false;
    int steps = 0;  // passes of this cascade that destroyed something
    int lastMoveIDThriveAttempted = -1;
    int lastItemClrUpdatePlayerOpID = -1;
};

}  // namespace brisklane
