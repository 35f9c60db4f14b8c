#include "playtest/LevelCheck.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <cctype>
#include <charconv>
#include <limits>

#include "board/cascade/Falls.h"
#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "engine/core/WarningCollector.h"
#include "engine/data/Files.h"
#include "playtest/PlaytestResult.h"
#include "playtest/SimulatedPlayer.h"

namespace brisklane {

namespace {

constexpr int draftLevelNumber = 100;
// The simulated player may lose a level that can be won, or need too many moves, so try several games.
constexpr int maxLostGames = 10;
constexpr int maxSlowGames = 100;

// Follows a piece that falls from a portal's exit, also through further portals. If it returns to the entry, it would
// fall forever. Playing the level doesn't always show that.
std::vector<std::string> FindPortalLoop(const BoardData& board) {
    for (Cell entry = 0; entry < board.Count(); ++entry) {
        Cell at = board[entry].portalExit;
        for (int passed = 0; at != noCell && at != entry && passed < board.Count(); ++passed)
            at = board[at].portalExit != noCell ? board[at].portalExit : FallBelow(board, at);
        const Coord place = board.Place(entry);
        if (at == entry) return {fmt::format("the portal at [{},{}] leads in a circle", place.col, place.row)};
    }
    return {};
}

std::vector<std::string> DescribeLoss(const PlaytestResult& lost) {
    if (!lost.ended) return {fmt::format("the game is stuck after move {}", lost.turns)};
    std::vector<std::string> errors;
    for (const TargetData& goal : lost.goals)
        if (goal.left > 0 && goal.type != TargetType::SCORE)  // the score always grows
            errors.push_back(fmt::format("can't reach the goal {}: {} of {} still missing after {} moves",
                                         boost::describe::enum_to_string(goal.type, "?"), goal.left, goal.count,
                                         lost.turns));
    return errors;
}

std::vector<std::string> CheckByPlaying(const std::string& text, const LevelConfig& level) {
    const double movesInLimit = level.limit / (level.limitType == LIMIT::TIME ? SimulatedPlayer::thinkingTime : 1);
    std::vector<std::string> errors;
    int slow = 0, fewestMoves = std::numeric_limits<int>::max();
    for (int game = 1; game - slow <= maxLostGames && slow < maxSlowGames; ++game) {
        engine::WarningCollector warnings;
        const PlaytestResult result = PlayLevel(text, level.levelNumber, game, PlaytestLimit::None);
        if (!warnings.messages.empty()) return warnings.messages;
        if (!result.won) {
            errors = DescribeLoss(result);
            continue;
        }
        if (result.turns == 0) return {"the level is won before the first move"};
        // Some levels can only be won because they give extra moves.
        if (result.turns <= movesInLimit || PlayLevel(text, level.levelNumber, game).won) return {};
        ++slow;
        fewestMoves = std::min(fewestMoves, result.turns);
    }
    if (slow > 0) return {fmt::format("LIMIT is too low: the level takes at least {} moves", fewestMoves)};
    return errors;
}

}  // namespace

int LevelNumberOf(const std::filesystem::path& levelText) {
    const std::string name = levelText.stem().string();
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return number > 0 ? number : draftLevelNumber;
}

std::vector<std::string> CheckLevelText(const std::string& text, int number) {
    LevelConfig level;
    try {
        level.ProcessGameDataFromString(text, number);
        level.CheckBoard();
    } catch (const LevelTextError& error) {
        return {error.what()};
    }
    // Don't play a level with faulty parts: the game would leave them out, so it would be a different level.
    if (!level.errors.empty()) return level.errors;
    const std::vector<std::string> circle = FindPortalLoop(BuildBoard(level));
    return circle.empty() ? CheckByPlaying(text, level) : circle;
}

std::vector<std::string> CheckLevelFolders(const std::filesystem::path& gameData, int lastLevel) {
    std::vector<std::string> all;
    for (const char* folder : {"levels", "stages"}) {
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(gameData / folder, none)) {
            const std::string file = entry.path().filename().string();
            // Skip the temporary files of text editors. Their names begin or end with a punctuation mark.
            const auto isPunctuation = [](unsigned char letter) { return std::ispunct(letter) != 0; };
            if (isPunctuation(file.front()) || isPunctuation(file.back()) || file == "README.md") continue;
            const std::string name = fmt::format("{}/{}, ", folder, file);
            const int number = LevelNumberOf(file);
            if (file != std::to_string(number) + ".txt") {
                all.push_back(name + "not a level: levels are named 1.txt, 2.txt and so on");
                continue;
            }
            if (folder == std::string_view("levels") && number > lastLevel)
                all.push_back(fmt::format("{}players never get there: MaxLevels is {}", name, lastLevel));
            for (const std::string& error : CheckLevelText(engine::ReadFile(entry.path()).value_or(""), number))
                all.push_back(name + error);
        }
    }
    return all;
}

}  // namespace brisklane
