/*
 * Builds a playable start board and rescues boards that have run out of moves. Both paths recolour
 * plain pieces through Arrange, and fall back on GiveMove when colours alone don't yield a move.
 * At the start, the pieces are arranged before boosters and the plane's power-ups arrive. During
 * play, NoMatches starts a routine that repeats ReGenLevel until a move exists or the attempts run
 * out.
 */
#include "board/generation/LevelGeneration.h"

#include "board/BoardActivity.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/boosters/PlaneDrop.h"
#include "board/cascade/Cascade.h"
#include "board/effects/BoardCues.h"
#include "board/effects/GameFieldAnim.h"
#include "board/generation/Whirl.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/matching/Matches.h"
#include "board/matching/MoveFinder.h"
#include "board/moves/MoveInput.h"
#include "board/new_pieces/NewPieces.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneFile.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

constexpr int maxAttempts = 50;
// In seconds.
constexpr double boardComesIn = 0.55;
constexpr float timeEffectTime = 1.2f;
constexpr double bannerTime = 1;
constexpr float bannerLength = 1.1f;
constexpr double beforeRocket = 0.5;
constexpr double afterRocket = 1;

void ShowBanner() {
    if (const WeakRef<SceneObject> banner = CreateFromTemplate("level/no_more_matches"))
        Tween::Call(*banner, bannerLength, [banner] { banner->Destroy(); });
}

}  // namespace

// --- the start

void LevelGeneration::GenerateLevelAndAnimateField() {
    level.GenerateLevel();
    level.fieldAnim->AnimateField(level.GameField->Position());
    level.newPieces->generator.colors.UpdateColorOccuranceMaximums(level.totalPlayableSquares);
}

Routine LevelGeneration::LevelStartGenLevel() {
    MoveInput& moves = *level.moves;
    moves.levelTimeSpent = moves.levelTimeSpentExPreWin = 0;
    // Held in an optional, because a pending tutorial step needs the board released midway and
    // taken again afterwards.
    std::optional<Busy> busy(std::in_place, *level.activity, Work::Move, "the level starts");
    // Wait until the pieces have their types and colours.
    co_await NextFrame();
    co_await NextFrame();

    std::vector<Item*> free;
    // Pieces that the level text defined stay out of the list, so that Arrange can't replace their
    // colours.
    for (Item* item : level.GetItems())
        if (item->currentType == ItemsTypes::NONE && !item->bGeneratdFromLevelItems) free.push_back(item);
    if (!Arrange(free, true)) {
        LogError(
            "Failed to generate level: {} in {} iterations without automatch and with move possible. Possibly a match "
            "is forced by Level Saved Items. Or too few items to work with and too many item colors",
            level.currentLevel, maxAttempts);
        // Arrange also fails when a match is left over although a move exists, so test for a move
        // before spending a rocket.
        if (!IsMovePossible(level.Board())) GiveMove();
    }
    co_await NextFrame();
    level.AllowPause(false);  // until all boosters and power-ups are on the board

    const bool lesson = LevelTutorial::Get().IsStepPending();
    if (lesson) busy.reset();  // the tutorial may start while the board slides in
    co_await Seconds(boardComesIn);
    level.cascade->FindMatches();
    float effectTime = 0;
    if (level.LC.limitType == LIMIT::TIME) {
        level.cues->Play(BoardCue::ClockStarts, {});
        if (!lesson) effectTime = timeEffectTime;
    }
    // The tutorial step may be over while the board is still moving, so wait for both.
    if (lesson) {
        while (LevelTutorial::Get().IsStepPending() || !level.activity->CanPlayerMove()) co_await NextFrame();
        level.AllowPause(false);  // because the tutorial has enabled it
        busy.emplace(*level.activity, Work::Move, "the level starts after a tutorial");
    }
    // The search above may have set pieces falling. Let them land before the boosters are placed.
    co_await level.activity->EndOf(Work::Fall);
    co_await level.placedBoosts->corSetPreBoosts(effectTime);
    const bool plane = level.planeDrop->Announce();
    busy.reset();
    if (plane) co_await level.planeDrop->corCreateNPCPlanePowerups();
    level.AllowPause(true);
}

void LevelGeneration::GiveMove() {
    if (level.placedBoosts->SetBoost(BoostType::Stripes, 1, 1)) return;
    // The board has only colours that the level doesn't generate, so take any piece.
    for (Item* item : level.GetRandomItems(1)) level.placedBoosts->TurnInto(*item, ItemsTypes::VERTICAL_STRIPPED);
}

