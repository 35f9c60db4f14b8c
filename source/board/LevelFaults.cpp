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
constexpr int plenty = 1'000'000;

// The last line that begins with this key; 0 when none does. A fault of the whole text has no key.
int LineOf(std::string_view key, std::string_view text) {
    int line = 0, number = 0;
    for (std::string_view one : Split(text, '\n')) {
        ++number;
        if (!key.empty() && one.starts_with(key)) line = number;
    }
    return line;
}

std::string Place(Coord at) { return fmt::format("[{},{}]", at.col, at.row); }

int CellCount(const LargeObstacleText& text, const ObstaclePrefab& prefab) {
    return KindOf(prefab.type).isShrinking ? std::clamp(text.startStage, 0, maxCells) + 1
                                           : prefab.colSpan * prefab.rowSpan;
}
int CellCount(const ItemGeneratorText&, const ItemGeneratorPrefab& prefab) { return prefab.colSpan * prefab.rowSpan; }

int KindNumber(const ObstaclePrefab& prefab) { return static_cast<int>(prefab.type); }
int KindNumber(const ItemGeneratorPrefab& prefab) {
    return static_cast<int>(prefab.type) - static_cast<int>(SquareTypes::ItemGen_01) + 1;
}

SquareTypes SquareTypeOf(const ObstaclePrefab& prefab) { return GetObstacleSquareType(prefab.type); }
SquareTypes SquareTypeOf(const ItemGeneratorPrefab& prefab) { return prefab.type; }

// Takes the object's cells. None when there is no such object, or no room for it.
template <class Text, class Prefab>
const Prefab* Put(const Text& text, const std::vector<Prefab>& prefabs, std::string_view what, LevelConfig& level,
                  const TellFault& tellFault) {
    const std::string name = fmt::format("the {} at {}", what, Place(text.at));
    const auto tell = [&](const std::string& fault) {
        tellFault(what == "large obstacle" ? "Large Obstacles" : "Item Generators", name + " " + fault);
    };
    const Prefab* found = FindPrefab(prefabs, text.prefabIndx);
    if (!found) {
        tell(fmt::format("has the number {}, but they end at {}", text.prefabIndx,
                         std::ranges::max(prefabs, {}, &Prefab::prefabIndx).prefabIndx));
        return nullptr;
    }
    const Prefab& prefab = *found;
    if (text.type != KindNumber(prefab)) tell(fmt::format("is of kind {}, not {}", KindNumber(prefab), text.type));
    const std::vector<Coord> cells = CellsOf(text, BoardData(level.maxCols, level.maxRows));
    if (std::ssize(cells) < CellCount(text, prefab)) tell("reaches beyond the board");
    if (OccupyCells(level, cells, SquareTypeOf(prefab))) return &prefab;
    if (!cells.empty()) tell("stands on another one");
    return nullptr;
}

void PutObstacles(LevelConfig& level, Supply& supply, const TellFault& tellFault) {
    const LargeObstacleTexts texts = ReadLargeObstacles(level.strLargeObstacles, tellFault);
    for (const LargeObstacleText& text : texts.obstacles) {
        const ObstaclePrefab* prefab = Put(text, LargeObstaclePrefabs(), "large obstacle", level, tellFault);
        if (!prefab) continue;
        const bool countsOnce = KindOf(prefab->type).isMultiStage || KindOf(prefab->type).isShrinking;
        supply[KindOf(prefab->type).goal] +=
            countsOnce ? 1 : std::clamp(text.startStage, 0, static_cast<int>(prefab->layers.size()) - 1) + 1;
    }
    if (std::int64_t& hiding = supply[TargetType::LO_MULTISTAGE_HIDDEN]; texts.nHidden >= 0)
        hiding = std::min<std::int64_t>(hiding, std::max<int>(texts.nHidden, static_cast<int>(texts.hiddenAt.size())));
}

// Most generators never run dry.
void PutGenerators(LevelConfig& level, Supply& supply, const TellFault& tellFault) {
    for (const ItemGeneratorText& text : ReadItemGenerators(level.strItemGenerators, tellFault))
        if (const auto* prefab = Put(text, ItemGeneratorPrefabs(), "item generator", level, tellFault))
            for (const GeneratedItem& item : prefab->itemsGenerated)
                supply[item.targetType] += prefab->Capacity > 0 ? prefab->Capacity : plenty;
}

