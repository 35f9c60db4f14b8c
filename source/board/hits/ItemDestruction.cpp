/*
 * Takes a piece off the board and settles what follows: points, goals, the hit on its cell, the
 * blast of a power-up and the piece that replaces it. `DestroyItem` decides whether the hit counts
 * and starts `DestroyCor`, which flags the piece, waits for `PlayDestruction` and then removes the
 * piece. The hit passes on to the cell through `DestroyBlock`, which can lead back here if the
 * cell holds a special piece. The `destroying` flag connects the steps: it turns away further
 * hits, and a special piece that survives clears it.
 */
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/BoardCues.h"
#include "board/features/SpecialItems.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/new_pieces/NewPieces.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace brisklane {

// In seconds. The time is the same if the board isn't rendered.
constexpr double breakTime = 0.22;
constexpr float explosionStart = 0.1f;
constexpr float explosionTime = 0.1f;
// Above these limits, the gardener stops worrying.
constexpr int calmSeconds = 25;
constexpr int calmMoves = 5;

void Hits::DestroyItem(Item& item, Hit hit) {
    if (!item.Exists() || item.destroying || !item.square) return;
    Square& square = *item.square;
    // Ingredients and special pieces are exempt from this check, so several hits in one step can
    // reach them.
    if (!IsIngredientOrSpecial(item.currentType) && square.CanGoOut() && square.HadAHitInCurrentFall()) return;
    // A power-up can't be destroyed in the step that created it.
    if (IsTypePowerup(item.currentType) && item.madeAt == level.turn.Now()) return;
    if (!square.DestroyWillRemoveItem()) {
        hit.sendBlockHit = false;  // the neighbours aren't hit
        DestroyBlock(square, hit);
        return;
    }
    FixedTime::Start(&item.Object(), DestroyCor(&item, hit));
}

Routine Hits::DestroyCor(WeakRef<Item> piece, Hit hit) {
    Item& item = *piece;  // safe: this coroutine ends with the piece
    item.SetDestroying(true);
    // `item.square` still has to point to the cell after this call, because the hit, the blast and
    // the return of a surviving piece use it.
    item.LeaveSquare();
    try {
        co_await PlayDestruction(piece, hit);
    } catch (...) {
        // Remove the piece anyway, because the cascade waits for it.
        LogCurrentException("destroying a piece");
    }
    // A special piece that survived has cleared the flag and is back in its cell, so it must not
    // be removed.
    if (!item.destroying) co_return;
    const WeakRef<Square> last = item.square;
    item.DestroyImmediate();
    if (level.gameStatus() != GameState::PreWinAnimations)
        level.score->OnItemDestroyed(item.COLOR, item.currentType, last.Get());
    else if (last)
        level.bonus->PayFor(item.currentType, *last);
}

