#pragma once

#include <functional>
#include <map>

#include "board/BoardData.h"
#include "board/pieces/Square.h"

namespace brisklane {

struct CellHit {
    // True if at least one of the hits was a blast.
    bool byPowerup = false;
    // The colour of the match, or a negative number if there was none.
    int matchClr = noMatchColor;
};
using CellHits = std::map<Cell, CellHit>;

// Collects hits that belong together: all hits of one blast, or those of all matches. An object on several cells then
// treats them as a single hit.
class HitBatches {
public:
    using ProcessBatch = std::function<Routine(CellHits)>;
    // `what` describes the work for logs. `processBatch` is called with each complete batch.
    HitBatches(LevelManager& level, const char* what, ProcessBatch processBatch)
        : level(level), what(what), processBatch(std::move(processBatch)) {}

    // Adds a hit to the batch of its trigger, and keeps this batch open for another `wait` seconds.
    void OnSquareHit(const Square& square, CellHit hit, const Square* triggerSq, float wait);
    void Clear() { open.clear(); }

private:
    struct Batch {
        CellHits hits;
        // The time step in which the batch is complete.
        long closes = 0;
    };
    Routine Gather(Cell trigger);

    LevelManager& level;
    const char* const what;
    ProcessBatch processBatch;
    std::map<Cell, Batch> open;
};

}  // namespace brisklane