void CountCells(const LevelConfig& level, const BoardData& board, Supply& supply, const TellFault& tellFault) {
    for (const SquareBlocks& square : level.levelSquares) {
        // Objects on several cells have been counted.
        if (const CellKind& kind = KindOf(square.obstacle); kind.object == CellKind::Object::None) ++supply[kind.goal];
        // What lies below a stone goes with it and counts for nothing.
        if (KindOf(square.obstacle).laid != CellKind::Laid::OnGround)
            supply[TargetType::DOUBLE_BLOCK] += square.GroundLayers() > 0;
    }
    supply[TargetType::HIDDEN_OBJECT] = std::ssize(PlaceHiddenObjects(level.strHiddenObjects, board, tellFault));
}

void CountSpecialPieces(const LevelConfig& level, Supply& supply, const TellFault& tellFault) {
    // How many there are of each special piece, by its number.
    std::map<int, int> pieces;
    for (Cell cell = 0; cell < level.maxCols * level.maxRows; ++cell)
        if (const ItemEditor& piece = level.levelItems[cell]; piece.type == ItemsTypes::SPECIAL) ++pieces[piece.color];
    for (const SpecialItemConfig& config : level.specialItemConfigs) {
        if (config.genProb <= 0) continue;
        const SpecialItemPrefab* prefab = FindPrefab(SpecialItemPrefabs(), config.prefabIndx);
        if (!prefab || prefab->type != config.kind) {
            tellFault("Special Item Config", fmt::format("the special piece {} is no {}", config.prefabIndx,
                                                         boost::describe::enum_to_string(config.kind, "?")));
            continue;
        }
        // The most that refills bring includes those that are there from the start.
        int& count = pieces[config.prefabIndx];
        count = config.maxTotal > 0 ? std::max(count, config.maxTotal) : plenty;
    }
    for (const SpecialItemPrefab& prefab : SpecialItemPrefabs())
        if (prefab.hasCollectable) supply[KindOf(prefab.type).goal] += pieces[prefab.prefabIndx];
}

void CountColors(const LevelConfig& level, Supply& supply) {
    for (Cell cell = 0; cell < level.maxCols * level.maxRows; ++cell)
        if (const ItemEditor& piece = level.levelItems[cell];
            piece.type == ItemsTypes::NONE && piece.color >= 0 && piece.color < maxColors)
            ++supply[GetItemTarget(piece.color)];
    // A colour comes only if it comes for every player.
    for (int color = 0; color < maxColors; ++color) {
        bool comes = true;
        for (int skill = 0; skill < skillLevels; ++skill)
            comes &= std::ranges::count(level.GetProbableColors(static_cast<PlayerSkillLevel>(skill)), color) > 0;
        if (comes) supply[GetItemTarget(color)] += plenty;
    }
}

// Power-ups and points are made by playing.
bool HasSupply(TargetType goal) {
    return goal != TargetType::SCORE && !IsPowerupTarget(goal) && !IsIngredientTarget(goal);
}

// How many the goal needs from the start: what spreads grows, but only from what is there.
std::int64_t Needed(const TargetData& goal) {
    return KindOf(GetTargetSquareType(goal.type)).spreads ? std::min(goal.count, 1) : goal.count;
}

void CheckMoves(const BoardData& board, const TellFault& tellFault) {
    bool anyFree = false;
    for (Cell cell = 0; cell < board.Count(); ++cell) anyFree |= board.CanGoInto(cell) && board.CanGoOut(cell);
    if (!anyFree) tellFault("", "it has no move: every piece is caged");
}

// Goes down from a portal's exit and through the next portals. Where that leads back to its entry, pieces would fall
// for ever.
void CheckPortals(const BoardData& board, const TellFault& tellFault) {
    for (Cell entry = 0; entry < board.Count(); ++entry) {
        Cell at = board[entry].portalExit;
        for (int passed = 0; at != noCell && at != entry && passed < board.Count(); ++passed)
            at = board[at].portalExit != noCell ? board[at].portalExit : FallBelow(board, at);
        if (at != entry) continue;
        tellFault("Portals", fmt::format("the portal at {} leads in a circle", Place(board.Place(entry))));
        return;
    }
}

