#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/features/SpecialItems.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/new_pieces/NewPieces.h"
#include "board/pieces/PieceLook.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace brisklane {

namespace {

// In seconds. As long as its picture takes, seen or not.
constexpr double breakTime = 0.22;
constexpr float shakeDelay = 0.1f;
constexpr float explosionStart = 0.1f;
constexpr float explosionTime = 0.1f;
// Above these the gardener stops worrying.
constexpr int calmSeconds = 25;
constexpr int calmMoves = 5;

LevelManager& Level() { return *LevelManager::Instance(); }

bool IsRocketOrBlast(ItemsTypes type) {
    return IsTypeStrippedPowerup(type) || type == ItemsTypes::EXPLOSIVE || type == ItemsTypes::TNT;
}

}  // namespace

void Item::DestroyItem(Destruction how) {
    if (!Exists() || Destroying() || !square) return;
    const Turn& turn = Level().turn;
    const bool caged = !square->CanGoOut();
    if (!IsIngredientOrSpecial(currentType) && !caged && square->HadAHitInCurrentFall()) return;
    // A power-up outlives the step that made it.
    if (IsTypePowerup(currentType) && createdFromNextTypeAtPlayerOpId == turn.playerOpID &&
        createdFromNextTypeAtCombo == turn.combo)
        return;
    if (!square->DestroyWillRemoveItem()) {
        square->DestroyBlock({.byPowerup = how.byPowerup,
                              .blastSq = how.blastSq,
                              .blastType = how.blastType,
                              .bSendItemHit = how.sendBlockHit});
        // Its group gathers without it.
        pwrupFormationCoords = {-1, -1};
        return;
    }
    FixedTime::Start(&Object(), DestroyCor(how));
}

Routine Item::DestroyCor(Destruction how) {
    SetDestroying(true);
    if (square->item == this) square->item = nullptr;
    try {
        co_await PlayDestruction(how);
    } catch (...) {
        // The piece goes all the same: the cascade waits for it.
        LogCaught("the destruction of a piece");
    }
    if (!Destroying()) co_return;
    const Ref<Square> last = square;
    DestroySceneObject();
    LevelManager& level = Level();
    if (currentType == ItemsTypes::NONE) level.newPieces->generator.colors.CountColor(COLOR, -1);
    if (level.gameStatus() != GameState::PreWinAnimations)
        level.score->OnItemDestroyed(COLOR, currentType, last.Get());
    else if (last)
        level.bonus->PayFor(currentType, *last);
}

Routine Item::PlayDestruction(Destruction how) {
    LevelManager& level = Level();
    // The travel time of an earlier blast that only passed counts no more.
    if (!how.blastSq || how.blastType == eBlastType::none) destroyDelay = 0;
    if (const BlastData* blast = level.effects->GetBlastDataFromType(how.blastType))
        destroyDelay += blast->blastDislodgeWait + blast->surroundingDelay;
    if (destroyDelay > 0) {
        co_await Seconds(destroyDelay);
        destroyDelay = 0;
    }

    if (currentType == ItemsTypes::SPECIAL) {
        const SpecialItems::HitResult hit = level.specials->ProcessSpecialItemHit(*this, how.byPowerup, how.matchClr);
        if (hit.bTookHit && (how.sendBlockHit || how.byPowerup))
            square->DestroyBlock({.byPowerup = how.byPowerup,
                                  .matchClr = how.matchClr,
                                  .blastSq = how.blastSq,
                                  .blastType = how.blastType,
                                  .protectBlock = true});
        if (!hit.destroy) {
            blastDislodgePeriod = 0;
            SetDestroying(false);
            square->item = this;
            co_return;
        }
    } else if (currentType == ItemsTypes::RAINBOW) {
        if (!powerupProcessed) {
            co_await NextFrame();
            co_await level.blasts->DetonateRainbow(*this);
        }
    } else {
        if (look && currentType == ItemsTypes::NONE && IsInFormation())
            look->Gather(pwrupFormationCoords.col - square->col, pwrupFormationCoords.row - square->row);
        else if (look)
            look->Play(*how.animName && currentType == ItemsTypes::INGREDIENT ? how.animName : "destroy");
        if (IsRocketOrBlast(currentType) && !powerupProcessed) {
            if (!IsTypeStrippedPowerup(currentType)) {
                co_await Seconds(explosionStart);
                level.effects->ShowExplosion(square->Position(), currentType);
            }
            level.fieldAnim->ShakeGrid(currentType, shakeDelay);
            if (!IsTypeStrippedPowerup(currentType)) co_await Seconds(explosionTime);
        }
        if (currentType == ItemsTypes::NONE && level.IsSeen()) {
            if (!IsInFormation()) level.effects->ShowBreak(Object().WorldPosition(), COLOR);
            if (how.explEffect) level.effects->ShowReplace(Object().WorldPosition());
        }
    }

    PayPlusN();
    if (how.showScore) level.score->PopupScore(scoreForItem, Object().WorldPosition(), COLOR);
    if (level.goals->CheckCollectedTarget(*this)) SetVisible(false);  // a copy flies to the goal
    if (currentType == ItemsTypes::INGREDIENT) ++level.newPieces->generator.ingredientsGone;
    if (IsTypePowerup(currentType)) how.byPowerup = true;
    HitSquare(how);
    if (!powerupProcessed) {
        const int worth = FirePowerup(how.blastType);
        if (how.showScore) level.score->PopupScore(worth, Object().WorldPosition(), COLOR);
    }
    if (IsTypePowerup(currentType)) level.score->CountPowerupBlast();

    if (currentType == ItemsTypes::NONE) co_await Seconds(breakTime);
    if (nextType != ItemsTypes::NONE) BecomeNextType();
}

