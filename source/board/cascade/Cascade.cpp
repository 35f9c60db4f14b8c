/*
 * Runs the loop in which pieces fall, match and break until the board is at rest. `FindMatches`
 * starts it through `Run`, and `FallingDown` alternates `LetFall` and `DestroyMatches`, waiting in
 * between for work that others have registered in `level.activity`. `running` prevents a second
 * loop beside the first, and `isFallPending` asks the current one for another pass. When nothing
 * is left to do, `Settle` judges the level, resets the combo and allows the next cascade to start.
 */
#include "board/cascade/Cascade.h"

#include "board/Areas.h"
#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/blasts/Combinations.h"
#include "board/effects/BoardCues.h"
#include "board/effects/Show.h"
#include "board/features/Conveyors.h"
#include "board/features/HiddenObjects.h"
#include "board/features/Portals.h"
#include "board/features/SpecialItems.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hints/AI.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/matching/Matches.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/new_pieces/NewPieces.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// Pauses between the steps of a pass, in seconds.
constexpr double pauseAfterPowerup = 0.5;
constexpr double pauseBeforeFall = 0.2;
constexpr double pauseAfterReveal = 0.2;
constexpr double pauseBetweenPowerups = 0.1;
constexpr double pauseAfterMatches = 0.1;
constexpr double pauseAfterExits = 0.02;
constexpr double pauseBeforeSettling = 0.1;
constexpr float fallSpeed = 10;

constexpr int reactionCombo = 3;
// Ends a cascade after this many passes, because a level with only one colour or only ingredients would never settle.
// Remaining matches wait for the next move.
constexpr int maxCascadePasses = 30;

Cascade::Cascade(LevelManager& level) : level(level) {
    flight.onPortal = [&level](Cell end) { level.portals->ShowPass(end); };
    level.OnCellsFreed.Add([this] { FallAgain(); });
}

// A call during a cascade is ignored and leaves no trace. Code that frees cells in the meantime
// needs `FallAgain`, whose flag makes the running loop go round again.
void Cascade::FindMatches() {
    if (!running) level.StartOnBoard(Run());
}

Routine Cascade::FindMatchesPostAllDestroy(float delay) {
    // Held during both waits and the call of `FindMatches`, so that the board counts as busy
    // before the cascade itself has begun.
    const Busy busy(*level.activity, Work::Fall, "the board waits until breaking pieces are gone");
    co_await Seconds(delay);
    co_await level.activity->EndOf(Work::Destruction);
    FindMatches();
}

void Cascade::FallAgain() {
    isFallPending = true;
    // If a tool is being used, it starts the fall itself.
    if (!level.activity->Has(Work::Tool)) FindMatches();
}

// The IDs become -1, which no move has, so the first comparison in a new level always finds a
// difference. With 0, an operation ID of 0 would look as if `Settle` had handled it already.
void Cascade::Reset() {
    running = isFallPending = false;
    flight.Clear();
    thrivingBlockDestroyed = false;
    lastMoveIDThriveAttempted = lastItemClrUpdatePlayerOpID = -1;
}

Routine Cascade::Run() {
    const Busy busy(*level.activity, Work::Fall, "pieces fall and match");
    running = true;
    try {
        // `Settle` clears `running` and the combo at the end of this call. An exception skips it,
        // so the handler below has to clear them, or `FindMatches` would ignore all later calls.
        co_await FallingDown();
    } catch (...) {
        LogCurrentException("running the cascade");
        // Let the player go on with the board as it is.
        flight.End();
        running = false;
        level.turn.combo = 0;
    }
}

