#include "board/BoardLedger.h"
#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/cascade/Cascade.h"
#include "board/features/Partitions.h"
#include "board/features/TiledRegions.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/pieces/SquareLook.h"
#include "board/propellers/PropellerManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

LevelManager& Level() { return *LevelManager::Instance(); }

// Takes part in the hits of its neighbours.
bool HearsNeighbours(const Square& square) {
    const CellKind& kind = KindOf(square.Type());
    return kind.hearsNeighbours || (!kind.cagesPiece && square.item && square.item->currentType == ItemsTypes::SPECIAL);
}

}  // namespace

void Square::DestroyBlock(SquareHit hit) {
    if (KindOf(Type()).hit == CellKind::Hit::IsStopped) return;
    if (KindOf(Type()).cagesPiece) ++data->hitsOnTheWay;
    if (hit.blastType == eBlastType::Rainbow && hit.matchClr == noMatchColor) hit.bDestroyNeighbours = false;
    if (hit.bSendItemHit) UpdateBlastParams(hit);
    if (destroyDelay > 0)
        StartRoutine(TakeHitLater(hit));
    else
        TakeHit(hit);
}

void Square::UpdateBlastParams(const SquareHit& hit) {
    blastDelay = 0;
    const Square* centre = hit.blastSq.Get();
    if (hit.blastType == eBlastType::none || !centre) return;
    const BlastData* blast = Level().effects->GetBlastDataFromType(hit.blastType);
    if (!blast) return;
    if (blast->speed > 0) blastDelay = Distance(Position(), centre->Position()) / blast->speed;
    destroyDelay = blastDelay + blast->blastDislodgeWait + blast->surroundingDelay;
}

Routine Square::TakeHitLater(SquareHit hit) {
    {
        const Busy busy(*Level().ledger, Work::Destruction, "a blast is on its way to a cell");
        co_await Seconds(destroyDelay);
        destroyDelay = 0;
    }
    TakeHit(hit);
}

void Square::TakeHit(SquareHit hit) {
    LevelManager& level = Level();
    if (KindOf(Type()).cagesPiece) --data->hitsOnTheWay;
    if (hit.matchClr == noMatchColor && item) hit.matchClr = item->COLOR;
    Square* blastSq = hit.blastSq.Get();
    level.largeObstacles->OnSquareHit(*this, hit.byPowerup, hit.matchClr, blastSq);
    level.itemGenerators->OnSquareHit(*this, hit.byPowerup, hit.matchClr, blastSq);
    if (hit.bSendItemHit && item && item->currentType == ItemsTypes::SPECIAL) {
        item->DestroyItem({.showScore = false, .byPowerup = hit.byPowerup, .matchClr = hit.matchClr});
        return;
    }

    moveIDLastHit = level.turn.moveID;
    comboIDLastHit = level.turn.combo;
    // Background layers only break from direct hits.
    const bool indirect = hit.blastType == eBlastType::Replace || hit.blastType == eBlastType::neighbour;
    if (indirect && KindOf(Type()).IsGround()) return;

    if (blastSq) {
        // A wall between two cells breaks once, when the blast has reached both.
        triggerIds.push_back(blastSq->cell);
        for (Coord way : {Coord{-1, 0}, Coord{0, -1}, Coord{1, 0}, Coord{0, 1}}) {
            Square* neighbour = GetNeighbor(way.col, way.row);
            if (neighbour && std::ranges::count(neighbour->triggerIds, blastSq->cell) > 0)
                level.partitions->BreakPartition(this, neighbour);
        }
    }
    if (hit.bDestroyNeighbours) {
        for (Square* neighbour : GetAll4Neighbours())
            if (HearsNeighbours(*neighbour))
                neighbour->DestroyBlock({.matchClr = hit.matchClr,
                                         .blastSq = this,
                                         .blastType = eBlastType::neighbour,
                                         .bSendItemHit = true});
        for (Coord way : {Coord{-1, 0}, Coord{0, -1}, Coord{1, 0}, Coord{0, 1}})
            level.partitions->BreakPartition(this, GetNeighbor(way.col, way.row));
    }
    // An ingredient protects what lies under it, but not its cage.
    const bool isCovered = item && item->currentType == ItemsTypes::INGREDIENT && !KindOf(Type()).cagesPiece;
    if (hit.protectBlock || isCovered) return;
    if (Blocks() > 0) RemoveTopLayer();
    level.propellers->SquareHitCallback(*this);
}

void Square::RemoveTopLayer() {
    LevelManager& level = Level();
    const CellKind& kind = KindOf(Type());
    const int layer = Blocks() - 1;
    if (kind.score > 0) level.score->PopupScore(kind.score, Position());
    if (kind.IsGround()) --level.goals->TargetBlocks;
    if (kind.spreads) level.cascade->KeepFromThriving();

    level.effects->ShowShards(kind.ShardsOf(layer), Position());
    SoundBase::PlaySquareDestroySnd(kind.type, layer);
    if (look) look->RemoveTopLayer();

    if (--data->blockCount > 0) return;
    data->hitsOnTheWay = 0;
    SetType(kind.breaksInto);
    if (kind.region.layer) level.regions->OnBlockDestroyed(*this);
    level.goals->CheckCollectedTarget(kind.type, Position());
}

}  // namespace brisklane
