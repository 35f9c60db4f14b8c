/*
 * Merges hits by the cell of their trigger and hands them over once no new hit has extended the
 * wait.
 */
#include "board/objects/HitBatches.h"

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace brisklane {

void HitBatches::OnSquareHit(const Square& square, CellHit hit, const Square* triggerSq, float wait) {
    // Hits without a blast or a trigger share the batch of `noCell`.
    const Cell trigger = hit.byPowerup && triggerSq ? triggerSq->cell : noCell;
    const auto [batch, isNew] = open.try_emplace(trigger);
    CellHit& known = batch->second.hits[square.cell];
    known.byPowerup |= hit.byPowerup;
    // A hit without a match doesn't erase a known match colour.
    if (known.matchClr < 0 || hit.matchClr >= 0) known.matchClr = hit.matchClr;
    batch->second.closes = FixedTime::Now() + FixedTime::StepsIn(wait);
    if (isNew) level.StartOnBoard(Gather(trigger));
}

Routine HitBatches::Gather(Cell trigger) {
    const Busy busy(*level.activity, Work::Hits, what);
    while (FixedTime::Now() < open.at(trigger).closes) co_await NextFrame();
    // Take the batch out before processing, so that a hit during that time opens a new one.
    CellHits hits = std::move(open.at(trigger).hits);
    open.erase(trigger);
    try {
        co_await processBatch(std::move(hits));
    } catch (...) {
        LogCurrentException("hitting a large object on the board");
    }
}

}  // namespace brisklane
