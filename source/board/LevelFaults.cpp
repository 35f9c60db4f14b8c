#include "board/LevelFaults.h"

#include <boost/describe/enum_to_string.hpp>
#include <charconv>
#include <optional>

#include "board/goals/GoalKinds.h"
#include "board/level_text/FeatureTexts.h"
#include "board/level_text/LevelConfig.h"
#include "board/objects/ItemGenerator.h"
#include "board/objects/LargeObstacle.h"
#include "engine/core/Log.h"

namespace brisklane {

namespace {

constexpr int levelOfDrafts = 100;

// How many things for a goal lie on the board.
using Supply = std::map<TargetType, int>;

std::string Place(Coord at) { return fmt::format("[{},{}]", at.col, at.row); }

int CellCount(const LargeObstacleText& text, const ObstaclePrefab& prefab) {
    return IsShrinking(prefab.type) ? std::max(text.startStage, 0) + 1 : prefab.colSpan * prefab.rowSpan;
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
                  std::vector<std::string>& faults) {
    const std::string name = fmt::format("the {} at {}", what, Place(text.at));
    if (text.prefabIndx < 0 || text.prefabIndx >= std::ssize(prefabs)) {
        faults.push_back(
            fmt::format("{} has the number {}, but they end at {}", name, text.prefabIndx, prefabs.size() - 1));
        return nullptr;
    }
    const Prefab& prefab = prefabs[text.prefabIndx];
    if (text.type != KindNumber(prefab))
        faults.push_back(fmt::format("{} is of kind {}, not {}", name, KindNumber(prefab), text.type));
    const std::vector<Coord> cells = CellsOf(text, BoardData(level.maxCols, level.maxRows));
    if (std::ssize(cells) < CellCount(text, prefab)) faults.push_back(name + " reaches beyond the board");
    if (OccupyCells(level, cells, SquareTypeOf(prefab))) return &prefab;
    if (!cells.empty()) faults.push_back(name + " stands on another one");
    return nullptr;
}

void PutObstacles(LevelConfig& level, Supply& supply, std::vector<std::string>& faults) {
    const LargeObstacleTexts texts = ReadLargeObstacles(level.strLargeObstacles);
    for (const LargeObstacleText& text : texts.obstacles) {
        const ObstaclePrefab* prefab = Put(text, LargeObstaclePrefabs(), "large obstacle", level, faults);
        if (!prefab) continue;
        const bool countsOnce = IsMultiStage(prefab->type) || IsShrinking(prefab->type);
        supply[GetObstacleTarget(prefab->type)] +=
            countsOnce ? 1 : std::clamp(text.startStage + 1, 1, static_cast<int>(prefab->layers.size()));
    }
    if (int& hiding = supply[TargetType::LO_MULTISTAGE_HIDDEN]; texts.nHidden >= 0)
        hiding = std::min(hiding, std::max<int>(texts.nHidden, static_cast<int>(texts.hiddenAt.size())));
}

// Most generators never run dry.
void PutGenerators(LevelConfig& level, Supply& supply, std::vector<std::string>& faults) {
    constexpr int noLimit = 1'000'000;
    for (const ItemGeneratorText& text : ReadItemGenerators(level.strItemGenerators))
        if (const auto* prefab = Put(text, ItemGeneratorPrefabs(), "item generator", level, faults))
            supply[prefab->item.targetType] += prefab->Capacity > 0 ? prefab->Capacity : noLimit;
}

void CountCells(const LevelConfig& level, Supply& supply) {
    for (const SquareBlocks& square : level.levelSquares) {
        // Objects on several cells have been counted.
        if (const CellKind& kind = KindOf(square.obstacle); kind.object == CellKind::Object::None) ++supply[kind.goal];
        supply[TargetType::DOUBLE_BLOCK] += square.GroundLayers() > 0;
    }
    supply[TargetType::HIDDEN_OBJECT] = static_cast<int>(ReadHiddenObjects(level.strHiddenObjects).size());
}

// Everything else comes with the refills, or grows.
bool LiesOnTheBoard(TargetType goal) {
    const CellKind& kind = KindOf(GetTargetSquareType(goal));
    return (TakesLayersOf(goal, kind.type) && !kind.spreads) || goal == TargetType::HIDDEN_OBJECT ||
           (goal >= TargetType::LO_MULTILAYER && IsLargeObstacle(GetTargetSquareType(goal))) ||
           (goal >= TargetType::DC_01 && goal <= TargetType::DC_10);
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

std::vector<std::string> FindLevelFaults(std::string_view text) {
    LevelConfig level;
    level.ProcessGameDataFromString(text, 0);
    CheckBoard(level);
    std::vector<std::string> faults;
    Supply supply;
    PutObstacles(level, supply, faults);
    PutGenerators(level, supply, faults);
    CountCells(level, supply);
    for (const TargetData& goal : level.targets)
        if (LiesOnTheBoard(goal.type) && goal.count > supply[goal.type])
            faults.push_back(fmt::format("the goal {} wants {}, but the board has {}",
                                         boost::describe::enum_to_string(goal.type, "?"), goal.count,
                                         supply[goal.type]));
    return faults;
}

void TellLevelFaults(const std::string& name, std::string_view text) {
    try {
        for (const std::string& fault : FindLevelFaults(text)) engine::LogWarning("{}: {}", name, fault);
    } catch (const LevelTextError& error) {
        throw LevelTextError(name + ", " + error.what());
    }
}

}  // namespace brisklane
