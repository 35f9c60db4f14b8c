/*
 * Checks obstacles that cover several cells, and the messages of the level check. The fixture
 * builds a board with a list of obstacles, strikes cells by match or by blast, and reads the
 * remaining goal and the covered cells. The level check tests pass a level text to CheckLevelText
 * instead and compare the messages, which also cover goals, portals, conveyors and collectors. In
 * those tests an empty list of messages means that the level is fine.
 */
#include <gmock/gmock.h>

#include "board/FindPrefab.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObstaclePrefab.h"
#include "playtest/LevelCheck.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

class LargeObstaclesTest : public LevelTest {
protected:
    // A board of six columns and rows. Refills only add red, orange and pink pieces.
    void PlayWith(std::string_view obstacles, std::string_view goal) {
        // The list holds twelve numbers for each of five skills, 60 in all. The comma after the
        // last one is removed, because commas may stand only between numbers.
        std::string colors = "Item Prob Data ";
        for (int skill = 0; skill < 5; ++skill) colors += "10,0,10,0,10,0,0,0,0,0,0,0,";
        colors.pop_back();
        Play(LevelText({"BDEBFE", "EFDEBD", "DBEFDE", "FEDBEF", "BDFEDB", "EFBDFE"},
                       fmt::format("{}\nItem Gen Cols 99\nTARGETS {}\nLarge Obstacles {}\n", colors, goal, obstacles)));
    }
    int Left() const { return level->goals->GetTargets()[0].left; }
    int Covered() const {
        return static_cast<int>(std::ranges::count_if(
            level->GetSquaresArray(), [](const Square* square) { return IsLargeObstacle(square->Type()); }));
    }
    // Hits these cells with a match of a colour. Without a colour, hits them with a blast from cell 5,5.
    void Hit(std::initializer_list<Coord> cells, int matchClr = noMatchColor) {
        // All cells are hit before the board settles, so they belong to one match or one blast.
        // Two cells of the same obstacle then count as a single hit. The blast square is the same
        // for each blast, which is how hits from one blast can be told apart from a match.
        for (const Coord at : cells)
            level->hits->DestroyBlock(*level->GetSquare(at.col, at.row),
                                      {.byPowerup = matchClr == noMatchColor,
                                       .blastSq = matchClr == noMatchColor ? level->GetSquare(5, 5) : nullptr,
                                       .matchClr = matchClr});
        Settle();
    }
};

// Level texts refer to these objects by number.
TEST(Prefabs, EachHasItsOwnNumber) {
    // Compares addresses, not contents. If two entries shared a number, the search could return
    // just one of them, and the check would fail for the other.
    const auto check = [](const auto& prefabs) {
        for (const auto& prefab : prefabs) EXPECT_EQ(FindPrefab(prefabs, prefab.prefabIndx), &prefab);
    };
    check(LargeObstaclePrefabs());
    check(ItemGeneratorPrefabs());
    check(SpecialItemPrefabs());
}

TEST_F(LargeObstaclesTest, LevelCheckListsObstaclesThatDoNotFit) {
    const auto errors = [](std::string_view obstacles, std::string_view goal) {
        return CheckLevelText(LevelText({"BDEB", "EFDE", "DBEF", "FEDB"},
                                        fmt::format("TARGETS {}\nLarge Obstacles {}\n", goal, obstacles)),
                              100);
    };
    // For this kind the last number counts layers from 0, so a 2 means three layers and is enough
    // for a goal of 3.
    EXPECT_THAT(errors("|[0,0,0,0,2]", "LO_MULTILAYER:3"), testing::IsEmpty());
    // On a board of four columns, an obstacle two cells wide at column 3 sticks out. The entry at
    // [0,2] gets two messages, and it still blocks its cells, so the one at [1,2] overlaps it. The
    // messages have to come in the order of the entries, with the one about hiding at the end.
    EXPECT_THAT(
        errors("hidden=1|[3,0,0,0,0] [0,2,0,1,3] [1,2,0,0,0] [0,0,99,0,0]", "LO_MULTILAYER:3"),
        ElementsAre("line 8: the large obstacle at [3,0] reaches beyond the board",
                    "line 8: the large obstacle at [0,2] is of kind 0, not 1",
                    "line 8: the large obstacle at [0,2] has no such layer",
                    "line 8: the large obstacle at [1,2] overlaps another one",
                    fmt::format("line 8: the large obstacle at [0,0] has the number 99, but the highest one is {}",
                                LargeObstaclePrefabs().back().prefabIndx),
                    "line 8: only 0 of them can hide something"));
}

