/*
 * Follows a finger from press to swipe, and carries out the swap of two neighbouring pieces.
 * MoveTo picks the direction and either starts the swap or, while moves are still locked, stores
 * it for StartEarlySwap. SwitchDirection checks both cells and starts Swap as a routine on the
 * board, which runs SwapPieces through test, animation, move count and destruction. While
 * `switching` is set, new presses and movements are ignored and End leaves the drag alone, until
 * Reset clears it.
 */
#include "board/moves/Drag.h"

#include "board/BoardActivity.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/blasts/Combinations.h"
#include "board/boosters/BoosterEffects.h"
#include "board/boosters/Boosters.h"
#include "board/cascade/Cascade.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/BoardCues.h"
#include "board/effects/Show.h"
#include "board/goals/Score.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/moves/MoveInput.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

// The distance that turns a drag into a swipe, in world units.
constexpr float minSwipeDelta = 0.3f;
constexpr float swapTime = 0.2f;
constexpr float draggedScale = 1.4f;
constexpr float switchedScale = 0.6f;
constexpr int onTop = 10;
constexpr float handDelay = 0.5f;
// Seconds until the pieces fall, because two pinwheels clear the board in a wave.
constexpr float fallAfterRainbows = 1;

void Shake(Item& piece) {
    if (piece.look) piece.look->Play("held");
}

}  // namespace

void Drag::Begin(Item& dragged, Vec2 point) {
    // A running swap still reads `direction` and resets the drag at its end, so a new press must
    // not replace them.
    if (switching) return;
    item = &dragged;
    start = point;
    direction = {};
}

bool Drag::MoveTo(Vec2 point) {
    // A press yields one swipe at most, because the first direction stays until the next Begin or
    // Reset.
    if (!item || switching || IsSwiped()) return false;
    const Vec2 offset = point - start;
    const float x = std::abs(offset.x), y = std::abs(offset.y);
    // The longer axis wins. An offset of (0.5, 0.2) means right, and (0.1, -0.4) means down. An
    // exact diagonal waits for more movement.
    if (std::max(x, y) <= minSwipeDelta || x == y) return false;
    // Rows count downwards, but the y axis points upwards.
    const Coord towards = x > y ? Coord{offset.x > 0 ? 1 : -1, 0} : Coord{0, offset.y > 0 ? -1 : 1};
    if (level.moves->IsUnlocked()) {
        SwitchDirection(towards);
    } else {
        direction = towards;
        // Types finds the neighbour through `direction`, so the direction has to be set first.
        swipedTypes = Types();
    }
    return true;
}

void Drag::End() {
    const bool waits = IsSwiped() && !level.moves->IsUnlocked();
    if (!switching && !waits) Reset();
}

void Drag::StartEarlySwap() {
    if (!item || !IsSwiped()) return;
    // Drop the swap if the pieces have changed. Otherwise it could fire a power-up that appeared in the meantime.
    if (Types() != swipedTypes) return Reset();
    SwitchDirection(direction);
}

// Needs a live `item`. An empty cell or a missing neighbour gives NONE as the second type.
std::pair<ItemsTypes, ItemsTypes> Drag::Types() const {
    const Square* target = item->square ? item->square->GetNeighbor(direction.col, direction.row) : nullptr;
    return {item->currentType, target && target->item ? target->item->currentType : ItemsTypes::NONE};
}

void Drag::Reset() {
    item = nullptr;
    direction = {};
    switching = false;
}

void Drag::SwitchDirection(Coord towards) {
    direction = towards;
    const Square* target = item->square ? item->square->GetNeighbor(towards.col, towards.row) : nullptr;
    const auto isCaged = [](const Square* square) { return square && square->item && !square->CanGoOut(); };
    const bool caged = isCaged(item->square.Get()) || isCaged(target);
    if (caged) SoundBase::PlayOneShot(AudioClip("wire_pull"));
    const bool free = target && !caged && (target->item || target->CanGoInto());
    // A target beyond the board, or one that is none, is neither free nor blocked, so the drag
    // ends without a sound or a shake. An empty cell that can't be entered counts as blocked.
    const bool blocked = target && !free && !target->IsNone();
    if (blocked && !caged) SoundBase::PlayOneShot(&SoundBase::hitPartition);
    if (caged || blocked) Shake(*item);
    // Whether the player can move is checked only after the feedback, so cages and walls respond
    // even while the board is busy.
    if (!free || !level.activity->CanPlayerMove()) {
        Reset();
        return;
    }
    // Set before the routine starts, so that it can't overwrite the Reset at the end of Swap.
    switching = true;
    level.StartOnBoard(Swap());
}

