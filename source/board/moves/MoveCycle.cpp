/*
 * Turns touches into drags and taps, and takes the board from a move to the next fall. Press,
 * MoveTo and Release feed `drag` and `doubleTap`; before the board has opened, a press can only
 * begin a drag. OnMove does the counting, CombineAndDestroy removes the groups that GetCombine
 * finds, and FindMatches starts the cascade. The queries further down combine flags, counters and
 * the state of the pieces to tell what is still going on, and Reset clears those flags and
 * counters for a new board.
 */
#include "board/moves/MoveCycle.h"

#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "board/cascade/Cascade.h"
#include "board/features/Conveyors.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hints/AI.h"
#include "board/matching/Matches.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/neighbours/LevelTutorial.h"
#include "board/new_pieces/NewPieces.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "engine/core/Clock.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In seconds, until the fall.
constexpr float fallAfterTap = 0.5f;
// Used by FindMatchDelay, and shorter than the wait after a tap.
constexpr double fallAfterBooster = 0.2;
// From here on the gardener worries.
constexpr int fewMoves = 5;

}  // namespace

MoveCycle::MoveCycle(LevelManager& level) : level(level), drag(level) {}

// --- touches

Item* MoveCycle::ItemAt(Vec2 point) const {
    const Square* square = level.SquareAt(point);
    return square ? square->item.Get() : nullptr;
}

// Opens the board once, and it then stays open until Reset, even while pieces fall again. Both
// Press and Update call this, so a press doesn't have to wait for the next update.
void MoveCycle::OpenOnceReady() {
    if (opened || level.gameStatus() != GameState::Playing || dragBlocked() || IsFallDownInProgress()) return;
    opened = true;
    drag.Open();
}

void MoveCycle::Press(Vec2 point) {
    OpenOnceReady();
    if (!opened) {
        if (Item* item = ItemAt(point)) drag.Begin(*item, point);
        return;
    }
    if (level.gameStatus() != GameState::Playing) return;
    // This and the end of the praise happen for any press during play, even one beside the board
    // or during a fall.
    LevelManager::OnStartPlay();
    level.score->EndPraise();
    Square* square = level.SquareAt(point);
    if (!square || square->IsNone()) return;
    if (IsFallDownInProgress() || dragBlocked() || level.gameStatus() != GameState::Playing || level.Limit <= 0) return;

    // Boosters see the press before the drag does, and also on a square without a piece.
    if (level.boosters->TakesPress(*square)) return;
    Item* item = square->item.Get();
    if (!item) return;
    drag.Begin(*item, point);
    if (!square->CanGoOut()) return;
    doubleTap.OnMouseDown(item);
}

void MoveCycle::MoveTo(Vec2 point) {
    // The board may have come to life below a finger that only rested on it.
    if (!opened)
        drag.MoveTo(point);
    else if (level.gameStatus() != GameState::Playing || dragBlocked() || IsFallDownInProgress())
        drag.End();
    else if (level.Limit > 0)
        drag.MoveTo(point);
}

void MoveCycle::Release(Vec2 point) {
    Item* item = ItemAt(point);
    // The level may have ended below the finger.
    const bool playing = level.gameStatus() == GameState::Playing && level.Limit > 0;
    // Has to be worked out before `drag.End()`, which may clear the direction that IsSwiped reads.
    // The check of `item` comes early, so a true result guarantees a piece for OnDoubleTap.
    const bool tapped = playing && item && !drag.IsSwiped() && !dragBlocked() &&
                        level.itemGenerators->IsProcessingFullyCompleted() && doubleTap.OnMouseUp(item);
    drag.End();
    if (tapped) OnDoubleTap(*item);
}

// Runs the whole gesture in one call. Only the direction from one cell to the other matters, so
// for distant cells the piece would still move a single step.
void MoveCycle::Swap(Square& from, Square& to) {
    const Vec2 start = from.Position();
    Press(start);
    MoveTo(to.Position());
    Release(to.Position());
}

void MoveCycle::OnDoubleTap(Item& item) {
    if (level.boosters->ActivatedBoost() != BoostType::None) return;
    if (!IsTypePowerup(item.currentType) || !LevelTutorial::Get().AllowsDoubleTap(item)) return;
    OnMove(true);
    // Recorded before the piece is destroyed, while its square can still be read.
    played.moves.push_back({.type = MoveType::DoubleTap, .from = {item.square->col, item.square->row}});
    const bool rainbow = item.currentType == ItemsTypes::RAINBOW;
    item.DestroyItem({.blastSq = rainbow ? nullptr : item.square, .sendBlockHit = rainbow});
    level.StartOnBoard(FindMatchesPostAllDestroy(fallAfterTap));
    LevelTutorial::Get().OnItemDoubleTapped();
    LevelCharacter::Get().SetState(CharacterState::PowerupBlastReaction);
}

void MoveCycle::Update() {
    levelTimeSpent += Clock::FrameTime();
    // This clock stands still during the animations before the win. After 60 seconds of play and 5
    // of those animations, the two clocks show 65 and 60.
    if (level.gameStatus() != GameState::PreWinAnimations) levelTimeSpentExPreWin += Clock::FrameTime();
    doubleTap.Update();
    OpenOnceReady();
}

// --- the move

