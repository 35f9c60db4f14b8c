#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/features/SpecialItems.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/new_pieces/NewPieces.h"
#include "board/pieces/PieceLook.h"
#include "board/show/BlastEffects.h"
#include "board/show/Moments.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace brisklane {

namespace {

// In seconds. As long as its picture takes, seen or not.
constexpr double breakTime = 0.22;
constexpr float explosionStart = 0.1f;
constexpr float explosionTime = 0.1f;
// Above these the gardener stops worrying.
constexpr int calmSeconds = 25;
constexpr int calmMoves = 5;

}  // namespace

void Hits::DestroyItem(Item& item, Destruction how) {
    if (!item.Exists() || item.destroying || !item.square) return;
    Square& square = *item.square;
    if (!IsIngredientOrSpecial(item.currentType) && square.CanGoOut() && square.HadAHitInCurrentFall()) return;
    // A power-up outlives the step that made it.
    if (IsTypePowerup(item.currentType) && item.madeAt == level.turn.Now()) return;
    if (!square.DestroyWillRemoveItem()) {
        DestroyBlock(square, {.byPowerup = how.byPowerup,
                              .blastSq = how.blastSq,
                              .blastType = how.blastType,
                              .delay = how.delay,
                              .bSendItemHit = how.sendBlockHit});
        return;
    }
    FixedTime::Start(&item.Object(), DestroyCor(&item, how));
}

Routine Hits::DestroyCor(Ref<Item> piece, Destruction how) {
    Item& item = *piece;  // this ends with it
    item.SetDestroying(true);
    item.LeaveSquare();
    try {
        co_await PlayDestruction(piece, how);
    } catch (...) {
        // The piece goes all the same: the cascade waits for it.
        LogCaught("the destruction of a piece");
    }
    if (!item.destroying) co_return;
    const Ref<Square> last = item.square;
    item.DestroyImmediate();
    if (item.currentType == ItemsTypes::NONE) level.newPieces->generator.colors.CountColor(item.COLOR, -1);
    if (level.gameStatus() != GameState::PreWinAnimations)
        level.score->OnItemDestroyed(item.COLOR, item.currentType, last.Get());
    else if (last)
        level.bonus->PayFor(item.currentType, *last);
}

Routine Hits::PlayDestruction(Ref<Item> piece, Destruction how) {
    Item& item = *piece;
    if (how.delay > 0) co_await Seconds(how.delay);

    const ItemsTypes type = item.currentType;
    const PowerupKind* powerup = FindPowerup(type);
    if (type == ItemsTypes::SPECIAL) {
        const SpecialItems::HitResult hit = level.specials->ProcessSpecialItemHit(item, how.byPowerup, how.matchClr);
        if (hit.bTookHit && (how.sendBlockHit || how.byPowerup))
            DestroyBlock(*item.square, {.byPowerup = how.byPowerup,
                                        .matchClr = how.matchClr,
                                        .blastSq = how.blastSq,
                                        .blastType = how.blastType,
                                        .protectBlock = true});
        if (!hit.destroy) {
            item.SetDestroying(false);
            item.square->Hold(&item);
            co_return;
        }
    } else if (type == ItemsTypes::RAINBOW) {
        if (!item.powerupProcessed) {
            co_await NextFrame();
            co_await level.blasts->DetonateRainbow(piece, how.partner);
        }
    } else {
        if (item.look && type == ItemsTypes::NONE && how.gathersAt)
            item.look->Gather(how.gathersAt->col - item.square->col, how.gathersAt->row - item.square->row);
        else if (item.look)
            item.look->Play("destroy");
        // A propeller takes off with a show of its own.
        if (powerup && type != ItemsTypes::PROPELLER && !item.powerupProcessed) {
            if (powerup->explosion) co_await Seconds(explosionStart);
            level.show->GoesOff(type, item.square->Position());
            if (powerup->explosion) co_await Seconds(explosionTime);
        }
        if (type == ItemsTypes::NONE && level.IsSeen()) {
            if (!how.gathersAt) level.effects->ShowBreak(item.Object().WorldPosition(), item.COLOR);
            if (how.explEffect) level.effects->ShowReplace(item.Object().WorldPosition());
        }
    }

    PayPlusN(item);
    if (how.showScore) level.score->PopupScore(scoreForItem, item.Object().WorldPosition(), item.COLOR);
    if (level.goals->CheckCollectedTarget(item)) item.SetVisible(false);  // a copy flies to the goal
    if (type == ItemsTypes::INGREDIENT) ++level.newPieces->generator.ingredientsGone;
    if (IsTypePowerup(type)) how.byPowerup = true;
    HitSquare(item, how);
    if (!item.powerupProcessed) {
        level.blasts->Fire(item, how.blastType);
        if (how.showScore && powerup)
            level.score->PopupScore(powerup->score, item.Object().WorldPosition(), item.COLOR);
    }
    if (IsTypePowerup(type)) level.score->CountPowerupBlast();

    if (type == ItemsTypes::NONE) co_await Seconds(breakTime);
    if (item.nextType != ItemsTypes::NONE) BecomeNextType(item);
}

void Hits::PayPlusN(Item& item) {
    if (item.plusNVal <= 0) return;
    const int gain = level.specials->CollectPlusN(item);
    if (level.gameStatus() != GameState::Playing) return;
    level.Limit += gain;
    LevelCharacter& character = LevelCharacter::Get();
    const int calm = level.LC.limitType == LIMIT::TIME ? calmSeconds : calmMoves;
    if (level.Limit > calm && character.State() == CharacterState::LessMoveTimeReaction) {
        character.SetState(CharacterState::Idle);
        character.SetPreviousState(CharacterState::Idle);
    }
}

void Hits::HitSquare(const Item& item, const Destruction& how) {
    const bool plain = item.currentType == ItemsTypes::NONE;
    if (!how.sendBlockHit && IsIngredientOrSpecial(item.currentType)) return;
    DestroyBlock(*item.square, {.bDestroyNeighbours = how.sendBlockHit && (plain || IsTypePowerup(item.currentType)),
                                .byPowerup = how.byPowerup,
                                .matchClr = plain ? item.COLOR : how.matchClr,
                                .blastSq = how.blastSq,
                                .blastType = how.blastType,
                                .bSendItemHit = how.sendBlockHit && item.currentType != ItemsTypes::SPECIAL});
}

void Hits::BecomeNextType(const Item& item) {
    Item* made = item.square->GenItem(LevelView::squareHeight, GenFrom::ItemGenConfig);
    if (!made) return;
    made->nextType = item.nextType;
    made->nextPiece = item.nextPiece;
    made->COLOR = item.COLOR;
    made->Object().SetPosition(item.square->Object().Position());
    made->ChangeType(false);
    if (level.gameStatus() == GameState::Playing) made->madeAt = level.turn.Now();
    level.score->OnPowerupFormed(item.nextType, item.Object().WorldPosition());
}

}  // namespace brisklane
