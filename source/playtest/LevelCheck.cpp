#include "playtest/LevelCheck.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <charconv>
#include <fmt/ranges.h>
#include <limits>
#include <set>

#include "board/FindPrefab.h"
#include "board/cascade/Falls.h"
#include "board/goals/GoalKinds.h"
#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "board/new_pieces/RarePieces.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "engine/core/SourceFiles.h"
#include "engine/core/WarningCollector.h"
#include "engine/data/Files.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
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

// Builds the board as it is when the player has broken everything that can break.
BoardData BuildClearedBoard(LevelConfig level) {
    std::erase_if(level.partitions, [](const PartitionText& fence) { return fence.breakSteps > 0; });
    BoardData board = BuildBoard(level);
    for (CellData& cell : board.cells)
        if (!KindOf(cell.type).blocksFalls) cell.type = SquareTypes::EMPTY;
    for (const ItemGeneratorText& generator : level.itemGenerators)
        if (!FindPrefab(ItemGeneratorPrefabs(), generator.prefabIndx)->destructible)
            for (const Cell cell : generator.cells) board[cell].type = SquareTypes::UNDESTROYABLE;
    return board;
}

// Returns the cells into which a piece falls from this one when they are free.
std::vector<Cell> FallTargets(const BoardData& board, Cell cell) {
    if (!board.CanGoInto(cell)) return {};
    if (board[cell].portalExit != noCell) return {board[cell].portalExit};
    std::vector<Cell> targets{FallBelow(board, cell)};
    // Pieces only fall diagonally into a cell if no others fall into it from above.
    for (const Cell side : {FallBelowLeft(board, cell), FallBelowRight(board, cell)})
        if (side != noCell && !FallPossibleFromAboveSq(board, side)) targets.push_back(side);
    return targets;
}

// Players can hardly carry ingredients sideways, so new ones must appear where they can fall to a collector. Those that
// are on the board from the start may have to be carried.
std::vector<std::string> FindTrappedIngredients(LevelConfig level) {
    for (TargetData& goal : level.targets) {
        const auto counts = [&](const ItemEditor& item) {
            return item.type == ItemsTypes::INGREDIENT &&
                   CountsFor(goal.type, item.type, GetIngredientColor(TargetType::INGREDIENT1) + item.color);
        };
        goal.left = goal.count - static_cast<int>(std::ranges::count_if(level.levelItems, counts));
    }
    // Beehives throw honey into all columns, preferably into the upper half of the board.
    const bool hasBeehive = std::ranges::any_of(level.itemGenerators, [&](const ItemGeneratorText& generator) {
        const GeneratedItem& item = FindPrefab(ItemGeneratorPrefabs(), generator.prefabIndx)->itemsGenerated.front();
        return item.itemType == ItemsTypes::INGREDIENT && level.FindTarget(item.targetType);
    });

    const BoardData board = BuildClearedBoard(level);
    const auto distances = CollectorDistances(level, board, [&](Cell cell) { return FallTargets(board, cell); });
    std::set<int> trapped;
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        if (distances[cell] < maxCells || !board.CanGoInto(cell)) continue;
        const Coord at = board.Place(cell);
        if ((board[cell].canGenNewItem && ChooseIngredient(level, board, cell, 0)) ||
            (hasBeehive && at.row < board.rows / 2))
            trapped.insert(at.col);
    }
    if (trapped.empty()) return {};
    return {
        fmt::format("new ingredients in these columns can't fall to a collector: {}. Give them a way out, or list "
                    "only other columns in Ingerdient Cols",
                    fmt::join(trapped, ","))};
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
    if (const auto loop = FindPortalLoop(BuildBoard(level)); !loop.empty()) return loop;
    if (const auto trapped = FindTrappedIngredients(level); !trapped.empty()) return trapped;
    return CheckByPlaying(text, level);
}

std::vector<std::string> CheckLevelFolders(const std::filesystem::path& gameData) {
    const auto& general = LoadedGameConfigurations::Instance().miscellaneousConfigs;  // empty after errors
    std::vector<std::string> all;
    for (const char* folder : {"levels", "stages"}) {
        if (!std::filesystem::is_directory(gameData / folder)) continue;
        for (const auto& entry : engine::SourceFiles(gameData / folder)) {
            const std::string file = entry.path().filename().string();
            if (file == "README.md") continue;
            const std::string name = fmt::format("{}/{}, ", folder, file);
            const int number = LevelNumberOf(file);
            if (file != std::to_string(number) + ".txt") {
                all.push_back(name + "not a level: levels are named 1.txt, 2.txt and so on");
                continue;
            }
            if (folder == std::string_view("levels") && general && number > general->MaxLevels)
                all.push_back(fmt::format("{}players never get there: MaxLevels is {} in MISCELLANEOUS_CONFIG", name,
                                          general->MaxLevels));
            for (const std::string& error : CheckLevelText(engine::ReadFile(entry.path()).value_or(""), number))
                all.push_back(name + error);
        }
    }
    return all;
}

}  // namespace brisklane
