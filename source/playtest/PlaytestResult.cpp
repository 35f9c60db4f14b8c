#include "playtest/PlaytestResult.h"

#include <algorithm>
#include <limits>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/generation/LevelGeneration.h"
#include "board/goals/Score.h"
#include "engine/core/Random.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"

namespace brisklane {

namespace {

// Lengths of frames, in seconds. Long frames don't matter to the rules, but would cost the player time in timed levels.
constexpr double frame = 0.25;
constexpr double timedFrame = 1.0 / 30;
// In seconds. Longer than any level lasts, so a level that is still running will never end.
constexpr double maxGameSeconds = 3600;

// For playing without a limit. Keep few moves left, because the game gives players who are far ahead fewer pieces for
// their goals.
constexpr int constantMovesLeft = 2;
constexpr int maxTurnsWithoutProgress = 400;
constexpr int maxTurns = 1000;

// Notices when no goal has made progress for a long time.
class ProgressTracker {
public:
    bool CheckIfStuck(const LevelManager& level, int turn) {
        std::int64_t left = 0;
        for (const TargetData& goal : level.LC.targets) left += goal.left;
        if (left < least) least = left, lastGain = turn;
        return turn - lastGain >= maxTurnsWithoutProgress || turn >= maxTurns;
    }

private:
    std::int64_t least = std::numeric_limits<std::int64_t>::max();
    int lastGain = 0;
};

}  // namespace

PlaytestResult PlayLevel(const std::string& text, int number, std::uint32_t seed, PlaytestLimit limit,
                         double thinkingTime) {
    // The level's number decides whether leftover moves become power-ups.
    Preferences::DeleteAll();
    Preferences::SetInt("OpenLevel", number);
    LevelManager::GivenText = text;
    Random::Rules().Seed(seed);
    SceneObject& game = SceneObject::Create("Game");
    LevelManager& level = game.Add<LevelManager>();
    SimulatedPlayer player(seed);
    player.hasUnlimitedMoves = limit == PlaytestLimit::None;
    ProgressTracker progress;

    PlaytestResult result;
    double thought = 0;
    for (double time = 0; time < maxGameSeconds && !result.ended;) {
        const bool isTimed = level.LC.limitType == LIMIT::TIME && !player.hasUnlimitedMoves;
        const double step = isTimed ? timedFrame : frame;
        World::RunFrame(step);
        time += step;
        switch (level.gameStatus()) {
            case GameState::Playing:
                if (player.hasUnlimitedMoves) level.Limit = constantMovesLeft;
                if (!level.activity->IsSettled()) break;
                thought += step;
                if (isTimed && thought < thinkingTime) break;
                thought = 0;
                if (player.hasUnlimitedMoves) time = 0;
                if (player.hasUnlimitedMoves && progress.CheckIfStuck(level, result.turns)) {
                    result.ended = true;
                    break;
                }
                ++result.turns;
                player.MakeMove(level);
                result.tightTurns += player.PossibleSwaps() < 5;
                break;
            case GameState::Win:
                result.won = true;
                result.limitLeft = level.MovesLeft;
                result.ended = true;
                break;
            case GameState::PreFailed:
            case GameState::PlayScreen:
                result.ended = level.levelLoaded;
                break;
            default:
                break;
        }
    }
    result.reshuffles = level.generation->GetNoMoreMatchesCount();
    result.score = level.score->points;
    result.goals = level.LC.targets;
    if (result.won) result.stars = std::clamp(level.score->stars, 1, 3);  // every win has at least one star
    game.Destroy();
    World::RunFrame(frame);
    LevelManager::GivenText.clear();
    return result;
}

}  // namespace brisklane
