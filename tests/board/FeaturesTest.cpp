/*
 * Plays small levels to check the features that act together with the cascade: conveyors, walls,
 * hidden objects, special pieces, extra moves and region images. A test writes the board and its
 * header lines as text, starts it with Play, and then swaps, taps or calls MakeMove. Settle must
 * run before the board is compared, because falls, blasts and belts take game time. Shown gives
 * the board as rows of letters, and a blank is a cell without a piece.
 */
#include <gmock/gmock.h>

#include "board/BoardRules.h"
#include "board/features/Conveyors.h"
#include "board/features/HiddenObjects.h"
#include "board/features/Partitions.h"
#include "board/features/SpecialItems.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

class FeaturesTest : public LevelTest {
protected:
    // Hides the Play of the base class and adds a header line with which cleared cells stay empty,
    // so the expected boards are exact. Tests that edit the level text or want new pieces call
    // LevelTest::Play instead.
    void Play(std::initializer_list<std::string_view> rows, const std::string& header) {
        LevelTest::Play(LevelText(rows, "Item Gen Cols 99\n" + header));
    }
    // Counts a move without swapping anything, so that only belts, falls and the matches they
    // cause change the board.
    void MakeMove() {
        level->moves->OnMove(true);
        level->cascade->FindMatches();
        Settle();
    }
};

TEST_F(FeaturesTest, ConveyorMovesPiecesAndGapsAfterEverySecondMove) {
    Play({"ABp", "DEF", "XXX"},
         "TotalConveyors 2\nConveyor 0 2, 0.5 | [0,1] [1,1] [2,1]\nConveyor 1 1,0 | [0,2] [1,2]\n");
    MakeMove();
    EXPECT_THAT(Shown(), ElementsAre("ABp", "DEF", "XXX"));
    MakeMove();
    // The belt is open, so F leaves at its right end and enters again at its left end. The check
    // below makes sure that its object has arrived there too.
    EXPECT_THAT(Shown(), ElementsAre("ABp", "FDE", "XXX"));
    EXPECT_EQ(level->GetItem(0, 1)->Object().Position(), level->GetSquare(0, 1)->Object().Position());

    // The belt below the stones waits until they are gone. Then it catches up with a single step.
    for (int col = 0; col < 3; ++col) level->hits->DestroyBlock(*level->GetSquare(col, 2), {});
    MakeMove();
    // FDE falls onto the lower belt, which swaps its first two pieces and gives DFE. The upper
    // belt has had only one of its two moves, so ABp stays in order.
    EXPECT_THAT(Shown(), ElementsAre("   ", "ABp", "DFE"));
}

TEST_F(FeaturesTest, SceneDecidesWhetherConveyorsStepTogether) {
    double taken[2];
    for (const bool individually : {false, true}) {
        Play({"Ap", "Cp"}, "TotalConveyors 2\nConveyor 0 1,0.2 | [0,0] [1,0]\nConveyor 1 1,0.2 | [0,1] [1,1]\n");
        level->Object().Add<SceneRules>().bStepConveyorsIndividually = individually;
        const double begun = Clock::GameTime();
        MakeMove();
        taken[individually] = Clock::GameTime() - begun;
        EXPECT_THAT(Shown(), ElementsAre("pA", "pC"));
        // The next round starts a new level, so this one is destroyed first and a frame is run.
        level->Object().Destroy();
        RunFrame();
    }
    EXPECT_GT(taken[true], taken[false] + 0.3);
}

TEST_F(FeaturesTest, PiecesMatchAfterAConveyorStep) {
    // The belt swaps B and the A below it, which completes AAA in the top row.
    Play({"AAB", "CDA"}, "TotalConveyors 1\nConveyor 0 1,0 | [2,1] [2,0]\n");
    MakeMove();
    EXPECT_THAT(Shown(), ElementsAre("   ", "CDB"));
}

