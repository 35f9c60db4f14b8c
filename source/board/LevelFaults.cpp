/*
 * Checks level texts for goals, portals and boards that can't work. A text is read into a
 * LevelConfig, then the Count functions add up in a Supply how much the board can give for each
 * goal, and the Check functions compare this with what the level asks for. All counting has to be
 * done before the goals are checked. Faults are collected as sentences, while a text that can't be
 * read ends in a LevelTextError. The search through the folders turns that error into one more
 * sentence and goes on with the next file.
 */
#include "board/LevelFaults.h"

#include <boost/describe/enum_to_string.hpp>
#include <cctype>
#include <charconv>
#include <limits>
#include <optional>

#include "board/FindPrefab.h"
#include "board/WayOut.h"
#include "board/cascade/Falls.h"
#include "board/features/HiddenObjects.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalKinds.h"
#include "board/level_text/FeatureTexts.h"
#include "board/level_text/Fields.h"
#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "board/objects/ItemGenerator.h"
#include "board/objects/LargeObstacle.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace brisklane {

namespace {

constexpr int levelOfDrafts = 100;

// How many things for a goal the board has; plenty of what always comes anew.
using Supply = std::map<TargetType, std::int64_t>;
// A finite number, so that endless sources can be added and compared like all others. Several of
// them may add up to more, which the 64-bit counts can hold.
constexpr int plenty = 1'000'000;

std::string Place(Coord at) { return fmt::format("[{},{}]", at.col, at.row); }

// Each obstacle in the text must have a known prefab with at least one layer, because the result
// of the search is used without a check.
void CountObstacles(const LargeObstacleTexts& texts, Supply& supply) {
    for (const LargeObstacleText& text : texts.obstacles) {
        const ObstaclePrefab& prefab = *FindPrefab(LargeObstaclePrefabs(), text.prefabIndx);
        // These obstacles count once as a whole. All others count once for each layer that they
        // start with.
        const bool countsOnce = KindOf(prefab.type).isMultiStage || KindOf(prefab.type).isShrinking;
        // `startStage` is an index from 0, so 1 means two layers. With three layers in the prefab,
        // a stage of 5 is cut to 2 and counts as 3.
        supply[KindOf(prefab.type).goal] +=
            countsOnce ? 1 : std::clamp(text.startStage, 0, static_cast<int>(prefab.layers.size()) - 1) + 1;
    }
    // A negative `nHidden` sets no limit. Otherwise, with five such obstacles, `nHidden` 2 and
    // three places in `hiddenAt`, the count drops from 5 to 3.
    if (std::int64_t& hiding = supply[TargetType::LO_MULTISTAGE_HIDDEN]; texts.nHidden >= 0)
        hiding = std::min<std::int64_t>(hiding, std::max<int>(texts.nHidden, static_cast<int>(texts.hiddenAt.size())));
}

// Most generators never run dry.
void CountGenerators(const std::vector<ItemGeneratorText>& texts, Supply& supply) {
    for (const ItemGeneratorText& text : texts) {
        const ItemGeneratorPrefab& prefab = *FindPrefab(ItemGeneratorPrefabs(), text.prefabIndx);
        // The capacity isn't divided among the items: a capacity of 10 with two items adds 10 to
        // the goal of each. This is the most that each goal can get, not what they get together.
        for (const GeneratedItem& item : prefab.itemsGenerated)
            supply[item.targetType] += prefab.Capacity > 0 ? prefab.Capacity : plenty;
    }
}

// Counts cells, not layers: a cell whose ground has two layers adds one to DOUBLE_BLOCK.
void CountCells(const LevelConfig& level, Supply& supply) {
    for (const SquareBlocks& square : level.levelSquares) {
        // Objects on several cells have been counted.
        if (const CellKind& kind = KindOf(square.obstacle); kind.object == CellKind::Object::None) ++supply[kind.goal];
        // What lies below a stone goes with it and counts for nothing.
        if (KindOf(square.obstacle).laid != CellKind::Laid::OnGround)
            supply[TargetType::DOUBLE_BLOCK] += square.GroundLayers() > 0;
    }
    supply[TargetType::HIDDEN_OBJECT] = std::ssize(level.hiddenObjects);
}

void CountSpecialPieces(const LevelConfig& level, Supply& supply) {
    // How many there are of each special piece, by its number.
    std::map<int, int> pieces;
    // The colour of a SPECIAL piece holds the number of its prefab, so it serves as the key here.
    for (Cell cell = 0; cell < level.maxCols * level.maxRows; ++cell)
        if (const ItemEditor& piece = level.levelItems[cell]; piece.type == ItemsTypes::SPECIAL) ++pieces[piece.color];
    for (const SpecialItemConfig& config : level.specialItemConfigs) {
        // A piece that is never generated adds nothing to those that are on the board from the
        // start.
        if (config.genProb <= 0) continue;
        const SpecialItemPrefab* prefab = FindPrefab(SpecialItemPrefabs(), config.prefabIndx);
        if (!prefab || prefab->type != config.kind) continue;
        // The most that refills bring includes those that are there from the start.
        int& count = pieces[config.prefabIndx];
        // With 3 pieces at the start and a maximum of 5, the count is 5. With 7 at the start it
        // stays 7. Without a maximum there is no end to them.
        count = config.maxTotal > 0 ? std::max(count, config.maxTotal) : plenty;
    }
    for (const SpecialItemPrefab& prefab : SpecialItemPrefabs())
        if (prefab.hasCollectable) supply[KindOf(prefab.type).goal] += pieces[prefab.prefabIndx];
}

// Adds the pieces that the text places with a fixed colour, then plenty for each colour that
// refills can bring.
void CountColors(const LevelConfig& level, Supply& supply) {
    for (Cell cell = 0; cell < level.maxCols * level.maxRows; ++cell)
        if (const ItemEditor& piece = level.levelItems[cell];
            piece.type == ItemsTypes::NONE && piece.color >= 0 && piece.color < maxColors)
            ++supply[GetItemTarget(piece.color)];
    // A colour comes only if it comes for every player.
    for (int color = 0; color < maxColors; ++color) {
        // One skill level without the colour is enough to clear this, since the goal must be
        // within reach at every level.
        bool comes = true;
        for (int skill = 0; skill < skillLevels; ++skill)
            comes &= std::ranges::count(level.GetProbableColors(static_cast<PlayerSkillLevel>(skill)), color) > 0;
        if (comes) supply[GetItemTarget(color)] += plenty;
    }
}

// Power-ups and points are made by playing.
bool HasSupply(TargetType goal) {
    // Ingredients are left out too, because `CheckGoals` asks `HasWayOut` about them instead.
    return goal != TargetType::SCORE && !IsPowerupTarget(goal) && !IsIngredientTarget(goal);
}

// How many the goal needs from the start: what spreads grows, but only from what is there.
std::int64_t Needed(const TargetData& goal) {
    // A goal of 20 THRIVING cells needs just one at the start, but a board with none can never
    // give any.
    return KindOf(GetTargetSquareType(goal.type)).spreads ? std::min(goal.count, 1) : goal.count;
}

void CheckMoves(const BoardData& board, const TellFault& tellFault) {
    bool anyFree = false;
    // One cell that pieces can enter and leave is enough. This doesn't look for a real match.
    for (Cell cell = 0; cell < board.Count(); ++cell) anyFree |= board.CanGoInto(cell) && board.CanGoOut(cell);
    if (!anyFree) tellFault("", "it has no move: every piece is caged");
}

// Goes down from a portal's exit and through the next portals. Where that leads back to its entry, pieces would fall
// for ever.
void CheckPortals(const BoardData& board, const TellFault& tellFault) {
    for (Cell entry = 0; entry < board.Count(); ++entry) {
        Cell at = board[entry].portalExit;
        // The limit on steps ends walks that get caught in a circle without `entry`. Such a circle
        // is found when the outer loop comes to a portal that belongs to it. Cells without a
        // portal start at `noCell` and skip the walk.
        for (int passed = 0; at != noCell && at != entry && passed < board.Count(); ++passed)
            at = board[at].portalExit != noCell ? board[at].portalExit : FallBelow(board, at);
        if (at != entry) continue;
        tellFault("Portals", fmt::format("the portal at {} leads in a circle", Place(board.Place(entry))));
        // Stops after the first circle, because every other portal in the same circle would be
        // reported again.
        return;
    }
}

void CheckGoals(const LevelConfig& level, const BoardData& board, Supply& supply, const TellFault& tellFault) {
    const auto tell = [&](const std::string& fault) { tellFault("TARGETS ", fault); };
    // Has 64 bits, so that the sum can pass the limit of an int and still be compared with it
    // below.
    std::int64_t all = 0;
    for (const TargetData& goal : level.targets) {
        const std::string name = fmt::format("the goal {}", boost::describe::enum_to_string(goal.type, "?"));
        all += std::max(goal.count, 0);
        if (IsIngredientTarget(goal.type) && !HasWayOut(goal.type, supply[goal.type] > 0, level, board))
            tell(name + " has no way out: nothing that counts for it can reach a collector");
        if (HasSupply(goal.type) && Needed(goal) > supply[goal.type])
            tell(fmt::format("{} wants {}, but the board has {}", name, goal.count, supply[goal.type]));
    }
    if (all > std::numeric_limits<int>::max()) tell("its goals want more than can be counted");
}

// Starts with the faults noted while the text was read, then adds those of the whole board. The
// first argument of `tellFault`, the section, is dropped here.
std::vector<std::string> FindFaults(const LevelConfig& level) {
    std::vector<std::string> faults = level.faults;
    const TellFault tellFault = [&](std::string_view, const std::string& fault) { faults.push_back(fault); };
    Supply supply;
    CountObstacles(level.largeObstacles, supply);
    CountGenerators(level.itemGenerators, supply);
    const BoardData board = BuildBoard(level);
    CountCells(level, supply);
    CountSpecialPieces(level, supply);
    CountColors(level, supply);
    CheckMoves(board, tellFault);
    CheckPortals(board, tellFault);
    CheckGoals(level, board, supply, tellFault);
    return faults;
}

LevelConfig Read(std::string_view text) {
    LevelConfig level;
    level.ProcessGameDataFromString(text, 0);
    level.CheckBoard();
    return level;
}

}  // namespace

