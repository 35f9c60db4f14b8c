/*
 * Looks for levels that get stuck or leave the board in a wrong state. For each seed, PlayLevel
 * writes a level text, loads it and alternates between Act, which does one thing a player or the
 * system could do, and Pass, which runs frames of uneven length. WaitUntilSettled then checks the
 * board, and the log is searched for errors after the level is gone. The random generators are all
 * seeded with the level's number.
 */
#include <cstdlib>

#include "board/generation/LevelGeneration.h"
#include "board/goals/BonusPhase.h"
#include "board/level_flow/Continues.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Random.h"
#include "engine/scene/Scenes.h"
#include "tests/board/LevelTest.h"
#include "tests/board/PlayMove.h"
#include "tests/board/RandomLevel.h"

namespace brisklane {
namespace {

int FromEnvironment(const char* name, int usual) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

// Plays random levels with random actions at random times.
class SoakTest : public LevelTest {
protected:
    void PlayLevel(int seed) {
        const kit::LogRecorder heard;
        player.Seed(seed);
        Random::Rules().Seed(seed);
        Random::Effects().Seed(seed);
        LevelManager::GivenText = RandomLevel(player).Write();
        level = &SceneObject::Create("LevelManager").Add<LevelManager>();
        Pass(4);
        // If a text was refused, the player returns home and there is no level to play.
        if (level->levelLoaded) {
            ++played;
            if (player.Range(0, 8) == 0) level->StartRendering();
            // PreFailed does not end the loop, because Act can continue or restart from there.
            for (int act = 0; act < 40 && level->gameStatus() != GameState::Win && !HasFailure(); ++act) {
                const int before = level->turn.moveID;
                Act();
                // Long waits give the board time to come to rest; short ones let the next action
                // fall into running work.
                Pass(player.Range(0, 3) == 0 ? 4 : player.Range(0.0f, 1.0f));
                // A lower moveID counts as 0, so it can't take away moves counted before.
                made += std::max(0, level->turn.moveID - before);
            }
            WaitUntilSettled();
        }
        level->Object().Destroy();
        RunFrame();
        EXPECT_FALSE(heard.Has("ended early") || heard.Has("MissingReference"));
    }

    // The last frame may go past the given time: a frame of 0.5 is run whole even if only 0.1
    // seconds remain. Zero seconds run no frame.
    void Pass(float seconds) {
        for (float passed = 0, frame; passed < seconds; passed += frame)
            RunFrame(frame = player.Range(0, 20) == 0 ? 0.5f : 1 / 15.0f);
    }

    void Act() {
        MoveInput& moves = *level->moves;
        Square& square = *level->GetSquare(player.Range(0, level->LC.maxCols), player.Range(0, level->LC.maxRows));
        const std::optional<PossibleMove> best = FindMove(level->Board());
        const int choice = player.Range(0, 20);
        if (level->gameStatus() == GameState::PreFailed) {
            if (choice < 10)
                level->continues->Continue({});
            else
                level->RestartLevel();
        } else if (choice == 0) {
            level->RestartLevel();
        } else if (choice == 1 && level->gameStatus() == GameState::Playing) {
            // Only a level that was Playing is paused, because Playing is what is set afterwards.
            level->SetGameStatus(GameState::Pause);
            Pass(1);
            level->SetGameStatus(GameState::Playing);
        } else if (choice == 2 && level->activity->CanPlayerMove()) {
            level->generation->NoMatches();
        } else if (choice == 3) {
            LoseClips();
        } else if (choice == 4) {
            level->AppFocused(false);
            level->AppFocused(true);
            level->bonus->SkipPreWin();
        } else if (choice < 7) {
            // Both offsets are drawn freely, so the swap may be diagonal. If there is no neighbor,
            // nothing happens.
            if (Square* next = square.GetNeighbor(player.Range(-1, 2), player.Range(-1, 2))) moves.Swap(square, *next);
        } else if (choice < 9) {
            moves.Press(square.Position());
            moves.Release(square.Position());
        } else if (best) {
            PlayMove(*level, *best);
        }
    }

    // Destroys images of pieces, so that the end of their animations is never reported.
    void LoseClips() {
        for (PieceLook* look : Scenes::FindAll<PieceLook>())
            if (player.Range(0, 3) == 0) look->Object().Destroy();
    }

    void WaitUntilSettled() {
        const auto isOver = [this] {
            const GameState now = level->gameStatus();
            return now == GameState::Win || now == GameState::PreFailed ||
                   (now == GameState::Playing && level->activity->IsSettled());
        };
        // At 15 frames a second, 30000 frames are 2000 seconds of game time.
        for (int frame = 0; frame < 30000 && !isOver(); ++frame) RunFrame(1 / 15.0);
        ASSERT_TRUE(isOver()) << "state " << static_cast<int>(level->gameStatus()) << ", falling "
                              << level->activity->Has(Work::Fall) << ", destroyed "
                              << !level->activity->Has(Work::Destruction) << "\n"
                              << LevelManager::GivenText;
        // In the other end states the board need not be at rest, so only Playing is checked
        // further.
        if (level->gameStatus() != GameState::Playing) return;
        ASSERT_TRUE(IsFilled()) << testing::PrintToString(Shown());
        // Every visible piece is in a cell, where the player can touch it and blasts can hit it.
        for (const Item* item : Scenes::FindAll<Item>()) {
            // Both directions are checked: a piece whose square points to another item would fail
            // here.
            ASSERT_TRUE(item->square && item->square->item == item);
            ASSERT_FALSE(item->falling || item->destroying);
            ASSERT_LT(Distance(item->Object().Position(), item->square->Object().Position()), 0.01f);
        }
    }

    Random player;
    int played = 0;
    int made = 0;
};

// BRISKLANE_SOAK sets the number of levels, and BRISKLANE_SOAK_FIRST the seed of the first one. Use them to repeat a
// failure.
TEST_F(SoakTest, EveryLevelEnds) {
    const int first = FromEnvironment("BRISKLANE_SOAK_FIRST", 1);
    const int count = FromEnvironment("BRISKLANE_SOAK", 300);
    for (int seed = first; seed < first + count && !HasFailure(); ++seed) {
        SCOPED_TRACE(fmt::format("BRISKLANE_SOAK_FIRST={}", seed));
        PlayLevel(seed);
    }
    // Too few levels say little about averages. With the usual 300, more than 240 must load and
    // more than 1500 moves must be made.
    if (count < 100) return;
    EXPECT_GT(played, count * 8 / 10);
    EXPECT_GT(made, count * 5);
}

}  // namespace
}  // namespace brisklane
