/*
 * Passes touches on to a Drag for swaps and a DoubleTap for taps, and counts the moves that
 * result. Until the board unlocks, a press can only begin a drag, whose swipe is kept and started
 * at the unlocking. After that, a touch has to get past the game status, the activity on the board
 * and the limit. Swaps come back from Drag into OnMove, and double taps call it here, so both are
 * counted in the same way.
 */
#include "board/moves/MoveInput.h"

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "board/cascade/Cascade.h"
#include "board/features/Conveyors.h"
#include "board/goals/Score.h"
#include "board/hints/AI.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/new_pieces/NewPieces.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// Seconds between a tap and the fall.
constexpr float fallAfterTap = 0.5f;
// With this number of moves left, the gardener starts to worry.
constexpr int fewMoves = 5;

MoveInput::MoveInput(LevelManager& level) : level(level), drag(level) {}

// --- touches

Item* MoveInput::ItemAt(Vec2 point) const {
    const Square* square = level.SquareAt(point);
    return square ? square->item.Get() : nullptr;
}

bool MoveInput::AcceptsMoves() const {
    return level.gameStatus() == GameState::Playing && level.activity->CanPlayerMove();
}

void MoveInput::UnlockOnceReady() {
    if (unlocked || !AcceptsMoves()) return;
    // Set before the early swap starts, because Drag asks IsUnlocked whether a swipe has to wait.
    // It stays set until Reset, even when the board is busy again.
    unlocked = true;
    drag.StartEarlySwap();
}

void MoveInput::Press(Vec2 point) {
    UnlockOnceReady();
    if (!unlocked) {
        if (Item* item = ItemAt(point)) drag.Begin(*item, point);
        return;
    }
    if (level.gameStatus() != GameState::Playing) return;
    LevelManager::OnStartPlay();
    level.score->EndPraise();
    Square* square = level.SquareAt(point);
    if (!square || square->IsEmptyHole()) return;
    if (!AcceptsMoves() || level.Limit <= 0) return;

    if (level.boosters->HandlePress(*square)) return;
    Item* item = square->item.Get();
    if (!item) return;
    drag.Begin(*item, point);
    // A caged piece can still be dragged, so that a swipe rattles the cage, but it can't be
    // tapped.
    if (!square->CanGoOut()) return;
    doubleTap.OnMouseDown(item);
    if (item->look) item->look->Play("pressed");
    SoundBase::PlayOneShot(AudioClip("press"));
}

void MoveInput::MoveTo(Vec2 point) {
    // The board may have started to move while the finger was resting on it.
    if (unlocked && !AcceptsMoves()) return drag.End();
    // Without moves left, the drag is kept but can't become a swipe.
    if (unlocked && level.Limit <= 0) return;
    // A press that became a swipe no longer counts as a tap, even if the swipe has no effect.
    if (drag.MoveTo(point)) doubleTap.Reset();
}

void MoveInput::Release(Vec2 point) {
    Item* item = ItemAt(point);
    // Asked before the other conditions, so that each release uses up the press. A release without
    // a piece below it gives false, so `item` can be dereferenced when `tapped` is true.
    const bool tapped = doubleTap.OnMouseUp(item);
    drag.End();
    // The level may have ended during the tap.
    if (tapped && AcceptsMoves() && level.Limit > 0) OnDoubleTap(*item);
}

void MoveInput::Swap(Square& from, Square& to) {
    const Vec2 start = from.Position();
    Press(start);
    MoveTo(to.Position());
    Release(to.Position());
}

void MoveInput::OnDoubleTap(Item& item) {
    if (level.boosters->ActivatedBoost() != BoostType::None) return;
    if (!IsTypePowerup(item.currentType) || !LevelTutorial::Get().AllowsDoubleTap(item)) return;
    OnMove(true);
    played.moves.push_back({.type = MoveType::DoubleTap, .from = {item.square->col, item.square->row}});
    const bool rainbow = item.currentType == ItemsTypes::RAINBOW;
    // A rainbow is destroyed without a blast square but sends block hits. Other power-ups pass
    // their square and send none.
    level.hits->DestroyItem(item, {.blastSq = rainbow ? nullptr : item.square, .sendBlockHit = rainbow});
    level.StartOnBoard(level.cascade->FindMatchesPostAllDestroy(fallAfterTap));
    LevelTutorial::Get().OnItemDoubleTapped();
    LevelCharacter::Get().SetState(CharacterState::PowerupBlastReaction);
}

void MoveInput::Update() {
    levelTimeSpent += Clock::FrameTime();
    if (level.gameStatus() != GameState::PreWinAnimations) levelTimeSpentExPreWin += Clock::FrameTime();
    UnlockOnceReady();
}

// --- the move

void MoveInput::OnMove(bool bDecrementLimit) {
    level.ai->OnMove();
    level.newPieces->generator.OnMove();
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
    if (!bDecrementLimit) return;

    if (level.LC.limitType == LIMIT::MOVES) {
        // Never drops below 0. Going from 6 to 5 is the first step that triggers the worry,
        // because 5 is included.
        level.Limit = std::max(level.Limit - 1, 0);
        if (level.Limit <= fewMoves) {
            LevelCharacter::Get().SetState(CharacterState::LessMoveTimeReaction);
            LevelCharacter::Get().SetPreviousState(CharacterState::LessMoveTimeReaction);
        }
    }
    // Tools return before this line, so `moveID` counts only the moves that use the limit.
    ++level.turn.moveID;
    ++level.turn.playerOpID;
    level.conveyors->OnMove();
}

void MoveInput::Reset() {
    // Replaces the whole turn at once, including the last swapped pieces that Drag stored there.
    level.turn = {};
    played.moves.clear();
    unlocked = false;
    doubleTap.Reset();
    // Also drops a swipe that was still waiting for the board to unlock.
    drag.Reset();
}

}  // namespace brisklane