Routine Cascade::FallingDown() {
    const BoardActivity& activity = *level.activity;
    steps = 0;

    // A power-up that a swap creates appears where the player swapped. Forget the swap afterwards, so that later
    // power-ups appear where their own match decides.
    const auto becomesPowerup = [](const WeakRef<Item>& item) { return item && item->nextType != ItemsTypes::NONE; };
    if (becomesPowerup(level.turn.lastDraggedItem) || becomesPowerup(level.turn.lastSwitchedItem)) {
        co_await UntilDestroyed();
        co_await Seconds(pauseAfterPowerup);
        level.turn.lastDraggedItem = level.turn.lastSwitchedItem = nullptr;
    }

    // Each `continue` starts a whole new pass. The checks are ordered so that the later steps,
    // such as conveyors and growth, only come when falls, matches, hits and propellers have
    // nothing left to do.
    while (true) {
        co_await UntilDestroyed();
        co_await Seconds(pauseBeforeFall);
        if (level.hiddenObjects->CheckIfHiddenObjectsRevealed()) co_await Seconds(pauseAfterReveal);
        // Wait again, because pieces that were hit in the meantime have left their cells, but may return to them.
        co_await activity.EndOf(Work::Destruction);
        // Clear the flag just before the fall is computed, because this fall covers the earlier
        // requests. A request that arrives during the fall or the matches sets it again and causes
        // another pass. Clearing it later would lose that request.
        isFallPending = false;
        co_await LetFall();
        co_await DestroyMatches();
        if (destroyed || activity.Has(Work::Hits) || isFallPending) continue;
        // A propeller may free cells when it lands, so wait for it and then let pieces fall again
        // before the board can settle.
        if (activity.Has(Work::Propeller)) {
            co_await activity.EndOf(Work::Propeller);
            co_await Seconds(pauseAfterExits);
            continue;
        }
        co_await Seconds(pauseBeforeSettling);
        if (level.combinations->DetonateTNTAndTNTPhase2()) {
            co_await NextFrame();
            continue;
        }
        // Check again, because other work may have begun during the pause above.
        if (activity.Has(Work::Destruction) || activity.Has(Work::Hits) || isFallPending) continue;
        if (level.gameStatus() != GameState::PreWinAnimations && level.conveyors->IsStepPending()) {
            co_await level.conveyors->StepConveyors();
            continue;
        }
        // This can run several times in one cascade, when growth opens a gap and the loop goes on.
        // The noted move ID stops it from growing twice in the same move.
        Thrive();
        if (!HasGaps()) break;
    }
    Settle();
}

// True if pieces can still fall. During a fall, a landing propeller or a bursting piece can free further cells, and
// growing obstacles can open other paths.
bool Cascade::HasGaps() const {
    if (!HasFreeCell(level.Board())) return false;
    // Try the fall on copies of the board and of the side, so that asking the question can't
    // change the next real fall.
    BoardData board = level.Board();
    bool side = leftToRight;
    const FallComputation left = brisklane::ComputeFallPaths(board, side);
    // A computation that got stuck counts as having no gaps. Otherwise `FallingDown` would repeat
    // the same fall forever.
    return !left.falls.empty() && !left.stuck;
}

Routine Cascade::UntilDestroyed() {
    co_await NextFrame();
    co_await level.activity->EndOf(Work::Destruction);
}

// --- the fall

Routine Cascade::LetFall() {
    const std::vector<WeakRef<Item>> created = ComputeFallPaths();
    // Choose the colours before the pieces appear. `ComputeFallPaths` created them hidden, and
    // `Appear` comes only after this.
    level.newPieces->GenColorForNewItems(created);
    for (const WeakRef<Item>& item : created) item->Appear();
    if (flight.Length() > 0) {
        const Show show(level, [this](float time) { flight.Pose(time); });
        co_await Seconds(flight.Length());
    }
    flight.End();
}

