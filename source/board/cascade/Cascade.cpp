#include "board/cascade/Cascade.h"

#include "board/LevelManager.h"
#include "board/blasts/Combinations.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/boosters/Boosters.h"
#include "board/features/Conveyors.h"
#include "board/features/HiddenObjects.h"
#include "board/features/Portals.h"
#include "board/features/SpecialItems.h"
#include "board/generation/LevelGeneration.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hints/AI.h"
#include "board/moves/MoveCycle.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/new_pieces/NewPieces.h"
#include "board/new_pieces/PieceGenerator.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// Rests between the steps of a pass, in seconds.
constexpr double restAfterPowerup = 0.5;
constexpr double restBeforeFall = 0.2;
constexpr double restAfterReveal = 0.2;
constexpr double restBetweenPowerups = 0.1;
constexpr double restAfterMatches = 0.1;
constexpr double restAfterLeavers = 0.02;
constexpr double restBeforeSettling = 0.1;
constexpr float fallSpeed = 10;

constexpr int reactionCombo = 3;
// A level of one colour, or of ingredients only, would go on for ever: the rest waits for the next move.
constexpr int longestCascade = 30;
// What earns a word of praise: about one move in six.
constexpr int gratzMinComboDepth = 3;
constexpr int gratzScoreX = 1400;
constexpr int gratzScoreY = 900;
constexpr int gratzPowerupsDepth = 3;

}  // namespace

Cascade::Cascade(LevelManager& level) : level(level) {
    flight.onPortal = [&level](Cell end) { level.portals->ShowPass(end); };
}

void Cascade::Start() {
    if (!running) level.StartOnBoard(Guarded());
}

void Cascade::FallAgain() {
    bFallPending = true;
    // A booster starts the fall itself.
    if (!level.boosters->bIsActive) Start();
}

void Cascade::Reset() {
    running = bFallPending = false;
    flight.Clear();
    ingredientList.clear();
    thrivingBlockDestroyed = false;
    powerupsBlastCount = 0;
    lastMoveIDThriveAttempted = lastItemClrUpdatePlayerOpID = -1;
}

Routine Cascade::Guarded() {
    const InputLock lock(*level.moves);
    running = true;
    try {
        co_await FallingDown();
    } catch (...) {
        LogCaught("the cascade");
        // The player can go on with the board as it is.
        flight.End();
        running = false;
        level.moves->combo = 0;
        level.ai->allowShowTip = true;
    }
}

Routine Cascade::FallingDown() {
    MoveCycle& moves = *level.moves;
    level.ai->allowShowTip = false;
    steps = 0;

    // A swap that turns a piece into a power-up has its place; later ones come where their group decides.
    const auto turns = [](const Ref<Item>& item) { return item && item->nextType != ItemsTypes::NONE; };
    if (turns(moves.lastDraggedItem) || turns(moves.lastSwitchedItem)) {
        co_await UntilDestroyed();
        co_await Seconds(restAfterPowerup);
        moves.lastDraggedItem = moves.lastSwitchedItem = nullptr;
    }

    while (true) {
        co_await UntilDestroyed();
        co_await Seconds(restBeforeFall);
        if (level.hiddenObjects->CheckIfHiddenObjectsRevealed()) co_await Seconds(restAfterReveal);
        // What was hit meanwhile has left its cell, but may come back to it.
        while (!moves.IsAllDestoyFinished()) co_await EndOfFrame();
        bFallPending = false;
        co_await LetFall();
        co_await DestroyMatches();
        if (destroyed || moves.AreObjectsProcessing() || bFallPending) continue;
        if (level.propellers->IsAnyPropellerActive()) {
            while (level.propellers->IsAnyPropellerActive()) co_await NextFrame();
            co_await Seconds(restAfterLeavers);
            continue;
        }
        co_await Seconds(restBeforeSettling);
        if (level.combinations->DetonateTNTAndTNTPhase2()) {
            co_await NextFrame();
            continue;
        }
        if (!moves.IsAllDestoyFinished() || moves.AreObjectsProcessing() || bFallPending) continue;
        if (level.gameStatus() != GameState::PreWinAnimations && level.conveyors->IsStepPending()) {
            co_await level.conveyors->StepConveyors();
            continue;
        }
        Thrive();
        if (!HasGaps()) break;
    }
    Settle();
}

// What lands or bursts while pieces fall frees cells that their ways know nothing of; what grows opens other ways.
bool Cascade::HasGaps() const {
    BoardData board = level.Board();
    bool side = leftToRight;
    const FallComputation left = brisklane::ComputeFallPaths(board, side);
    return !left.falls.empty() && !left.stuck;
}

Routine Cascade::UntilDestroyed() {
    do co_await EndOfFrame();
    while (!level.moves->IsAllDestoyFinished());
}

// --- the fall

Routine Cascade::LetFall() {
    level.newPieces->GenColorForNewItems(ComputeFallPaths());
    const double begun = Clock::GameTime();
    if (level.IsSeen())
        for (float time = 0; time < flight.Length(); time = static_cast<float>(Clock::GameTime() - begun)) {
            flight.Pose(time);
            co_await EndOfFrame();
        }
    else if (flight.Length() > 0)
        co_await Seconds(flight.Length());
    flight.End();
}

