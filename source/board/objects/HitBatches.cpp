#include "board/objects/HitBatches.h"

#include "board/BoardLedger.h"
#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace brisklane {

void HitBatches::OnSquareHit(const Square& square, CellHit hit, const Square* triggerSq, float wait) {
    const Cell trigger = hit.byPowerup && triggerSq ? triggerSq->cell : noCell;
    const auto [batch, isNew] = open.try_emplace(trigger);
    CellHit& known = batch->second.hits[square.cell];
    known.byPowerup |= hit.byPowerup;
    if (known.matchClr < 0 || hit.matchClr >= 0) known.matchClr = hit.matchClr;
    batch->second.closes = Clock::GameTime() + wait;
    if (isNew) level.StartOnBoard(Gather(trigger));
}

Routine HitBatches::Gather(Cell trigger) {
    const Busy busy(*level.ledger, Work::Hits, what);
    for (double rest; (rest = open.at(trigger).closes - Clock::GameTime()) > 0;) co_await Seconds(rest);
    CellHits hits = std::move(open.at(trigger).hits);
    open.erase(trigger);
    try {
        co_await workOff(std::move(hits));
    } catch (...) {
        LogCaught("hits on a large object of the board");
    }
}

}  // namespace brisklane