Routine Hits::PlayDestruction(WeakRef<Item> piece, Hit hit) {
    Item& item = *piece;
    if (hit.delay > 0) co_await Seconds(std::exchange(hit.delay, 0));  // the cell must not wait a second time

    const ItemsTypes type = item.currentType;
    const PowerupKind* powerup = FindPowerup(type);
    if (type == ItemsTypes::SPECIAL) {
        const SpecialItems::HitResult result = level.specials->ProcessSpecialItemHit(item, hit.byPowerup, hit.matchClr);
        // The piece has taken the hit, so `protectBlock` keeps the cell's layers. `sendBlockHit`
        // isn't passed on either, which spares the neighbours.
        if (result.bTookHit && (hit.sendBlockHit || hit.byPowerup))
            DestroyBlock(*item.square, {.byPowerup = hit.byPowerup,
                                        .blastSq = hit.blastSq,
                                        .blastType = hit.blastType,
                                        .matchClr = hit.matchClr,
                                        .protectBlock = true});
        if (!result.destroy) {
            // Undoes what `DestroyCor` did at its start, and skips all steps below.
            item.SetDestroying(false);
            item.square->SetItem(&item);
            co_return;
        }
    } else if (type == ItemsTypes::RAINBOW) {
        if (!item.powerupProcessed) {
            co_await NextFrame();
            co_await level.blasts->DetonateRainbow(piece, hit.partner);
        }
    } else {
        // The offset is in cells: a piece at column 2, row 5 that gathers at column 4, row 5 gets
        // (2, 0).
        if (item.look && type == ItemsTypes::NONE && hit.gathersAt)
            item.look->Gather(hit.gathersAt->col - item.square->col, hit.gathersAt->row - item.square->row);
        else if (item.look)
            item.look->Play("destroy");
        // Propellers have their own effect when they take off.
        if (powerup && type != ItemsTypes::PROPELLER && !item.powerupProcessed) {
            // With both pauses, such a power-up waits 0.1 + 0.1 = 0.2 seconds before it hits its
            // cell and fires.
            if (powerup->explosion) co_await Seconds(explosionStart);
            level.cues->ShowExplosion(type, item.square->Position());
            if (powerup->explosion) co_await Seconds(explosionTime);
        }
        if (type == ItemsTypes::NONE && level.IsRendered()) {
            if (!hit.gathersAt) level.effects->ShowBreak(item.Object().WorldPosition(), item.COLOR);
            if (hit.explEffect) level.effects->ShowReplace(item.Object().WorldPosition());
        }
    }

    PayPlusN(item);
    if (hit.showScore) level.score->PopupScore(scoreForItem, item.Object().WorldPosition(), item.COLOR);
    if (level.goals->CheckCollectedTarget(item)) item.SetVisible(false);  // a copy flies to the goal
    if (type == ItemsTypes::INGREDIENT) ++level.newPieces->generator.ingredientsGone;
    // From here on, the hit counts as that of a power-up, even if a plain match set it off.
    // Obstacles and generators are told so through the cell.
    if (IsTypePowerup(type)) hit.byPowerup = true;
    HitSquare(item, hit);
    if (!item.powerupProcessed) {
        level.blasts->Fire(item, hit.blastType);
        if (hit.showScore && powerup)
            level.score->PopupScore(powerup->score, item.Object().WorldPosition(), item.COLOR);
    }
    if (IsTypePowerup(type)) level.score->CountPowerupBlast();

    // The cell was already hit above. Only the removal of a plain piece and the creation of its
    // successor wait for these 0.22 seconds.
    if (type == ItemsTypes::NONE) co_await Seconds(breakTime);
    if (item.nextType != ItemsTypes::NONE) BecomeNextType(item);
}

void Hits::PayPlusN(Item& item) {
    if (item.plusNVal <= 0) return;
    // The gain is collected in every state, but extends the limit only during play.
    const int gain = level.specials->CollectPlusN(item);
    if (level.gameStatus() != GameState::Playing) return;
    level.Limit += gain;
    LevelCharacter& character = LevelCharacter::Get();
    const int calm = level.LC.limitType == LIMIT::TIME ? calmSeconds : calmMoves;
    // The comparison is strict: with limited moves, a gain from 4 to 7 calms her, but one from 2
    // to 5 doesn't.
    if (level.Limit > calm && character.State() == CharacterState::LessMoveTimeReaction) {
        character.SetState(CharacterState::Idle);
        character.SetPreviousState(CharacterState::Idle);
    }
}

void Hits::HitSquare(const Item& item, Hit hit) {
    // The exchange clears the flag while testing it, so the hit reaches the piece's own cell but
    // doesn't spread from there.
    if (IsIngredientOrSpecial(item.currentType) && !std::exchange(hit.sendBlockHit, false)) return;
    // A plain piece passes on its own colour, whatever colour the hit arrived with.
    if (item.currentType == ItemsTypes::NONE) hit.matchClr = item.COLOR;
    DestroyBlock(*item.square, hit);
}

void Hits::BecomeNextType(const Item& item) {
    Item* made = item.square->GenItem(0, GenFrom::ItemGenConfig);
    if (!made) return;
    made->nextType = item.nextType;
    made->nextPiece = item.nextPiece;
    made->COLOR = item.COLOR;
    made->ChangeType(false);
    if (level.gameStatus() == GameState::Playing) made->madeAt = level.turn.Now();
    level.score->OnPowerupFormed(item.nextType, item.Object().WorldPosition());
}

}  // namespace brisklane