TEST_F(FeaturesTest, PieceOnAConveyorOverAHoleCanStillBeHit) {
    // The belt carries its piece from column 0 over the hole in column 1. In the first case the
    // rocket itself is over the hole when it is tapped, and in the second it hits the A there.
    // Both times the row is emptied and the hole remains.
    for (const auto& [top, rocket] : {std::pair("h#A", 1), std::pair("A#h", 2)}) {
        Play({top, "CDE"}, "TotalConveyors 1\nConveyor 0 1,0 | [0,0] [1,0]\n");
        MakeMove();
        Tap({rocket, 0});
        Settle();
        EXPECT_THAT(Shown(), ElementsAre(" # ", "CDE"));
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(FeaturesTest, WallStopsSwapsAndFallsUntilItsLastHit) {
    Play({"Ap", "  ", "CD"}, "TotalPartitionSets 1\nPartitionSet 0 2 | [(0,0)-(0,1)]\n");
    MakeMove();
    // The p falls in its own column, while the wall holds A above a free cell.
    EXPECT_THAT(Shown(), ElementsAre("A ", " p", "CD"));
    EXPECT_FALSE(level->Board().CanItemMove(0, 2));
    // The wall has a strength of 2: A stays up after the first hit and falls after the second.
    for (const char* above : {"A ", "  "}) {
        level->partitions->BreakPartition(level->GetSquare(0, 1), level->GetSquare(0, 0));
        MakeMove();
        EXPECT_EQ(Shown()[0], above);
    }
    EXPECT_TRUE(level->Board().CanItemMove(0, 2));
}

TEST_F(FeaturesTest, HiddenObjectAppearsWhenAllItsCellsAreClear) {
    // The object also covers a hole, where there is nothing to clear.
    std::string text = LevelText({"AB", "C#"}, "Item Gen Cols 99\nHidden Objects [0,0,2] [9,9,0] [0,0,99]\n");
    // Replaces the cell codes of the board with codes for blocks. The new text is as long as the
    // old, 12 characters, and the hole keeps its 00.
    text.replace(text.find("10 10 \n10 00"), 12, "20 50 \n20 00");
    LevelTest::Play(text);
    const auto hides = [this] { return level->hiddenObjects->HasHiddenObjectBelow(*level->GetSquare(1, 0)); };
    // Cell (1,0) takes two hits. It still reports an object after the second one, because the
    // block at (0,1) is left.
    for (Coord hit : {Coord{0, 0}, Coord{1, 0}, Coord{1, 0}}) {
        level->hits->DestroyBlock(*level->GetSquare(hit.col, hit.row), {});
        MakeMove();
        EXPECT_TRUE(hides());
    }
    EXPECT_FLOAT_EQ(level->hiddenObjects->GetPartialCompletion(TargetType::HIDDEN_OBJECT), 0.5f);
    const int before = level->score->points;
    level->hits->DestroyBlock(*level->GetSquare(0, 1), {});
    MakeMove();
    EXPECT_FALSE(hides());
    EXPECT_EQ(level->score->points - before, scoreForBlock + scoreForHiddenObject);
}

struct Hit {
    int color;  // of the match, or -1 for a power-up
    int layersLeft;
};
struct SpecialCase {
    const char* name;
    int prefabIndx;
    std::vector<Hit> hits;
};
TEST_F(FeaturesTest, SpecialPiecesReactToTheHitsOfTheirKind) {
    constexpr int powerup = -1;
    // Each hit lists the number of layers left after it. In the last case, colour 2 leaves three
    // layers and colour 3 leaves two. Colour 3 again finds no layer of its own, so two remain and
    // bTookHit is false. Colour 1 and a power-up then remove the rest.
    const SpecialCase cases[] = {
        {"one layer", 0, {{4, 0}}},
        {"for power-ups only", 1, {{4, 1}, {powerup, 0}}},
        {"several layers", 2, {{4, 1}, {powerup, 0}}},
        {"both layers at once", 6, {{4, 0}}},
        {"of one colour", 13, {{4, 1}, {3, 0}}},
        {"of several colours, in any order", 18, {{2, 3}, {3, 2}, {3, 2}, {1, 1}, {powerup, 0}}},
    };
    Play({"As"}, "");
    Item& item = *level->GetItem(1, 0);
    for (const SpecialCase& one : cases) {
        SCOPED_TRACE(one.name);
        // The same piece is used for all cases, so this call must replace the layers of the case
        // before.
        level->specials->CreateSpecialItem(item, one.prefabIndx, 9);
        for (const Hit& hit : one.hits) {
            const std::size_t before = item.siInst->layers.size();
            const auto result = level->specials->ProcessSpecialItemHit(item, hit.color == powerup, hit.color);
            EXPECT_EQ(item.siInst->layers.size(), hit.layersLeft);
            EXPECT_EQ(result.bTookHit, before != item.siInst->layers.size());
            EXPECT_EQ(result.destroy, hit.layersLeft == 0);
        }
    }
}

TEST_F(FeaturesTest, NeighbouringMatchesRemoveASpecialPieceLayerByLayer) {
    Play({"sAAB", "CDEA"}, "");
    level->specials->CreateSpecialItem(*level->GetItem(0, 0), 2, 1);
    // Puts an A at the end of the top row, so the match AAA lies beside the special piece. That
    // piece starts with two layers and loses only one to the match.
    Swap({3, 0}, {3, 1});
    Settle();
    ASSERT_TRUE(level->GetItem(0, 0));
    EXPECT_EQ(level->GetItem(0, 0)->siInst->layers.size(), 1u);
    level->hits->DestroyBlock(*level->GetSquare(0, 0), {.matchClr = 3});
    MakeMove();
    EXPECT_EQ(level->GetItem(0, 0), nullptr);
}

// A hit that arrives just before a fall takes the piece out of its cell until the blast is over.
TEST_F(FeaturesTest, SpecialPieceThatSurvivesAHitKeepsItsCell) {
    Play({"p", "s", "B"}, "");
    Item& item = *level->GetItem(0, 1);
    level->specials->CreateSpecialItem(item, 2, 1);
    level->cascade->FindMatches();
    Run(0.1);
    level->hits->DestroyItem(
        item, {.byPowerup = true, .blastSq = item.square, .blastType = eBlastType::Explosive, .delay = 0.5f});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("p", "?", "B"));
    // Three pieces before and after: none is lost, and none is created for the cell while the
    // blast lasts.
    EXPECT_EQ(Scenes::FindAll<Item>().size(), 3u);
}

TEST_F(FeaturesTest, SpecialPieceDraggedNextToAMatchIsDestroyedWithIt) {
    Play({"AAsA"}, "");
    // The swap gives AAAs, so the special piece lies beside the match it helped to make.
    Swap({2, 0}, {3, 0});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("    "));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// The match contains two pieces with extra moves. Some new pieces also have extra moves.
TEST_F(FeaturesTest, PiecesWithExtraMovesPayThemAndStayWithinTheirLimit) {
    LevelTest::Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"},
                              "PlusNIndices 0,2,0 2,3,1\nItemPlusNOneIn 1\nMaxPlusNItems 4\n"
                              "PlusNProbabilities 0,0,100\n"));
    Swap({2, 2}, {2, 3});
    Settle();
    int moves = level->Limit;
    // New pieces may be matched during the cascade or stay on the board, so paid and unpaid moves
    // are added up. The start of 30 less one for the swap, plus 5 and 3 from the match, plus 10
    // for each of two new pieces, makes 57. Only two can be new, as the limit is 4 and the level
    // places two itself.
    for (const Item* item : level->GetItems()) moves += item->plusNVal;
    EXPECT_EQ(moves, 30 - 1 + 5 + 3 + 2 * 10);
    EXPECT_GE(level->Limit, 30 - 1 + 5 + 3);
}