// Reads the digits at the start of the name: "12.txt" gives 12, and so does "12b.txt". Names
// without leading digits, numbers below 1 and numbers too large for an int all give
// `levelOfDrafts`.
int NumberOf(const std::filesystem::path& levelText) {
    const std::string name = levelText.stem().string();
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return number > 0 ? number : levelOfDrafts;
}

std::vector<std::string> FindLevelFaults(std::string_view text) { return FindFaults(Read(text)); }

std::vector<std::string> FindFaultyLevels(const std::filesystem::path& gameData) {
    std::vector<std::string> all;
    for (const char* folder : {"levels", "stages"}) {
        // With this argument, a folder that doesn't exist gives an empty list instead of an
        // exception.
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(gameData / folder, none)) {
            const std::string file = entry.path().filename().string();
            // What editors keep beside an open file begins or ends with a sign.
            const auto isSign = [](unsigned char letter) { return std::ispunct(letter) != 0; };
            if (isSign(file.front()) || isSign(file.back()) || file == "README.md") continue;
            const std::string name = fmt::format("{}/{}, ", folder, file);
            // Building the name again from its number catches what `NumberOf` lets pass: "12b.txt"
            // and "012.txt" both differ from "12.txt".
            if (file != std::to_string(NumberOf(entry.path())) + ".txt") {
                all.push_back(name + "no level: they are named 1.txt and so on");
                continue;
            }
            // A file that can't be opened is checked as an empty text. The error of one text is
            // noted here, so the remaining files are still checked.
            try {
                for (const std::string& fault : FindLevelFaults(engine::ReadFile(entry.path()).value_or("")))
                    all.push_back(name + fault);
            } catch (const LevelTextError& error) {
                all.push_back(name + error.what());
            }
        }
    }
    return all;
}

void TellLevelFaults(const std::string& name, std::string_view text) {
    try {
        for (const std::string& fault : FindLevelFaults(text)) engine::LogError("{}, {}", name, fault);
    } catch (const LevelTextError& error) {
        // Throws a new error, because the caught one doesn't know the name of the text.
        throw LevelTextError(name + ", " + error.what());
    }
}

}  // namespace brisklane