// The simulated player has no limit, and tries for a long time.
TEST_F(LargeObstaclesTest, LevelCheckListsGoalsThatCannotBeReached) {
    constexpr const char *fine = "", *egg = "Special Item Config [MultiStage:9-2-3-2-1-0-]\n";
    // The two egg rows use the same configuration: three items can be collected, and a goal of 4
    // leaves one missing. In the last row the portals form a circle, because a piece falls from
    // [0,3] to [1,0], down to [1,3], on to [0,1] and back to [0,3]. Leading to column 2 instead
    // makes the row before it valid.
    const struct {
        const char *goals, *header, *error;
    } cases[] = {
        {"ITEM1:20,PWR_VERT_HORI_STRIPPED:5", "", fine},
        {"SCORE:1000000", "", fine},
        {"PWR_RAINBOW:1", "Disabled Powerups RAINBOW-NONE\n", "the goal PWR_RAINBOW: 1 of 1"},
        {"SOLID_BLOCK:1", "", "the goal SOLID_BLOCK: 1 of 1 still missing after 400 moves"},
        {"LO_MULTILAYER:3", "Large Obstacles |[0,0,0,0,1]\n", "1 of 3 still missing"},
        {"SI_MULTISTAGE:3", egg, fine},
        {"SI_MULTISTAGE:4", egg, "1 of 4 still missing"},
        {"ITEM6:5", "COLOR LIMIT 4\n", "the goal ITEM6"},
        {"THRIVING:5", "", "before the first move"},
        {"HIDDEN_OBJECT:1", "Hidden Objects [0,0,0]\n", "before the first move"},
        {"DC_06:1", "Item Generators configCSV|[0,0,5,6]\n", "the goal DC_06"},
        {"ITEM1:2000000000", "", "after 1000 moves"},
        {"ITEM1:1", "Portals [(0,3)-(1,0)-false] [(1,3)-(2,0)-false]\n", fine},
        {"ITEM1:1", "Portals [(0,3)-(1,0)-false] [(1,3)-(0,1)-false]\n", "the portal at [0,3] leads in a circle"},
    };
    for (const auto& [goals, header, error] : cases) {
        const auto errors = CheckLevelText(
            LevelText({"BDEB", "EFDE", "DBEF", "FEDB"}, fmt::format("TARGETS {}\n{}", goals, header)), 100);
        // This compares pointers, not text, so a case without an error has to use fine itself and
        // not another empty string.
        if (error == fine)
            EXPECT_THAT(errors, testing::IsEmpty()) << goals << " " << header;
        else
            EXPECT_THAT(errors, ElementsAre(testing::HasSubstr(error))) << goals << " " << header;
    }
}

// The game ignores these parts, and the rest of the level can still be played.
TEST_F(LargeObstaclesTest, LevelCheckListsPartsThatTheGameIgnores) {
    const struct {
        const char *line, *error;
    } cases[] = {
        {"TotalConveyors 2\nConveyor 0 1,0 | [0,0] [1,0]\nConveyor 1 1,0 | [3,0] [4,0]", "outside the board"},
        {"TotalConveyors 1\nConveyor 0 1,0 | [0,0]", "needs at least two cells"},
        {"Large Obstacles [0,0,0,0,2]", "the \"|\" is missing. Usually, no options are needed: |["},
        {"Portals [(0,3)]", "a portal needs two ends"},
        {"Portals [(0,3)-(1,7)-false]", "has an end outside the board"},
        {"Portals (0,3)-(1,0)-false", "has no brackets"},
        {"Hidden Objects 10,0,10", "has no brackets"},
        {"Hidden Objects [7,7,0]", "unknown or outside the board"},
        {"TotalPartitionSets 1\nPartitionSet 0 1 | [(0,0)-(0,1)] [(1,0)]", "a wall needs two cells"},
        {"TotalPartitionSets 1\nPartitionSet 0 1 | [(0,0)-(2,0)]", "not between two neighbouring cells"},
        {"Collectors [0,3] [0,4]", "outside the board"},
        {"PlusNIndices 4,0,0", "outside the board"},
        {"PlusNIndices 3,0,3", "not a valid bonus"},
        {"Special Item Config [SingleStage:9-2-0-2-1-0-]", "the special piece 2 is not of kind SingleStage"},
        {"LIMIT 0/0", "over before the first move"},
        {"COLOR LIMIT 2", "at least three colours, not 2"},
        {"STARS 100/300/200", "each star"},
        {"TARGETS ITEM1:0", "needs a number above 0"},
    };
    for (const auto& [line, error] : cases) {
        const std::string header = std::string(line) + "\n";
        const auto number = 7 + std::ranges::count(header, '\n');
        // Exactly one message is allowed, so an ignored part must not lead to further complaints
        // about the rest of the level.
        EXPECT_THAT(CheckLevelText(LevelText({"BDEB", "EFDE", "DBEF", "FEDB"}, "TARGETS ITEM1:1\n" + header), 100),
                    ElementsAre(testing::AllOf(testing::StartsWith(fmt::format("line {}: ", number)),
                                               testing::HasSubstr(error))))
            << line;
    }
}