void MoveCycle::OnMove(bool bDecrementLimit) {
    level.ai->OnMove();
    level.newPieces->generator.OnMove();
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
    // Everything above also happens for tools. The limit, the counters and the conveyors below are
    // only for moves that cost something.
    if (!bDecrementLimit) return;

    if (level.LC.limitType == LIMIT::MOVES) {
        level.Limit = std::max(level.Limit - 1, 0);
        if (level.Limit <= fewMoves) {
            LevelCharacter::Get().SetState(CharacterState::LessMoveTimeReaction);
            LevelCharacter::Get().SetPreviousState(CharacterState::LessMoveTimeReaction);
        }
    }
    // Outside the check of the limit type, so moves are numbered in levels without a move limit
    // too.
    ++moveID;
    ++playerOpID;
    level.conveyors->OnMove();
}

std::vector<std::vector<Ref<Item>>> MoveCycle::GetCombine() {
    const auto placeOf = [](const Item* item) {
        // The square must also point back to the piece. A piece that has lost its cell to another
        // one gets `noCell`, and so can't be taken for the one standing there.
        return item && item->square && item->square->item == item ? item->square->cell : noCell;
    };
    const Item* dragged = lastDraggedItem.Get();
    // Once the dragged piece is gone, its colour is -1 and its place is `noCell`.
    const LastSwap swap{.draggedExists = dragged != nullptr,
                        .draggedColor = dragged ? dragged->COLOR : -1,
                        .dragged = placeOf(dragged),
                        .switched = placeOf(lastSwitchedItem.Get())};

    std::vector<std::vector<Ref<Item>>> groups;
    // The namespace is needed, because this method would otherwise hide the free function of the
    // same name.
    for (const Combine& combine : brisklane::GetCombine(level.Board(), level.LC.disabledPowerups, swap)) {
        auto& group = groups.emplace_back();
        for (Cell cell : combine.cells) {
            Item* item = level.GetItem(cell);
            group.emplace_back(item);
            item->OnCombined();
            if (combine.formedOn) {
                const Square& place = *level.GetSquare(*combine.formedOn);
                // Every piece of the group learns where the power-up forms, but only the one
                // standing on that cell receives the new type. In a group of five, four pieces get
                // just the coordinates.
                item->pwrupFormationCoords = {place.col, place.row};
                if (cell == *combine.formedOn) item->nextType = combine.formed;
            }
            if (combine.nextType != ItemsTypes::NONE) item->square->Highlight(item, true);
        }
    }
    return groups;
}

void MoveCycle::CombineAndDestroy() {
    // All groups are collected before the first piece is destroyed, so the destruction can't
    // affect which matches are found.
    const auto groups = GetCombine();
    if (groups.empty()) return;
    // Plays with the count before it is raised, so the first match after a Reset uses 0.
    SoundBase::PlayComboSound(combo);
    ++combo;
    for (const auto& group : groups)
        for (const Ref<Item>& item : group)
            if (item) item->DestroyItem({.sendBlockHit = true});
}

void MoveCycle::FindMatches() { level.cascade->Start(); }

Routine MoveCycle::FindMatchDelay() {
    co_await Seconds(fallAfterBooster);
    FindMatches();
}

Routine MoveCycle::FindMatchesPostAllDestroy(float delay) {
    // Held until the routine ends, and so through both waits.
    const InputLock lock(*this);
    // Keeps IsQuiet false during the wait, when the cascade isn't running yet.
    waitingToStartFall = true;
    co_await Seconds(delay);
    while (!IsAllDestoyFinished()) co_await EndOfFrame();
    FindMatches();
    waitingToStartFall = false;
}

// --- who is busy

bool MoveCycle::IsAllItemsFallDown() const {
    return std::ranges::none_of(level.GetSquaresArray(),
                                [](const Square* square) { return square->item && square->item->falling; });
}

bool MoveCycle::IsIngredientFalling() const {
    // During the animations before the win the answer is true, whatever the pieces do.
    if (level.gameStatus() == GameState::PreWinAnimations) return true;
    return std::ranges::any_of(level.GetSquaresArray(), [](const Square* square) {
        return square->item && square->item->falling && square->item->currentType == ItemsTypes::INGREDIENT;
    });
}

bool MoveCycle::IsFallDownInProgress() const { return level.cascade->IsRunning(); }

bool MoveCycle::AreObjectsProcessing() const {
    return level.largeObstacles->IsProcessing() || level.itemGenerators->IsProcessing();
}

// Also checks for a fall that is planned but not started, and for collected pieces that are still
// flying. Each condition covers a different stage, so a new kind of activity needs its own entry
// here.
bool MoveCycle::IsQuiet() const {
    return !dragBlocked() && !waitingToStartFall && !IsFallDownInProgress() && IsAllDestoyFinished() &&
           IsAllItemsFallDown() && !level.goals->IsCollectableFlying() && !AreObjectsProcessing() &&
           level.itemGenerators->IsProcessingFullyCompleted();
}

void MoveCycle::Reset() {
    // Raised instead of cleared, so the number changes with each reset.
    ++boardID;
    played.moves.clear();
    opened = waitingToStartFall = false;
    moveID = playerOpID = combo = 0;
    nItemsWaitingDestroy = nSquaresWaitingDestroy = nObstacleHits = nGeneratorHits = nInputLocks = 0;
    lastDraggedItem = lastSwitchedItem = nullptr;
    doubleTap.Reset();
    drag.Reset();
}

}  // namespace brisklane