std::vector<Ref<Item>> Cascade::ComputeFallPaths() {
    level.newPieces->UpdateCounts();
    const RefillPlan plan = level.difficulty->UpdateDynamiDifficultyParams(GenFrom::ItemGenConfig, true);
    level.newPieces->generator.BeginRefill();

    FallComputation computed = brisklane::ComputeFallPaths(level.Board(), leftToRight);
    if (computed.stuck)
        LogError("ComputeFallPaths: stuck in loop for more than 1000 iterations. Level:{}", level.currentLevel);

    // All pieces leave their cells before the first one takes its new place.
    std::vector<Ref<Item>> items;
    std::vector<Ref<Item>> newItems;
    items.reserve(computed.falls.size());
    for (const Fall& fall : computed.falls)
        items.emplace_back(fall.created ? nullptr : std::exchange(level.GetSquare(fall.from)->item, nullptr));
    for (std::size_t index = 0; index < items.size(); ++index) {
        const Fall& fall = computed.falls[index];
        if (fall.created) {
            const int made = static_cast<int>(newItems.size());
            const GenFrom source =
                ChooseGenFrom(plan.genFrom, plan.makeEasy, level.difficulty->GetMakeEasyTargetColorProb(made),
                              level.difficulty->GetMakeEasyProb(made), Random::Rules());
            Square& entry = *level.GetSquare(fall.from);
            items[index] = entry.GenItem(LevelView::squareHeight, source, plan.colPendingCollection);
            entry.item = nullptr;
            items[index]->SetVisible(false);
            newItems.push_back(items[index]);
        } else if (items[index]->blastDislodgePeriod > 0) {
            level.blasts->ClearBlastParams(*items[index]);
        }
        items[index]->falling = true;
    }
    for (std::size_t index = 0; index < items.size(); ++index) {
        Square& target = *level.GetSquare(computed.falls[index].steps.back().cell);
        target.item = items[index];
        items[index]->square = &target;
    }
    flight.Begin(level, std::move(computed.falls), std::move(items), fallSpeed);
    return newItems;
}

// --- what goes

Routine Cascade::DestroyMatches() {
    destroyed = false;
    if (steps == longestCascade) co_return;
    MoveCycle& moves = *level.moves;
    std::vector<Ref<Item>> leavers;
    for (const Square* square : level.collectorSquares)
        if (square->item && square->item->currentType == ItemsTypes::INGREDIENT && square->CanGoOut())
            leavers.push_back(square->item);

    const auto groups = moves.GetCombine();
    if (!groups.empty()) {
        SoundBase::PlayComboSound(moves.combo);
        if (++moves.combo == reactionCombo) LevelCharacter::Get().SetState(CharacterState::MatchCascadeReaction);
    }
    for (const auto& group : groups)
        for (const Ref<Item>& item : group) {
            if (item && item->currentType != ItemsTypes::NONE) co_await Seconds(restBetweenPowerups);
            if (item) item->DestroyItem({.sendBlockHit = true});
        }
    if (!groups.empty()) co_await Seconds(restAfterMatches);

    for (const Ref<Item>& item : leavers)
        if (item) item->DestroyItem({.explEffect = true});
    if (!leavers.empty()) co_await Seconds(restAfterLeavers);
    destroyed = !groups.empty() || !leavers.empty();
    if (destroyed) ++steps;
}

// --- the end

// Once a move.
void Cascade::Thrive() {
    const int moveID = level.moves->moveID;
    const bool kept = std::exchange(thrivingBlockDestroyed, false);
    const bool tried = std::exchange(lastMoveIDThriveAttempted, moveID) == moveID;
    if (!kept && !tried && moveID >= 1) level.generation->GenerateThrivingBlock();
}

void Cascade::Settle() {
    MoveCycle& moves = *level.moves;
    Score& score = *level.score;
    // What is still under way judges the level, or lets the board fall again, when it arrives.
    if (level.gameStatus() == GameState::Playing && !level.goals->IsCollectableFlying() &&
        level.itemGenerators->IsProcessingFullyCompleted())
        score.CheckWinLose();
    if (moves.playerOpID >= 1) level.largeObstacles->UpdateColorChangerLayers();

    const bool newOperation = std::exchange(lastItemClrUpdatePlayerOpID, moves.playerOpID) != moves.playerOpID;
    ingredientList.clear();
    for (Item* item : level.GetItems()) {
        item->Object().SetPosition(item->square->Object().Position());
        if (newOperation) level.specials->UpdateColorChangerLayers(*item, moves.playerOpID > 0);
        if (item->currentType == ItemsTypes::INGREDIENT) ingredientList.emplace_back(item);
    }

    // Also for a lost level: the player may go on with it.
    level.ai->allowShowTip = true;
    if (level.gameStatus() == GameState::Playing) level.ai->StartRoutine_CheckPossibleCombine();
    running = false;
    level.itemGenerators->OnFallComplete();
    level.propellers->ResetTargetSquares();

    // One word a move, the greatest.
    if (powerupsBlastCount >= gratzPowerupsDepth)
        score.QueueGratzWord(eGratzWord::PowerupBlast);
    else if (moves.combo >= gratzMinComboDepth)
        score.QueueGratzWord(eGratzWord::Cascade);
    else if (score.singleMoveScore >= gratzScoreX)
        score.QueueGratzWord(eGratzWord::ScoreX);
    else if (score.singleMoveScore >= gratzScoreY)
        score.QueueGratzWord(eGratzWord::ScoreY);
    moves.combo = score.singleMoveScore = powerupsBlastCount = 0;
    // Steps count from the start again: what the old ones hit must not shield anything from the new ones.
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
}

}  // namespace brisklane