// Works out the whole fall in advance and moves the pieces to their final cells at once. What the
// player sees comes afterwards, when `flight` poses them along their paths. Returns only the new
// pieces, still hidden.
std::vector<WeakRef<Item>> Cascade::ComputeFallPaths() {
    const RefillPlan plan = level.difficulty->UpdateDynamiDifficultyParams();
    level.newPieces->generator.BeginRefill();

    FallComputation computed = brisklane::ComputeFallPaths(level.Board(), leftToRight);
    if (computed.stuck)
        LogError("ComputeFallPaths: stuck in loop for more than 1000 iterations. Level:{}", level.currentLevel);

    // Clear all old and new cells before filling any, so that no placeholder is left on the board when the new pieces
    // are created.
    std::vector<WeakRef<Item>> items;
    std::vector<WeakRef<Item>> newItems;
    items.reserve(computed.falls.size());
    newItems.reserve(computed.falls.size());
    // Remember the falling pieces before the next loop empties their cells. New pieces get an
    // empty entry, so that `items` and `computed.falls` keep the same indexes.
    for (const Fall& fall : computed.falls)
        items.emplace_back(fall.created ? nullptr : level.GetSquare(fall.from)->item);
    for (const Fall& fall : computed.falls)
        for (Cell cell : {fall.from, fall.steps.back().cell}) level.GetSquare(cell)->SetItem(nullptr);
    for (std::size_t index = 0; index < items.size(); ++index) {
        const Fall& fall = computed.falls[index];
        if (fall.created) {
            // The size of `newItems` serves as the number of the new piece in this refill, so the
            // first gets 0 and the third gets 2. Pieces that were already on the board don't
            // count.
            const GenFrom source = level.difficulty->ChooseGenFrom(plan.genFrom, static_cast<int>(newItems.size()));
            Square& entry = *level.GetSquare(fall.from);
            items[index] = entry.GenItem(LevelView::squareHeight, source, plan.colPendingCollection);
            // Empty the entry cell again, because several new pieces can come in through it, and
            // the last one may not stay there either.
            entry.SetItem(nullptr);
            items[index]->SetVisible(false);
            newItems.push_back(items[index]);
        } else {
            level.cues->EndPush(*items[index]);
        }
        items[index]->falling = true;
    }
    // Fill the cells only when all pieces exist. If a new piece ends in its entry cell, placing it
    // earlier would let the creation of another piece in that cell remove it.
    for (std::size_t index = 0; index < items.size(); ++index)
        level.GetSquare(computed.falls[index].steps.back().cell)->SetItem(items[index]);
    flight.Begin(level, computed.falls, items, fallSpeed);
    return newItems;
}

// --- matches

std::vector<Cascade::Group> Cascade::GetCombine() {
    // A swapped piece only has a place while its cell still holds it. If it has been destroyed or
    // pushed out of its cell, the result is `noCell`, and the swap can't decide where a power-up
    // forms.
    const auto placeOf = [](const Item* item) {
        return item && item->square && item->square->item == item ? item->square->cell : noCell;
    };
    const Item* dragged = level.turn.lastDraggedItem.Get();
    const LastSwap swap{.draggedExists = dragged != nullptr,
                        .draggedColor = dragged ? dragged->COLOR : -1,
                        .dragged = placeOf(dragged),
                        .switched = placeOf(level.turn.lastSwitchedItem.Get())};

    std::vector<Group> groups;
    for (const Combine& combine : brisklane::GetCombine(level.Board(), level.LC.disabledPowerups, swap)) {
        Group& group = groups.emplace_back();
        group.items.reserve(combine.cells.size());
        if (combine.formedOn) group.formsAt = level.Board().Place(*combine.formedOn);
        for (Cell cell : combine.cells) {
            Item* item = level.GetItem(cell);
            // Keep weak references, because destroying one piece can remove others in the list
            // before their turn. Both callers test each reference for that reason.
            group.items.emplace_back(item);
            if (cell == combine.formedOn) item->nextType = combine.formed;
            if (combine.nextType != ItemsTypes::NONE) item->square->Highlight(0, true);
        }
    }
    return groups;
}

// Destroys the current matches at once, without the pauses of `DestroyMatches`. It doesn't count
// as a pass and doesn't start a fall.
void Cascade::CombineAndDestroy() {
    const auto groups = GetCombine();
    if (groups.empty()) return;
    SoundBase::PlayComboSound(level.turn.combo);
    ++level.turn.combo;
    for (const Group& group : groups)
        for (const WeakRef<Item>& item : group.items)
            if (item) level.hits->DestroyItem(*item, {.sendBlockHit = true, .gathersAt = group.formsAt});
}

