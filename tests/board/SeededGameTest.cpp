#include <boost/algorithm/string/replace.hpp>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "board/goals/Score.h"
#include "engine/core/Random.h"
#include "tests/board/LevelTest.h"
#include "tests/board/PlayMove.h"
#include "tests/board/RandomLevel.h"

namespace brisklane {
namespace {

class SeededGameTest : public LevelTest {
protected:
    // Returns the board and the points before each move. `frames` is the number of frames per second. If `isRendered`
    // is true, the board is rendered from the start. Timed levels get a limit of moves instead, because their result
    // depends on the player's speed.
    std::vector<std::string> PlayThrough(int seed, int frames, bool isRendered) {
        Random text(seed);
        LevelManager::GivenText = boost::replace_all_copy(RandomLevel(text).Write(), "LIMIT 1/", "LIMIT 0/");
        Random::Rules().Seed(seed);
        Random::Effects().Seed(seed + frames);
        level = &SceneObject::Create("LevelManager").Add<LevelManager>();
        std::vector<std::string> story;
        for (int frame = 0; frame < 300 * frames && story.size() < 12; ++frame) {
            RunFrame(1.0 / frames);
            if (isRendered && !level->GetSquaresArray().empty()) level->StartRendering();
            if (level->gameStatus() != GameState::Playing || !level->activity->IsSettled()) continue;
            story.push_back(fmt::format("{} {}", fmt::join(Shown(), "/"), level->score->points));
            const std::optional<PossibleMove> best = FindMove(level->Board());
            if (!best) break;
            PlayMove(*level, *best);
        }
        level->Object().Destroy();
        RunFrame();
        return story;
    }
};

TEST_F(SeededGameTest, GameDoesNotDependOnFrameRateOrRendering) {
    std::size_t moves = 0;
    for (int seed = 1; seed <= 20; ++seed) {
        const std::vector<std::string> story = PlayThrough(seed, 60, false);
        moves += story.size();
        EXPECT_EQ(PlayThrough(seed, 60, true), story) << "rendered, seed " << seed;
        EXPECT_EQ(PlayThrough(seed, 24, false), story) << "at 24 frames a second, seed " << seed;
        EXPECT_EQ(PlayThrough(seed, 4, true), story) << "at 4 frames a second, seed " << seed;
    }
    EXPECT_GT(moves, 100u);
}

}  // namespace
}  // namespace brisklane