TEST_F(FeaturesTest, DisabledPowerupIsReplacedByItsFallback) {
    Play({"BCDEF", "CDAFB", "AACAA", "BEFEF"}, "Disabled Powerups RAINBOW-TNT\n");
    // The swap completes five A in a row. Four of them vanish, and the fallback, TNT, appears as t
    // in the cell of the swapped piece.
    Swap({2, 1}, {2, 2});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("  D  ", "BCCEF", "CDtFB", "BEFEF"));
}

TEST_F(FeaturesTest, ColourChangerCyclesThroughTheColoursOfTheLevel) {
    std::string probabilities;
    // The same weights are repeated for each skill level, so the colours don't depend on the
    // player's skill.
    for (int skill = 0; skill < skillLevels; ++skill)
        probabilities += (skill ? "," : "") + std::string("10,0,0,0,10,0,10,0,0,0,0,0");
    Play({"As"}, "COLOR LIMIT 5\nItem Prob Data " + probabilities + "\n");
    // Two numbers belong to one colour here, so the weights at positions 0, 4 and 6 stand for
    // colours 0, 2 and 3.
    ASSERT_THAT(level->GetProbableColors(), ElementsAre(0, 2, 3));
    Item& item = *level->GetItem(1, 0);
    level->specials->CreateSpecialItem(item, 7, 0, 4);
    std::vector<int> shown;
    for (int move = 0; move < 4; ++move) {
        // The colour is read before the move, so the first entry is the starting colour. Colour 1
        // is skipped as it has no weight, and after 3 the cycle returns to 0.
        shown.push_back(item.siInst->layers.back().matchColor);
        MakeMove();
    }
    EXPECT_THAT(shown, ElementsAre(0, 2, 3, 0));
}

