#include "board/pieces/Square.h"

#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/features/Partitions.h"
#include "board/features/TiledRegions.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/moves/MoveCycle.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Log.h"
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

void Square::Init(Cell place, Coord at, CellData& itsData) {
    cell = place;
    col = at.col;
    row = at.row;
    data = &itsData;
    blocks = data->blockCount;
}

Square* Square::GetNeighbor(int colDelta, int rowDelta) const {
    return Level().GetSquare(col + colDelta, row + rowDelta);
}

std::vector<Square*> Square::GetAll4Neighbours() const {
    std::vector<Square*> found;
    for (Coord way : {Coord{0, -1}, Coord{0, 1}, Coord{-1, 0}, Coord{1, 0}})
        if (Square* neighbour = GetNeighbor(way.col, way.row)) found.push_back(neighbour);
    return found;
}
std::vector<Square*> Square::GetAll8Neighbours() const {
    std::vector<Square*> found = GetAll4Neighbours();
    for (Coord way : {Coord{1, -1}, Coord{1, 1}, Coord{-1, -1}, Coord{-1, 1}})
        if (Square* neighbour = GetNeighbor(way.col, way.row)) found.push_back(neighbour);
    return found;
}

Item* Square::GenItem(float raiseToHieght, GenFrom genFrom, int specifiedCol) {
    if (IsNone()) return nullptr;
    if (genFrom == GenFrom::LevelItems && Level().GetLevelItem(cell).type == ItemsTypes::EMPTY) return nullptr;

    SceneObject& object = SceneObject::Create("Item", Object().Parent());
    object.SetPosition(Object().Position() + Vec2{0, raiseToHieght});
    Item& made = object.Add<Item>();
    if (Item* old = item.Get()) {
        LogError(
            "Square is assigned new item while it has an existing item. Curr item:{},{},{}. New item:{},{},{}. [{},{}]",
            static_cast<int>(old->currentType), static_cast<int>(old->nextType), old->COLOR,
            static_cast<int>(made.currentType), static_cast<int>(made.nextType), made.COLOR, col, row);
        old->DestroySceneObject();
    }
    made.square = this;
    made.justCreatedItem = raiseToHieght > 0;
    made.genFrom = genFrom;
    made.specifiedCol = specifiedCol;
    item = &made;

    if (Level().IsSeen()) made.CreateLook();
    return &made;
}

// --- hits

void Square::DestroyBlock(SquareHit hit) {
    if (KindOf(Type()).hit == CellKind::Hit::IsStopped) return;
    if (KindOf(Type()).cagesPiece) --data->blockCount;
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
        const Busy waiting(*Level().moves, &MoveCycle::nSquaresWaitingDestroy);
        co_await Seconds(destroyDelay);
        destroyDelay = 0;
    }
    TakeHit(hit);
}

void Square::TakeHit(SquareHit hit) {
    LevelManager& level = Level();
    if (hit.matchClr == noMatchColor && item) hit.matchClr = item->COLOR;
    Square* blastSq = hit.blastSq.Get();
    level.largeObstacles->OnSquareHit(*this, hit.byPowerup, hit.matchClr, blastSq);
    level.itemGenerators->OnSquareHit(*this, hit.byPowerup, hit.matchClr, blastSq);
    if (hit.bSendItemHit && item && item->currentType == ItemsTypes::SPECIAL) {
        item->DestroyItem({.showScore = false, .byPowerup = hit.byPowerup, .matchClr = hit.matchClr});
        return;
    }

    moveIDLastHit = level.moves->moveID;
    comboIDLastHit = level.moves->combo;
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
    if (blocks > 0) RemoveTopLayer();
    level.propellers->SquareHitCallback(*this);
}

void Square::RemoveTopLayer() {
    LevelManager& level = Level();
    const CellKind& kind = KindOf(Type());
    const int layer = blocks - 1;
    if (kind.score > 0) level.score->PopupScore(kind.score, Position());
    if (kind.layerBroken) kind.layerBroken(level);

    level.effects->ShowShards(kind.ShardsOf(layer), Position());
    SoundBase::PlaySquareDestroySnd(kind.type, layer);
    if (look) look->RemoveTopLayer();

    --blocks;
    if (!kind.cagesPiece) data->blockCount = blocks;
    if (blocks > 0) return;
    SetType(kind.breaksInto);
    if (kind.region.layer) level.regions->OnBlockDestroyed(*this);
    level.goals->CheckCollectedTarget(kind.type, Position());
}

bool Square::HadAHitInCurrentFall() const {
    return moveIDLastHit == Level().moves->moveID && comboIDLastHit == Level().moves->combo;
}

void Square::ClearLastHitMoveID() {
    moveIDLastHit = -1;
    triggerIds.clear();
}

void Square::OnShovelApply() {
    ClearLastHitMoveID();
    for (Square* neighbour : GetAll4Neighbours()) neighbour->ClearLastHitMoveID();
}

void Square::CreateLook(const LevelConfig& text) {
    if (IsNone()) return;
    const Ref<SceneObject> picture = CreateFromTemplate("board/square", &Object());
    look = picture ? picture->Get<SquareLook>() : nullptr;
    if (!look) return;
    // A checkerboard.
    const bool dark = (col + row + (text.maxCols % 2 == 0 ? 1 : 0)) % 2 != 0;
    look->cell->sprite = dark ? "board/cell_b" : "board/cell_a";

    // What the level's text has laid here, as far as it still stands.
    const SquareBlocks& laid = text.levelSquares[cell];
    const int ground = laid.GroundLayers();
    // The layers of a region are drawn with it.
    const CellKind& kind = KindOf(Type());
    const int standing = kind.region.layer ? blocks - kind.layers : blocks;
    for (int layer = 0; layer < standing; ++layer) {
        const bool onGround = layer >= ground;
        const CellKind::Layers& pictures = KindOf(onGround ? laid.obstacle : laid.block).pictures;
        const int number = std::min(onGround ? layer - ground + 1 : layer + 1, pictures.count);
        if (number > 0)
            look->AddLayer(fmt::format("{}{}", pictures.picture, number), onGround ? orderObstacle : orderBlock,
                           layer > (onGround ? ground : 0));
    }
}

void Square::Highlight(Item* itm, bool bCreatedPowerup) {
    // Only a blast has to travel here.
    const float delay = bCreatedPowerup ? 0 : itm ? itm->blastDelay : blastDelay;
    if (look) look->Highlight(delay, bCreatedPowerup);
}

}  // namespace brisklane