TEST_F(LargeObstaclesTest, LevelCheckReportsColumnsWhereNewIngredientsAreTrapped) {
    constexpr const char* fine = "";
    // In the first board, row 3 is all holes and both collectors lie below it, so ingredients are
    // trapped in all four columns. The portal from [1,2] to [2,4] frees column 1. If ingredients
    // come only in column 1, nothing is left to report, but a generator that releases them brings
    // all columns back into question. The conveyor carries column 0 past the holes to the
    // collector at [0,4].
    const auto expect = [&](std::initializer_list<std::string_view> board, const std::string& header,
                            const std::string& columns) {
        const auto errors = CheckLevelText(LevelText(board, "TARGETS INGREDIENT1:1\nLIMIT 0/999\n" + header), 100);
        // Here columns is a std::string, so this compares the text and any empty string means that
        // no column is reported.
        if (columns == fine)
            EXPECT_THAT(errors, testing::IsEmpty()) << header;
        else
            EXPECT_THAT(errors, ElementsAre(testing::HasSubstr("to a collector: " + columns + ". "))) << header;
    };
    // Holes divide the board. Only a portal or a conveyor can bring ingredients down.
    for (const auto& [line, columns] : {std::pair{"", "0,1,2,3"},
                                        {"Portals [(1,2)-(2,4)]\n", "0,2,3"},
                                        {"Portals [(1,2)-(2,4)]\nIngerdient Cols 1\n", fine},
                                        {"TotalConveyors 1\nConveyor 0 1,0 | [0,2] [0,3] [0,4]\n", "1,2,3"},
                                        {"Ingerdient Cols 0\nItem Generators configCSV|[2,0,5,6]\n", "0,1,2,3"}})
        expect({"BDEB", "EFDE", "BDEB", "####", "DBEF", "FEDB"}, std::string("Collectors [0,4] [2,5]\n") + line,
               columns);
    // Pieces only slide into the cell below the hole, because others come from straight above.
    expect({"BDEB", "E#DE", "#BE#"}, "Collectors [1,2] [2,2]\n", "1,3");
    // The player may have to carry ingredients that are on the board from the start.
    expect({"BDEB", "EFDE", "DBEF", "FiDB"}, "Collectors [0,3]\n", fine);
}