Routine Cascade::DestroyMatches() {
    destroyed = false;
    // `destroyed` is already false here, so `FallingDown` takes the board as having no matches and
    // can settle. Only passes that destroyed something count towards the limit.
    if (steps == maxCascadePasses) co_return;
    // Collect the ingredients that can leave before any match is destroyed, but remove them after
    // the matches. One that only reaches its exit because of these matches has to wait for the
    // next pass.
    std::vector<WeakRef<Item>> exitingItems;
    for (const Square* square : level.collectorSquares)
        if (square->item && square->item->currentType == ItemsTypes::INGREDIENT && square->CanGoOut())
            exitingItems.push_back(square->item);

    const auto groups = GetCombine();
    if (!groups.empty()) {
        SoundBase::PlayComboSound(level.turn.combo);
        // The comparison is for equality, so she reacts once, when the combo reaches 3, and not
        // again at 4 or 5.
        if (++level.turn.combo == reactionCombo) LevelCharacter::Get().SetState(CharacterState::MatchCascadeReaction);
    }
    for (const Group& group : groups)
        for (const WeakRef<Item>& item : group.items) {
            // Ordinary pieces have the type NONE and break together. Each power-up in a match
            // waits 0.1 seconds first, and the piece may disappear in that time, so the next line
            // tests it again.
            if (item && item->currentType != ItemsTypes::NONE) co_await Seconds(pauseBetweenPowerups);
            if (item) level.hits->DestroyItem(*item, {.sendBlockHit = true, .gathersAt = group.formsAt});
        }
    if (!groups.empty()) co_await Seconds(pauseAfterMatches);

    for (const WeakRef<Item>& item : exitingItems)
        if (item) level.hits->DestroyItem(*item, {.explEffect = true});
    if (!exitingItems.empty()) co_await Seconds(pauseAfterExits);
    destroyed = !groups.empty() || !exitingItems.empty();
    if (destroyed) ++steps;
}

// --- the end

void Cascade::Thrive() {
    const int moveID = level.turn.moveID;
    // Both values are exchanged before the check, so the flag is used up and the move noted even
    // if nothing grows. If the flag is set in move 5, the first call clears it and notes 5, and a
    // second call stops because 5 was tried. Growth is possible again in move 6.
    const bool kept = std::exchange(thrivingBlockDestroyed, false);
    const bool tried = std::exchange(lastMoveIDThriveAttempted, moveID) == moveID;
    if (kept || tried || moveID < 1) return;
    for (const CellKind& kind : cellKinds) {
        const auto isSuch = [&kind](const Square* square) { return square->Type() == kind.type; };
        if (!kind.spreads || std::ranges::none_of(level.GetSquaresArray(), isSuch)) continue;
        // Each kind that spreads grows by at most one cell per move, and not at all if no suitable
        // cell is found.
        Square* square = level.GetSquare(ChooseThrivingSquare(level.Board(), kind.type, Random::Rules()));
        if (!square) continue;
        level.CreateObstacles(*square, kind.type);
        level.goals->UpdateThrivingTarget();
        SoundBase::PlayOneShot(&SoundBase::thrive, 1);
    }
}

void Cascade::Settle() {
    Turn& turn = level.turn;
    // Things that are still flying or being put on the board will judge the level or start another fall themselves.
    if (level.gameStatus() == GameState::Playing && !level.activity->Has(Work::Flight) &&
        !level.activity->Has(Work::Generator))
        level.CheckWinLose();
    if (turn.playerOpID >= 1) level.largeObstacles->UpdateColorChangerLayers();

    // Several cascades can settle during one operation of the player, but the layers may only
    // change once for it. The exchange notes the ID, so a second call with the same ID does
    // nothing.
    if (std::exchange(lastItemClrUpdatePlayerOpID, turn.playerOpID) != turn.playerOpID)
        for (Item* item : level.GetItems())
            if (item->siInst) level.specials->UpdateColorChangerLayers(*item, turn.playerOpID > 0);

    // Ask for the status again, because `CheckWinLose` may have ended the level.
    if (level.gameStatus() == GameState::Playing) level.ai->StartRoutine_CheckPossibleCombine();
    // From here on `FindMatches` can start a new cascade, so a request made by one of the calls
    // below isn't ignored.
    running = false;
    level.newPieces->generator.ingredientsGone = 0;  // a tool may now release the next one
    level.itemGenerators->OnFallComplete();
    level.propellers->ResetTargetSquares();

    // Praise the move before the combo is reset, because the praise depends on it.
    level.score->PraiseMove(turn.combo);
    turn.combo = 0;
    // Combos are counted from 0 again. Forget older hits, so that they don't protect cells from the next ones.
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
}

}  // namespace brisklane
