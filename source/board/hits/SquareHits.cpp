/*
 * Applies a hit to a cell: notifies obstacles and generators, hands the hit to an uncaged special
 * piece, breaks partitions, spreads to neighbours and removes one layer. `DestroyBlock` filters
 * hits and calls `TakeHit` at once or after the delay. `TakeHit` calls `DestroyBlock` again for
 * the neighbours, but without `sendBlockHit`, so the spread ends there. For cages, `hitsOnTheWay`
 * rises when a hit is sent and falls when it lands, so both functions must keep counting in step.
 */
#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/cascade/Cascade.h"
#include "board/effects/BoardCues.h"
#include "board/features/Partitions.h"
#include "board/features/TiledRegions.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/pieces/SquareLook.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/FixedTime.h"

namespace brisklane {

namespace {

// True if a hit on a neighbouring cell also hits this cell.
bool IsHitByNeighbours(const Square& square) {
    const CellKind& kind = KindOf(square.Type());
    return kind.isHitByNeighbours ||
           (!kind.cagesPiece && square.item && square.item->currentType == ItemsTypes::SPECIAL);
}

}  // namespace

void Hits::DestroyItemOrBlock(Item* item, Square& square, const Hit& hit) {
    if (item)
        DestroyItem(*item, hit);
    else
        DestroyBlock(square, hit);
}

void Hits::DestroyBlock(Square& square, Hit hit) {
    const CellKind& kind = KindOf(square.Type());
    if (kind.hit == CellKind::Hit::IsStopped) return;
    if (kind.cagesPiece) ++square.Data().hitsOnTheWay;
    // This must be tested before `TakeHit`, which fills in a missing colour from the piece.
    if (hit.blastType == eBlastType::Rainbow && hit.matchClr == noMatchColor) hit.sendBlockHit = false;
    if (hit.delay > 0)
        FixedTime::Start(&square.Object(), TakeHitLater(&square, hit));
    else
        TakeHit(square, hit);
}

Routine Hits::TakeHitLater(WeakRef<Square> square, Hit hit) {
    {
        // The inner block ends this mark with the wait, before the hit lands.
        const Busy busy(*level.activity, Work::Destruction, "a blast is on its way to a cell");
        co_await Seconds(hit.delay);
    }
    TakeHit(*square, hit);
}

void Hits::TakeHit(Square& square, Hit hit) {
    const bool caged = KindOf(square.Type()).cagesPiece;
    if (caged) --square.Data().hitsOnTheWay;
    const WeakRef<Item>& item = square.item;
    if (hit.matchClr == noMatchColor && item) hit.matchClr = item->COLOR;
    Square* blastSq = hit.blastSq.Get();
    level.largeObstacles->OnSquareHit(square, hit.byPowerup, hit.matchClr, blastSq);
    level.itemGenerators->OnSquareHit(square, hit.byPowerup, hit.matchClr, blastSq);
    if (item && !caged && item->currentType == ItemsTypes::SPECIAL) {
        // The cell isn't marked as hit and loses no layer here. If the piece takes a power-up's
        // hit, `PlayDestruction` sends the cell a separate, protected one.
        DestroyItem(*item, {.showScore = false, .byPowerup = hit.byPowerup, .matchClr = hit.matchClr});
        return;
    }

    // Set before the check for ground, so a cell that ignores an indirect hit is marked too.
    square.moveIDLastHit = level.turn.moveID;
    square.comboIDLastHit = level.turn.combo;
    // Ground layers only break from direct hits.
    const bool indirect = hit.blastType == eBlastType::Replace || hit.blastType == eBlastType::neighbour;
    if (indirect && KindOf(square.Type()).IsGround()) return;

    const auto neighbours = square.GetAll4Neighbours();
    if (blastSq) {
        // A wall between two cells breaks once, when the blast has reached both cells.
        square.triggerIds.push_back(blastSq->cell);
        // If a blast from (3, 4) reaches (3, 5) and then (3, 6), the second cell finds (3, 4) in
        // the list of the first, and the wall between them breaks.
        for (Square* neighbour : neighbours)
            if (std::ranges::count(neighbour->triggerIds, blastSq->cell) > 0)
                level.partitions->BreakPartition(&square, neighbour);
    }
    if (hit.sendBlockHit) {
        for (Square* neighbour : neighbours)
            if (IsHitByNeighbours(*neighbour))
                DestroyBlock(*neighbour,
                             {.blastSq = &square, .blastType = eBlastType::neighbour, .matchClr = hit.matchClr});
        for (Square* neighbour : neighbours) level.partitions->BreakPartition(&square, neighbour);
    }
    // An ingredient protects the layers below it, but not its cage.
    const bool isCovered = item && item->currentType == ItemsTypes::INGREDIENT && !KindOf(square.Type()).cagesPiece;
    if (hit.protectBlock || isCovered) return;
    if (square.Blocks() > 0) RemoveTopLayer(square);
    // Also called for cells that have no layers.
    level.propellers->SquareHitCallback(square);
}

void Hits::RemoveTopLayer(Square& square) {
    const CellKind& kind = KindOf(square.Type());
    const Vec2 place = square.Position();
    // Counted from 0: the top one of 3 layers is number 2.
    const int layer = square.Blocks() - 1;
    if (kind.score > 0) level.score->PopupScore(kind.score, place);
    if (kind.IsGround()) --level.goals->TargetBlocks;
    if (kind.spreads) level.cascade->PreventThriving();

    level.cues->ShowLayerBreak(kind.type, layer, place);
    if (square.look) square.look->RemoveTopLayer();

    // A cell with 2 layers keeps its type and stops here with 1 left. Only the last layer counts
    // for the goal.
    if (--square.Data().blockCount > 0) return;
    // Hits that are still on their way count down only if they find a cage when they land, so the
    // counter is cleared along with the type.
    square.Data().hitsOnTheWay = 0;
    square.SetType(SquareTypes::EMPTY);
    if (kind.region.layer) level.regions->OnBlockDestroyed(square);
    level.goals->CheckCollectedTarget(kind.type, place);
}

}  // namespace brisklane