TEST_F(FeaturesTest, LevelWithInvalidFeaturesCanStillBePlayed) {
    Play({"BCDEF", "CDEFB", "AACDE", "BEAEF"},
         "PlusNIndices 0,0,77\nTotalConveyors 2\nConveyor 0 1,0 | [0,0] [9,0]\nConveyor 1 1\n"
         "TotalPartitionSets 1\nPartitionSet 0 4 | [(0,0)-(0,1)]\nPortals [(0,0)]\nHidden Objects [0,0]\n");
    Swap({2, 2}, {2, 3});
    Settle();
    // This is the result of a plain match of AAA. If the wall had been accepted, it would have
    // stopped B on its way from (0,0) to (0,1).
    EXPECT_THAT(Shown(), ElementsAre("   EF", "BCDFB", "CDEDE", "BECEF"));
}

// The images of the regions. `PiecesOn` lists those of a cell in one string.
class RegionsTest : public FeaturesTest {
protected:
    void SetUp() override { Display::Open(Screen::Headless(360, 640)); }
    void TearDown() override { Display::Close(); }
    std::string PiecesOn(int col, int row) {
        std::string text;
        std::vector<SpriteRenderer*> images;
        // A cell without a region has no such child and yields an empty text.
        if (const SceneObject* region = level->GetSquare(col, row)->Object().Find("Region"))
            region->CollectInChildren(images);
        for (const SpriteRenderer* image : images)
            text += image->sprite.Name().substr(std::string_view("board/region_").size()) + " ";
        return text;
    }
};

TEST_F(RegionsTest, RegionOfVinesGrowsAndShrinksWithItsCells) {
    std::string text = LevelText({"   ", "ABC", "DEF"});
    // Gives (0,0), (1,0) and (0,1) the code of vines, an L round the cell (1,1). That cell has no
    // vines but shows the inner corner.
    text.replace(text.find("10 10 10 \n10 10"), 15, "17 17 10 \n17 10");
    LevelTest::Play(text);
    level->StartRendering();
    EXPECT_EQ(PiecesOn(0, 0), "outer_top top side fill ");
    EXPECT_EQ(PiecesOn(1, 0), "top outer_top bottom outer_bottom ");
    EXPECT_EQ(PiecesOn(1, 1), "inner_top ");
    EXPECT_EQ(PiecesOn(2, 2), "");

    level->hits->DestroyBlock(*level->GetSquare(0, 0), {});
    RunFrame();
    EXPECT_EQ(PiecesOn(0, 0), "");
    EXPECT_EQ(PiecesOn(1, 0), "outer_top outer_top outer_bottom outer_bottom ");
    // With (0,0) gone, the other two cells touch only at a corner, so the inner corner disappears.
    EXPECT_EQ(PiecesOn(1, 1), "");

    level->CreateObstacles(*level->GetSquare(1, 1), SquareTypes::THRIVING);
    // The region now continues into (1,1), so the lower corners of (1,0) become straight sides.
    // The new vines also remove the piece in their cell.
    EXPECT_EQ(PiecesOn(1, 0), "outer_top outer_top side side ");
    EXPECT_EQ(level->GetItem(1, 1), nullptr);

    level->bSingleMode = true;
    level->CreateObstacles(*level->GetSquare(2, 1), SquareTypes::THRIVING);
    // In this mode cells don't join: (1,1) has vines on three sides, yet it is redrawn with four
    // outer corners like its new neighbour.
    for (const int col : {1, 2}) EXPECT_EQ(PiecesOn(col, 1), "outer_top outer_top outer_bottom outer_bottom ");
}

}  // namespace
}  // namespace brisklane