void Item::PayPlusN() {
    if (plusNIndx < 0) return;
    LevelManager& level = Level();
    const int gain = level.specials->CollectPlusN(*this);
    if (level.gameStatus() != GameState::Playing) return;
    level.Limit += gain;
    LevelCharacter& character = LevelCharacter::Get();
    const int calm = level.LC.limitType == LIMIT::TIME ? calmSeconds : calmMoves;
    if (level.Limit > calm && character.State() == CharacterState::LessMoveTimeReaction) {
        character.SetState(CharacterState::Idle);
        character.SetPreviousState(CharacterState::Idle);
    }
}

void Item::HitSquare(Destruction how) {
    const bool plain = currentType == ItemsTypes::NONE;
    if (!how.sendBlockHit && IsIngredientOrSpecial(currentType)) return;
    square->DestroyBlock({.bDestroyNeighbours = how.sendBlockHit && (plain || IsTypePowerup(currentType)),
                          .byPowerup = how.byPowerup,
                          .matchClr = plain ? COLOR : how.matchClr,
                          .blastSq = how.blastSq,
                          .blastType = how.blastType,
                          .bSendItemHit = how.sendBlockHit && currentType != ItemsTypes::SPECIAL});
}

// Says what it is worth.
int Item::FirePowerup(eBlastType blastType) {
    LevelManager& level = Level();
    switch (currentType) {
        case ItemsTypes::VERTICAL_STRIPPED:
            level.blasts->DestroyVertical(*this, 0, false, blastType);
            return scoreForStripped;
        case ItemsTypes::HORIZONTAL_STRIPPED:
            level.blasts->DestroyHorizontal(*this, 0, false, blastType);
            return scoreForStripped;
        case ItemsTypes::EXPLOSIVE:
            level.blasts->DestroyExplosive(*this, blastType);
            return scoreForExplosive;
        case ItemsTypes::PROPELLER:
            level.propellers->Fire(*this, blastType);
            return scoreForPropeller;
        case ItemsTypes::TNT:
            level.blasts->DestroyTNT(*this);
            return 0;
        case ItemsTypes::RAINBOW:  // has fired already
            return level.gameStatus() == GameState::PreWinAnimations ? scoreForRainbow : 0;
        default:
            return 0;
    }
}

void Item::BecomeNextType() {
    LevelManager& level = Level();
    Item* made = square->GenItem(LevelView::squareHeight, GenFrom::ItemGenConfig);
    if (!made) return;
    made->nextType = nextType;
    made->nextTypeClr = nextTypeClr;
    made->nextTypeSpecialPrefabIndx = nextTypeSpecialPrefabIndx;
    made->nextTypeStartAtLayer = nextTypeStartAtLayer;
    made->COLOR = COLOR;
    made->Object().SetPosition(square->Object().Position());
    made->ChangeType(false);
    if (level.gameStatus() == GameState::Playing) {
        made->createdFromNextTypeAtPlayerOpId = level.turn.playerOpID;
        made->createdFromNextTypeAtCombo = level.turn.combo;
    }
    level.score->OnPowerupFormed(nextType, Object().WorldPosition());
}

void Item::DestroyImmediate() {
    if (square && square->item == this) square->item = nullptr;
    DestroySceneObject();
}

void Item::DestroySceneObject() {
    SetDestroying(false);
    Object().Destroy();
}

}  // namespace brisklane