TEST_F(LargeObstaclesTest, EachKindReactsToItsOwnHits) {
    // These numbers are match colours, except blast, which makes Hit strike with a power-up
    // instead.
    constexpr int blast = noMatchColor, red = 0, orange = 1, pink = 2, blue = 3;
    struct Case {
        const char* obstacle;
        const char* goal;
        std::vector<int> hits;
        // How many items the goal still needs after each hit.
        std::vector<int> left;
    };
    // Repeated numbers in left are hits without effect. The third obstacle ignores the blue match
    // and loses a layer to each blast. The fourth loses its red layer once, so a second red match
    // does nothing. The fifth has pink on top, then orange, then red: the first red match leaves
    // 3, pink gives 2, red fails again, and orange and red bring it to 0.
    const Case cases[] = {
        {"|[1,1,0,0,2]", "LO_MULTILAYER:3", {blue, blast, red}, {2, 1, 0}},
        {"|[1,1,1,1,3]", "LO_MULTISTAGE:1", {blue, blast, red}, {1, 1, 0}},
        {"|[1,1,3,3,1]", "LO_MULTILAYER_PWRUP:2", {blue, blast, blast}, {2, 1, 0}},
        {"|[1,1,5,5,3]", "LO_MULTILAYER_COLORED:3", {blue, red, red, blast, orange}, {3, 2, 2, 1, 0}},
        // Layers can only be removed from top to bottom.
        {"|[1,1,7,7,2]", "LO_MULTILAYER_COLORED_V2:3", {red, pink, red, orange, red}, {3, 2, 2, 1, 0}},
        {"|[1,1,2,2,0,5]", "LO_COLORCHANGING:1", {orange, red}, {1, 0}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.goal);
        PlayWith(one.obstacle, one.goal);
        const int covered = Covered();
        std::vector<int> left;
        for (const int hit : one.hits) {
            // The obstacle must keep all its cells until the last hit, and then free them
            // together.
            EXPECT_EQ(Covered(), covered);
            Hit({{1, 1}, {1, 2}}, hit);
            left.push_back(Left());
        }
        EXPECT_EQ(left, one.left);
        EXPECT_EQ(Covered(), 0);
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(LargeObstaclesTest, BlastAndMatchInOneMoveCountAsTwoHits) {
    PlayWith("|[1,1,0,0,2]", "LO_MULTILAYER:3");
    Square& square = *level->GetSquare(1, 1);
    // The two blasts come from the same square and count as one hit, and the match adds a second.
    // Three layers minus two leaves 1. Nothing settles in between, so all three calls fall into
    // one move.
    level->hits->DestroyBlock(square, {.byPowerup = true, .blastSq = level->GetSquare(5, 5)});
    level->hits->DestroyBlock(square, {.byPowerup = true, .blastSq = level->GetSquare(5, 5)});
    level->hits->DestroyBlock(square, {.matchClr = 0});
    Settle();
    EXPECT_EQ(Left(), 1);
}

TEST_F(LargeObstaclesTest, ObstaclesCanReleaseTheirContentsOneAfterTheOther) {
    PlayWith("|[0,0,0,0,2] [2,2,0,0,2]", "LO_MULTILAYER:6");
    level->largeObstacleCollectOneAtATime = true;
    // Cell [1,1] belongs to the first obstacle and [2,2] to the second, so both are hit at the
    // same moment. With the option on, just one item may be flying at first, but both must have
    // arrived in the end, which takes the goal from 6 to 4.
    for (const Coord at : {Coord{1, 1}, Coord{2, 2}})
        level->hits->DestroyBlock(*level->GetSquare(at.col, at.row),
                                  {.byPowerup = true, .blastSq = level->GetSquare(5, 5)});
    RunUntil([this] { return level->activity->Count(Work::Flight) > 0; });
    EXPECT_EQ(level->activity->Count(Work::Flight), 1);
    Settle();
    EXPECT_EQ(Left(), 4);
}

TEST_F(LargeObstaclesTest, HedgeShrinksToItsFirstCell) {
    PlayWith("|[1,2,9,9,3]", "LO_SHRINKING_OBSTACLE:1");
    std::vector<int> covered = {Covered()};
    // The size limit ends the loop if hits stop having an effect. Three hits are expected: the
    // first two free one cell each, and the third frees the last two together. The goal stays at 1
    // until then, and [1,2] is hit each time because it is covered to the end.
    while (Covered() > 0 && covered.size() < 9) {
        EXPECT_EQ(Left(), 1);
        Hit({{1, 2}}, 0);
        covered.push_back(Covered());
    }
    EXPECT_THAT(covered, ElementsAre(4, 3, 2, 0));
    EXPECT_EQ(Left(), 0);
}

TEST_F(LargeObstaclesTest, OnlyTheGivenNumberOfObstaclesHidesSomething) {
    // Four obstacles are placed, but two of them hide something. The 1 in hiddenAt counts from 0
    // and means the second entry, at [2,0], so hitting that one must lower the goal to 3. The
    // other three together hold a single item, whichever of them has it.
    PlayWith("hidden=2,hiddenAt=[1]|[0,0,6,6,1] [2,0,6,6,1] [4,0,6,6,1] [0,4,6,6,1]", "LO_MULTISTAGE_HIDDEN:4");
    Hit({{2, 0}});
    EXPECT_EQ(Left(), 3);
    Hit({{0, 0}, {4, 0}, {0, 4}});
    EXPECT_EQ(Left(), 2);
}

TEST_F(LargeObstaclesTest, ObstaclesWithoutFreeCellsAreLeftOut) {
    // An entry that cannot be placed is skipped, and reading goes on after it, unlike with
    // overlapping item generators. Here [1,1] overlaps the first obstacle and [9,9] is off the
    // board. Eight covered cells are two obstacles of four cells each.
    PlayWith("|[0,0,0,0,2] [1,1,0,0,2] [9,9,0,0,2] [3,3,99,0,2] [3,0,-1,0,2] [4,4,0,77,2000000000] [3,0,x] [0,4,0,0,0]",
             "LO_MULTILAYER:3");
    EXPECT_EQ(Covered(), 8);
}

}  // namespace
}  // namespace brisklane