void CheckGoals(const LevelConfig& level, const StartBoard& start, Supply& supply, const TellFault& tellFault) {
    const auto tell = [&](const std::string& fault) { tellFault("TARGETS ", fault); };
    std::int64_t all = 0;
    for (const TargetData& goal : level.targets) {
        const std::string name = fmt::format("the goal {}", boost::describe::enum_to_string(goal.type, "?"));
        all += std::max(goal.count, 0);
        if (IsIngredientTarget(goal.type) && !HasWayOut(goal.type, supply[goal.type] > 0, level, start))
            tell(name + " has no way out: nothing that counts for it can reach a collector");
        if (HasSupply(goal.type) && Needed(goal) > supply[goal.type])
            tell(fmt::format("{} wants {}, but the board has {}", name, goal.count, supply[goal.type]));
    }
    if (all == 0) tell("it has no goal: it would win itself");
    if (all > std::numeric_limits<int>::max()) tell("its goals want more than can be counted");
}

std::vector<std::string> FindFaults(LevelConfig level, std::string_view text) {
    std::vector<std::string> faults = level.faults;
    const TellFault tellFault = [&](std::string_view key, const std::string& fault) {
        const int line = LineOf(key, text);
        faults.push_back(line > 0 ? fmt::format("line {}: {}", line, fault) : fault);
    };
    if (level.limit <= 0) tellFault("LIMIT ", "it is over before the first move");
    Supply supply;
    PutObstacles(level, supply, tellFault);
    PutGenerators(level, supply, tellFault);
    const StartBoard start = BuildBoard(level, tellFault);
    ReadConveyors(level.strConveyors, level.maxCols, level.maxRows, tellFault);
    ReadCollectors(level.strCollectors, start.board, tellFault);
    CountCells(level, start.board, supply, tellFault);
    CountSpecialPieces(level, supply, tellFault);
    CountColors(level, supply);
    CheckMoves(start.board, tellFault);
    CheckPortals(start.board, tellFault);
    CheckGoals(level, start, supply, tellFault);
    return faults;
}

LevelConfig Read(std::string_view text) {
    LevelConfig level;
    level.ProcessGameDataFromString(text, 0);
    CheckBoard(level);
    return level;
}

}  // namespace

int NumberOf(const std::filesystem::path& levelText) {
    const std::string name = levelText.stem().string();
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return number > 0 ? number : levelOfDrafts;
}

void CheckBoard(const LevelConfig& level) {
    const auto isCell = [](const SquareBlocks& square) { return square.block != SquareTypes::NONE; };
    if (std::ranges::none_of(level.levelSquares, isCell)) throw LevelTextError("it has no board");
}

std::vector<std::string> FindLevelFaults(std::string_view text) { return FindFaults(Read(text), text); }

std::vector<std::string> FindFaultyLevels(const std::filesystem::path& gameData) {
    std::vector<std::string> all;
    for (const char* folder : {"levels", "stages"}) {
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(gameData / folder, none)) {
            const std::string file = entry.path().filename().string();
            // What editors keep beside an open file begins or ends with a sign.
            const auto isSign = [](unsigned char letter) { return std::ispunct(letter) != 0; };
            if (isSign(file.front()) || isSign(file.back()) || file == "README.md") continue;
            const std::string name = fmt::format("{}/{}, ", folder, file);
            if (file != std::to_string(NumberOf(entry.path())) + ".txt") {
                all.push_back(name + "no level: they are named 1.txt and so on");
                continue;
            }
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
        TellLevelFaults(name, text, Read(text));
    } catch (const LevelTextError& error) {
        throw LevelTextError(name + ", " + error.what());
    }
}

void TellLevelFaults(const std::string& name, std::string_view text, const LevelConfig& level) {
    for (const std::string& fault : FindFaults(level, text)) engine::LogError("{}, {}", name, fault);
}

}  // namespace brisklane