// Catches failures so that Reset runs in any case. Otherwise `switching` would stay set and Begin
// would ignore further presses.
Routine Drag::Swap() {
    try {
        co_await SwapPieces();
    } catch (...) {
        LogCurrentException("swapping pieces");
        level.cascade->FindMatches();  // settles the board and lets the player move again
    }
    Reset();
}

bool Drag::IsAllowed(const Square& from, const Square& to) const {
    if (!level.Board().CanItemMove(from.cell, to.cell)) return false;
    // The tutorial is only asked about two pieces, so a move into an empty cell skips it.
    return !to.item || LevelTutorial::Get().AllowsSwap(*from.item, *to.item);
}

Routine Drag::BringHand(Vec2 from, Vec2 to) {
    // OnMove skips this counter when the hand is used, so it is raised here.
    ++level.turn.playerOpID;
    ++level.boosters->nBoostUsed[BoostType::Hand];
    const Tool& tool = BoosterEffects::ToolOf(BoostType::Hand);
    const bool comes = LevelCharacter::Get().Interrupt(*tool.startAction) > 0;
    level.boosters->UnLockBoosts();
    if (comes) co_await Seconds(BoosterEffects::bringingTime);
    SoundBase::PlayOneShot(tool.sound);
    if (const auto shown = level.effects->PlayEffect(tool.effect, from, handDelay + swapTime))
        Tween::MoveWorld(*shown, to, swapTime, {.delay = handDelay});
    // Waits for the delay but not for the glide. The tween starts after the same 0.5 seconds and
    // lasts as long as the swap, so the hand travels along with the pieces.
    co_await Seconds(handDelay);
}

void Drag::ReturnHand() { LevelCharacter::Get().Interrupt(*BoosterEffects::ToolOf(BoostType::Hand).endAction); }

// Relies on SwitchDirection having checked that the piece has a square and a neighbour in this
// direction. A forbidden swap ends before the board is marked as busy, and a refused one ends
// before any cell changes.
Routine Drag::SwapPieces() {
    Square& from = *item->square;
    Square& to = *from.GetNeighbor(direction.col, direction.row);
    if (!IsAllowed(from, to)) {
        SoundBase::PlayOneShot(&SoundBase::hitPartition);
        Shake(*item);
        co_return;
    }
    // Lives until the routine ends, and so covers all the waits below.
    const Busy busy(*level.activity, Work::Move, "two pieces are being swapped");
    // Local copies, because Reset may clear `item` during a wait. They are weak, because the
    // pieces may be destroyed before the routine ends.
    const WeakRef<Item> dragged = item;
    const WeakRef<Item> switched = to.item;
    const bool hand = level.boosters->ActivatedBoost() == BoostType::Hand;
    // Don't use up the hand to swap two equal pieces, because the board would look the same.
    const bool wasted =
        hand && switched && switched->currentType == dragged->currentType && switched->COLOR == dragged->COLOR;
    const bool accepted =
        !wasted &&
        TestSwap(level.Board(), from.cell, to.cell, hand, BoardRules::Now().alwaysDetonateRainbowOnSwitch).accepted;
    // The tutorial hears about refused swaps too, but not about those that IsAllowed stops.
    LevelTutorial::Get().OnItemSwaped();
    if (!accepted) {
        RejectSwap(*dragged, switched.Get());
        co_return;
    }
    if (hand) co_await BringHand(from.Position(), to.Position());

    level.cues->Play(BoardCue::PiecesSwap, Lerp(from.Position(), to.Position(), 0.5f));
    // Assign the pieces to their new cells now. Their images follow.
    to.SetItem(dragged);
    from.SetItem(switched);
    co_await AnimateSwap(dragged, switched, from.Object().Position(), to.Object().Position());
    level.moves->OnMove(!hand);
    if (!hand) level.moves->played.moves.push_back({.from = {from.col, from.row}, .to = {to.col, to.row}});
    if (hand) {
        level.boosters->SetActivatedBoost(BoostType::None);
        ReturnHand();
    }
    level.turn.lastDraggedItem = dragged;
    level.turn.lastSwitchedItem = switched;
    // These flags are taken before CombineAndDestroy, because the pieces and their types may be
    // gone afterwards.
    const bool firstFires = IsTypePowerup(dragged->currentType);
    const bool bothFire = firstFires && switched && IsTypePowerup(switched->currentType);
    const bool rainbows =
        bothFire && dragged->currentType == ItemsTypes::RAINBOW && switched->currentType == ItemsTypes::RAINBOW;
    // This may already destroy a special piece that was dragged next to the match.
    level.cascade->CombineAndDestroy();
    // The hand lets power-ups trade places without running their combination.
    if (!hand) {
        // `bothFire` dates from before the destruction, so the switched piece is checked again.
        if (bothFire && switched) {
            co_await AnimateMerge(switched, to.Object().Position());
            level.score->OnPowerupComboDetonated();
        }
        if (dragged) level.combinations->Run(*dragged, switched.Get());
    }
    if (rainbows && !hand)
        level.StartOnBoard(level.cascade->FindMatchesPostAllDestroy(fallAfterRainbows));
    else
        level.cascade->FindMatches();
    if (firstFires)
        LevelCharacter::Get().SetState(bothFire ? CharacterState::ComboReaction : CharacterState::PowerupBlastReaction);
}

