/*
 * Holds the table of cell kinds, with one row of properties for each value of SquareTypes, and the
 * lookups that need more than one field of a row. `KindOf` uses a type's number as the index, so
 * the order of the rows must match the enumeration. Large obstacles and generators share most of
 * their properties, so two helpers fill in their rows. Fields that a row leaves out keep the
 * defaults of CellKind.
 */
#include "board/CellKinds.h"

#include <algorithm>

#include "board/goals/Points.h"
#include "board/level_text/LevelConfig.h"

namespace brisklane {

namespace {

using enum SquareTypes;
using Placement = CellKind::Placement;
using Object = CellKind::Object;
using Hit = CellKind::Hit;

using Shards = std::array<const char*, 3>;

// Builds a row for an obstacle that breaks and also takes hits from neighbouring cells. Placement
// and layers keep their defaults, so such a cell is never ground. If fewer than three shards are
// given, the rest stay null, which is how `ShardsOf` finds the end of the list.
constexpr CellKind LargeObstacle(SquareTypes type, TargetType goal, Shards shards) {
    return {.type = type,
            .symbol = 'o',
            .object = Object::LargeObstacle,
            .hit = Hit::Breaks,
            .isHitByNeighbours = true,
            .goal = goal,
            .shards = shards};
}
// Has no parameter for a goal, so `goal` stays NONE: what a generator gives counts for the goals
// of its items, not for the cell.
constexpr CellKind ItemGenerator(SquareTypes type, const char* shards = "wood") {
    return {.type = type,
            .symbol = 'g',
            .object = Object::ItemGenerator,
            .hit = Hit::Breaks,
            .isHitByNeighbours = true,
            .shards = {shards}};
}

}  // namespace

// A new SquareTypes value needs a row here at the same position. DOUBLEBLOCK has no score or goal
// because it becomes BLOCK with two layers on the board, and the row of BLOCK has both. Kinds with
// `defaultLayers` take their number of layers from the level's settings if the text gives none,
// while THRIVING starts with exactly one.
constexpr std::array<CellKind, countOf<SquareTypes>> cellKinds = {{
    {.type = NONE, .symbol = ' ', .conveyorMoves = true, .blocksFalls = true, .placement = Placement::AsGround},
    {.type = EMPTY, .symbol = '.', .canGoInto = true, .conveyorMoves = true, .placement = Placement::AsGround},
    {.type = BLOCK,
     .symbol = 'b',
     .canGoInto = true,
     .conveyorMoves = true,
     .placement = Placement::AsGround,
     .layers = 1,
     .hit = Hit::Breaks,
     .score = scoreForBlock,
     .goal = TargetType::DOUBLE_BLOCK,
     .goalImage = "board/block_1",
     .images = {"board/block_", 2},
     .shards = {"ice", "frost"}},
    {.type = WIREBLOCK,
     .symbol = 'w',
     .canGoInto = true,
     .cagesPiece = true,
     .placement = Placement::OnGround,
     .defaultLayers = &LevelConfig::wireBlockLayers,
     .hit = Hit::Breaks,
     .score = scoreForWireBlock,
     .goal = TargetType::WIRE_BLOCK,
     .goalImage = "board/wire_goal",
     .images = {"board/wire_", 4},
     .shards = {"wire"}},
    {.type = SOLIDBLOCK,
     .symbol = 's',
     .placement = Placement::OnGround,
     .defaultLayers = &LevelConfig::solidBlockLayers,
     .hit = Hit::Breaks,
     .isHitByNeighbours = true,
     .score = scoreForSolidBlock,
     .goal = TargetType::SOLID_BLOCK,
     .goalImage = "board/solid_2",
     .images = {"board/solid_", 5},
     .shards = {"stone", "grit"}},
    {.type = DOUBLEBLOCK,
     .symbol = 'd',
     .canGoInto = true,
     .conveyorMoves = true,
     .placement = Placement::AsGround,
     .becomes = BLOCK,
     .layers = 2,
     .hit = Hit::Breaks,
     .images = {"board/block_", 2},
     .shards = {"ice", "frost"}},
    {.type = UNDESTROYABLE,
     .symbol = 'u',
     .blocksFalls = true,
     .placement = Placement::OnGround,
     .hit = Hit::IsStopped,
     .region = {{0.6f, 0.57f, 0.73f, 1}, "board/rock_face"}},
    {.type = THRIVING,
     .symbol = 't',
     .placement = Placement::OnGround,
     .layers = 1,
     .spreads = true,
     .hit = Hit::Breaks,
     .isHitByNeighbours = true,
     .score = scoreForThrivingBlock,
     .goal = TargetType::THRIVING,
     .goalImage = "board/thriving",
     .region = {{0.29f, 0.76f, 0.55f, 1}, "board/thriving_vine"},
     .shards = {"vines"}},
    LargeObstacle(LO_MULTILAYER, TargetType::LO_MULTILAYER, {"wood", "wood", "iron"}),
    LargeObstacle(LO_MULTISTAGE, TargetType::LO_MULTISTAGE, {"hedge"}),
    LargeObstacle(LO_COLORCHANGER, TargetType::LO_COLORCHANGING, {"glass"}),
    LargeObstacle(LO_MULTILAYER_PWRUP, TargetType::LO_MULTILAYER_PWRUP, {"wood", "iron"}),
    LargeObstacle(LO_MULTISTAGE_PINATA, TargetType::LO_MULTISTAGE_PINATA, {"pumpkin"}),
    LargeObstacle(LO_MULTILAYER_COLORED, TargetType::LO_MULTILAYER_COLORED, {"glass"}),
    LargeObstacle(LO_MULTISTAGE_HIDDEN, TargetType::LO_MULTISTAGE_HIDDEN, {"dry_leaves"}),
    LargeObstacle(LO_MULTILAYER_COLORED_v2, TargetType::LO_MULTILAYER_COLORED_V2, {"glass"}),
    LargeObstacle(LO_MULTISTAGE_COLORED, TargetType::LO_MULTISTAGE_COLORED, {"wood"}),
    ItemGenerator(ItemGen_01),
    ItemGenerator(ItemGen_02),
    ItemGenerator(ItemGen_03),
    ItemGenerator(ItemGen_04),
    ItemGenerator(ItemGen_05),
    ItemGenerator(ItemGen_06),
    ItemGenerator(ItemGen_07),
    ItemGenerator(ItemGen_08),
    ItemGenerator(ItemGen_09, "earth"),
    ItemGenerator(ItemGen_10, "stone"),
    ItemGenerator(ItemGen_11),
    ItemGenerator(ItemGen_12),
    ItemGenerator(ItemGen_13),
    ItemGenerator(ItemGen_14),
    ItemGenerator(ItemGen_15),
    ItemGenerator(ItemGen_16),
    ItemGenerator(ItemGen_17),
    ItemGenerator(ItemGen_18),
    ItemGenerator(ItemGen_19),
    ItemGenerator(ItemGen_20),
    LargeObstacle(LO_SHRINKING_OBSTACLE, TargetType::LO_SHRINKING_OBSTACLE, {"hedge"}),
    LargeObstacle(LO_SHRINKING_OBSTACLE_PWRUP, TargetType::LO_SHRINKING_OBSTACLE_PWRUP, {"thorns"}),
}};

// Stops the build if a row is missing or out of order, since `KindOf` would then return the
// properties of another kind.
static_assert(HasRowForEach<SquareTypes>(cellKinds));

// Uses the last template that is set for all higher layers. With {"ice", "frost"}, layer 0 gives
// "ice", and layers 1 and 4 both give "frost". The list must have no gaps, because the search
// stops at the first null. The layer must not be negative.
const char* CellKind::ShardsOf(int layer) const {
    const auto known = std::ranges::find(shards, nullptr);
    return known == shards.begin() ? nullptr : shards[std::min<std::ptrdiff_t>(layer, known - shards.begin() - 1)];
}

// Goes from a kind on the board back to the one in texts by searching the `becomes` fields. BLOCK
// with 2 layers finds the row of DOUBLEBLOCK. BLOCK with 1 layer finds no row and stays BLOCK.
SquareTypes KindInTexts(SquareTypes type, int layers) {
    const auto kind = std::ranges::find_if(
        cellKinds, [=](const CellKind& one) { return one.becomes == type && one.layers == layers && layers > 0; });
    return kind == cellKinds.end() ? type : kind->type;
}

}  // namespace brisklane
