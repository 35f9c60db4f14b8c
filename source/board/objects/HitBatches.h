#pragma once

#include <functional>
#include <map>

#include "board/BoardData.h"
#include "board/pieces/Square.h"

namespace brisklane {

struct CellHit {
    // One blast among the hits is enough.
    bool byPowerup = false;
    // The colour of the match; below 0 for none.
    int matchClr = noMatchColor;
};
using CellHits = std::map<Cell, CellHit>;

// Gathers hits that belong together: those of one blast, and those of all matches. An object on several cells then
// feels them as a single one.
class HitBatches {
public:
    using WorkOff = std::function<Routine(CellHits)>;
    // `what` says what happens while hits are awaited or worked off.
    HitBatches(LevelManager& level, const char* what, WorkOff workOff)
        : level(level), what(what), workOff(std::move(workOff)) {}

    // Adds a hit to the batch of its trigger, which stays open for `wait` seconds more.
    void OnSquareHit(const Square& square, CellHit hit, const Square* triggerSq, float wait);
    void Clear() { open.clear(); }

private:
    struct Batch {
        CellHits hits;
        // The step in which the batch is worked off.
        long closes = 0;
    };
    Routine Gather(Cell trigger);

    LevelManager& level;
    const char* const what;
    WorkOff workOff;
    std::map<Cell, Batch> open;
};

}  // namespace brisklane