// Each round checks before it changes anything, so a board that already fits keeps its colours.
// Attempts run from 0 to maxAttempts, which allows 51 checks with the current 50. If there are no
// matches, all free pieces are drawn again to find a move; otherwise only the free pieces inside a
// match are.
bool LevelGeneration::Arrange(const std::vector<Item*>& free, bool needed) {
    for (int attempt = 0; attempt <= maxAttempts; ++attempt) {
        const auto matches = GetMatches(level.Board());
        if (matches.empty() && (!needed || IsMovePossible(level.Board()))) return true;

        bool changed = false;
        const auto recolor = [&](Item* item, int exceptColor, bool byWeight) {
            // Pieces outside `free` are fixed, even when they are part of a match.
            if (std::ranges::count(free, item) == 0) return false;
            level.newPieces->GenColor(*item, exceptColor, false, byWeight);
            return changed = true;
        };
        if (matches.empty())
            for (Item* item : free) recolor(item, -1, false);
        // Let each piece of a match avoid another colour, so that they don't all get the same new one.
        for (const std::vector<Cell>& match : matches)
            for (int place = 0; Item * item : level.ItemsOn(match))
                if (recolor(item, item->COLOR + place, true)) ++place;
        // Nothing could be recoloured, so another round would meet the same board.
        if (!changed) return false;
    }
    return false;
}

// --- the reshuffle

void LevelGeneration::NoMatches() {
    // ReGenLevel sets the status back to Playing before NoMatchesCor has finished, so the status
    // alone wouldn't stop a second reshuffle. The flag does.
    if (!isHandlingNoMatches && level.gameStatus() == GameState::Playing) level.StartOnBoard(NoMatchesCor());
}

Routine LevelGeneration::NoMatchesCor() {
    isHandlingNoMatches = true;
    ++noMatchesCount;
    SoundBase::PlayOneShot(&SoundBase::noMatch);
    level.SetGameStatus(GameState::RegenLevel);
    if (level.IsRendered()) ShowBanner();
    co_await Seconds(bannerTime);
    int attempts = 0;
    // Reshuffles at least once. With a maximum of 3, a third failure ends the loop and leaves it
    // to the rocket below to provide a move.
    do {
        co_await ReGenLevel();
    } while (++attempts < BoardRules::Now().maxNoMoreMatchesRegenAttempts && !IsMovePossible(level.Board()));
    if (!IsMovePossible(level.Board())) {
        co_await Seconds(beforeRocket);
        GiveMove();
        co_await Seconds(afterRocket);
    }
    isHandlingNoMatches = false;
    // The goals may have been reached in the meantime.
    level.CheckWinLoseIfSettled();
}

// Gives all plain pieces new colours, and shows this as a shuffle. Power-ups, ingredients, special pieces, caged pieces
// and colours that the level doesn't generate stay as they are.
Routine LevelGeneration::ReGenLevel() {
    const Busy busy(*level.activity, Work::Move, "the board is being reshuffled");
    std::vector<Item*> free;
    std::vector<Whirled> whirled;
    for (Item* item : level.GetItems()) {
        if (item->currentType != ItemsTypes::NONE || !item->square->CanGoOut() ||
            level.newPieces->GetColProbBasedOnItemGenConfig(item->COLOR) == 0)
            continue;
        free.push_back(item);
        // The old colour has to be saved before GenColor replaces it, because Whirl first shows
        // the board with the old colours.
        whirled.push_back({.item = item, .oldColor = item->COLOR});
        // PieceColors::GenColor would take the colour of a LevelItems piece from the level text
        // again.
        item->genFrom = GenFrom::ItemGenConfig;
    }
    for (Item* item : free) level.newPieces->GenColor(*item);
    // Asks only for a board without matches. NoMatchesCor tests for a move itself, and calls again
    // if there is none.
    if (!Arrange(free, false))
        LogError(
            "Failed to generate level: {} in {} iterations without automatch. Possibly a match is forced by Level "
            "Saved Items.",
            level.currentLevel, maxAttempts);
    LevelManager::OnLevelLoaded();
    co_await Whirl(&level, std::move(whirled));

    // The status may have changed during the animation, and Playing must not overwrite a newer
    // state.
    if (level.gameStatus() == GameState::RegenLevel) level.SetGameStatus(GameState::Playing);
}

}  // namespace brisklane