void Drag::RejectSwap(Item& dragged, Item* switched) {
    SoundBase::PlayOneShot(&SoundBase::wrongMatch);
    const auto nudge = [](Item* piece, Coord towards) {
        if (!piece || !piece->look) return;
        piece->look->Play(towards.col < 0   ? "wrongMatchL"
                          : towards.col > 0 ? "wrongMatchR"
                          : towards.row < 0 ? "wrongMatchU"
                                            : "wrongMatchD");
    };
    nudge(&dragged, direction);
    // The pieces are nudged towards each other. For a drag to the right, the dragged one plays
    // "wrongMatchR" and the other "wrongMatchL".
    nudge(switched, {-direction.col, -direction.row});
    // Puts the hand away unused, since only BringHand counts it as used.
    if (level.boosters->ActivatedBoost() == BoostType::Hand) {
        level.boosters->UnCheckBoost();
        ReturnHand();
    }
}

Routine Drag::AnimateSwap(WeakRef<Item> dragged, WeakRef<Item> switched, Vec2 from, Vec2 to) {
    if (dragged->look) dragged->look->Raise(onTop);
    {
        // The inner scope ends the show before the exact final positions and scales are set below,
        // so no late frame can overwrite them.
        const Show show(level, [=](float time) {
            // After 0.1 of the 0.2 seconds this is 0.5. The limit of 1 keeps a late frame from
            // overshooting.
            const float fraction = std::min(time / swapTime, 1.0f);
            const auto pose = [fraction](const WeakRef<Item>& piece, Vec2 start, Vec2 end, float halfWay) {
                if (!piece) return;
                piece->Object().SetPosition(Util::SlerpC(start, end, fraction));
                piece->Object().SetScale(Util::Lerp(1, halfWay, 1, fraction));
            };
            pose(dragged, from, to, draggedScale);
            pose(switched, to, from, switchedScale);
        });
        co_await Seconds(swapTime);
    }
    if (dragged->look) dragged->look->Raise(-onTop);
    dragged->Object().SetPosition(to);
    dragged->Object().SetScale(1);
    if (switched) {
        switched->Object().SetPosition(from);
        switched->Object().SetScale(1);
    }
}

Routine Drag::AnimateMerge(WeakRef<Item> switched, Vec2 to) {
    SoundBase::PlayOneShot(&SoundBase::consume);
    // The starting point is read once, when the lambda is created, so the switched piece must
    // exist then. Each later call checks it again, because it may vanish on the way.
    const Show show(level, [=, from = switched->Object().Position()](float time) {
        if (switched) switched->Object().SetPosition(Lerp(from, to, std::min(time / swapTime, 1.0f)));
    });
    co_await Seconds(swapTime);
}

}  // namespace brisklane
