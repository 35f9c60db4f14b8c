/*
 * Checks how new pieces get their colour and type: from weights, from the level text, from
 * neighbouring pieces, from the needs of a goal, or from a seed that prepares a power-up.
 * Generation bundles a level configuration, a random source with a fixed seed and a generator that
 * uses both. Tests change the configuration or the generator's settings and then generate pieces,
 * often thousands of times, to compare how often a colour appears. The seeds are checked with the
 * real match search, through Forms and FormsByOneSwap.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/level_text/LevelConfig.h"
#include "board/matching/Matches.h"
#include "board/new_pieces/PieceGenerator.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

using testing::Each;
using testing::ElementsAre;

// A level without goals. Its colours have these weights at every skill level.
struct Generation {
    // The number of weights is also the number of colours. The maximums are computed after the
    // weights are in place, for a board of `playable` cells; the default of 81 is a board of 9 by
    // 9. Pattern breaking is switched off so that it can't distort the draws.
    explicit Generation(std::initializer_list<int> weights, int playable = 81) {
        level.colorLimit = static_cast<int>(weights.size());
        for (auto& colors : level.itemGenConfig)
            for (int color = 0; int weight : weights) colors[color++][0] = weight;
        generator.colors.UpdateColorOccuranceMaximums(playable);
        generator.levelStartPatternBreakProb = 0;
    }

    // Creates many pieces in a cell, and returns how often each colour was drawn.
    std::vector<int> Draw(BoardData board, Cell cell, GenFrom source, int exceptColor = -1) {
        std::vector<int> drawn(level.colorLimit);
        for (int i = 0; i < 3000; ++i) {
            // A fresh piece for each draw keeps the previous result from influencing the next. The
            // board is a copy, so the caller's cells stay as they were.
            board[cell].piece = MakePiece({.genFrom = source});
            ++drawn[generator.GenColor(board, cell, exceptColor).color];
        }
        return drawn;
    }

    LevelConfig level;
    engine::Random random{7};
    PlayerSkillLevel skill = PlayerSkillLevel::SL_3;
    // Must stay the last member: it is built from the three above, which have to exist first.
    // Changes made to them later take effect in it.
    PieceGenerator generator{level, skill, random};
};

TEST(ColorGenerator, FirstColourIsSlightlyMoreLikelyThanItsWeight) {
    Generation two({1, 1, 0});
    EXPECT_THAT(two.Draw(BoardData(1, 1), 0, GenFrom::ItemGenConfig), ElementsAre(3000, 0, 0));
    Generation three({10, 10, 10});
    // Equal weights would suggest 1000 draws each. The bounds fit shares of 11, 10 and 9 in 30
    // instead, or about 1100, 1000 and 900. With weights of 1 and 1, the first colour even takes
    // all the draws.
    EXPECT_THAT(three.Draw(BoardData(1, 1), 0, GenFrom::ItemGenConfig),
                ElementsAre(testing::AllOf(testing::Gt(1030), testing::Lt(1170)), testing::Gt(900), testing::Lt(970)));
}

TEST(ColorGenerator, ExclusionsAreIgnoredIfNoColourIsLeft) {
    Generation one({5, 0, 0});
    // The excluded colour is the one colour with a weight, so it is drawn anyway. If no colour has
    // a weight, as below, each of them can appear.
    EXPECT_EQ(one.Draw(BoardData(1, 1), 0, GenFrom::ItemGenConfig, 0)[0], 3000);
    Generation none({0, 0, 0});
    EXPECT_THAT(none.Draw(BoardData(1, 1), 0, GenFrom::ItemGenConfig), Each(testing::Gt(0)));
}

TEST(ColorGenerator, WeightedDrawsDoNotAffectOtherRandomNumbers) {
    Generation level({10, 10, 10});
    const auto before = level.random.GetState();
    level.generator.colors.GetColBasedOnItemGenConfig();
    EXPECT_EQ(level.random.GetState(), before);
}

TEST(PieceGenerator, HelpPrefersTheColoursOfNeighbours) {
    const BoardData board = Draw({"A B", "CCC"});
    Generation level({10, 10, 10, 10});
    // Cell 1 lies between A and B and above a C. Easy draws stay with these three colours and
    // favour C, while hard draws take D, the one colour that no neighbour has.
    EXPECT_THAT(level.Draw(board, 1, GenFrom::MakeEasy),
                ElementsAre(testing::Gt(400), testing::Gt(400), testing::Gt(1500), 0));
    EXPECT_THAT(level.Draw(board, 1, GenFrom::MakeHard), ElementsAre(0, 0, 0, 3000));
    // Full pattern breaking makes ordinary draws avoid the neighbours' colours too.
    level.generator.levelStartPatternBreakProb = 100;
    EXPECT_THAT(level.Draw(board, 1, GenFrom::ItemGenConfig), ElementsAre(0, 0, 0, 3000));
}

TEST(PieceGenerator, HelpCanStopShortOfAPowerup) {
    const BoardData board = Draw({"A ", " C", " C", " C"});
    Generation level({10, 10, 10});
    // Cell 1 is on top of three C's, so another C would make a line of four and with it a
    // power-up. At a probability of 100, that colour is no longer offered.
    EXPECT_GT(level.Draw(board, 1, GenFrom::MakeEasy)[2], 0);
    level.generator.makeEasyPowupPreventProb = 100;
    EXPECT_EQ(level.Draw(board, 1, GenFrom::MakeEasy)[2], 0);
}

TEST(PieceGenerator, HelpAvoidsColoursAboveTheirMaximum) {
    Generation level({10, 10}, 4);
    // Index 0 holds the weight of a colour and index 1 its maximum. The maximums have to be
    // computed again after such a change.
    for (auto& colors : level.level.itemGenConfig) colors[0][1] = 50;
    level.generator.colors.UpdateColorOccuranceMaximums(4);
    EXPECT_GT(level.Draw(Draw({"AA B"}), 2, GenFrom::MakeEasy)[0], 0);
    BoardData board = Draw({"AA BA"});
    // Two A's on the board still allow another, but three don't. Setting specifiedCol takes one of
    // the three out of the count, and A is possible again.
    EXPECT_EQ(level.Draw(board, 2, GenFrom::MakeEasy)[0], 0);
    board[4].piece->specifiedCol = 0;  // coloured in advance
    EXPECT_GT(level.Draw(board, 2, GenFrom::MakeEasy)[0], 0);
}

TEST(PieceGenerator, LevelTextDefinesTheStartingPieces) {
    Generation level({10, 10, 0});
    level.level.levelItems[0] = {.color = 2, .type = ItemsTypes::NONE};
    level.level.levelItems[1] = {.color = 1, .type = ItemsTypes::INGREDIENT};
    BoardData board(3, 1);
    for (Cell cell : {0, 1, 2}) board[cell].piece = MakePiece({.genFrom = GenFrom::LevelItems});
    // Colour 2 has no weight here, so it can come from nowhere but the level text. Cell 2 has no
    // entry there and falls back to the weights, which allow colours 0 and 1.
    EXPECT_EQ(level.generator.GenColor(board, 0).color, 2);
    EXPECT_EQ(level.generator.GenColor(board, 1).color, 1002);
    EXPECT_FALSE(level.generator.GenColor(board, 2).fromLevelItems);
    EXPECT_LT(board[2].piece->COLOR, 2);
}

TEST(PieceGenerator, IngredientsAppearWhileTheGoalNeedsMore) {
    Generation level({10});
    level.level.targets = {{.type = TargetType::INGREDIENT2, .count = 3, .iMisc1 = 2, .left = 3}};
    level.level.ingredientCols = {0, 1, 2};
    BoardData board(4, 2);
    const auto generate = [&](Cell cell) {
        board[cell].piece = MakePiece();
        return level.generator.GenColor(board, cell).type;
    };
    EXPECT_EQ(generate(4), ItemsTypes::NONE);  // the bottom row
    EXPECT_EQ(generate(3), ItemsTypes::NONE);  // not a column for ingredients
    EXPECT_EQ(generate(0), ItemsTypes::INGREDIENT);
    EXPECT_EQ(board[0].piece->COLOR, 1002);
    // The results fit a limit of two for the ingredients on the board and those in ingredientsGone
    // together. One on the board and none gone allows another; one and one, or two on the board,
    // doesn't.
    level.generator.ingredientsGone = 1;
    EXPECT_EQ(generate(1), ItemsTypes::NONE);
    level.generator.ingredientsGone = 0;
    EXPECT_EQ(generate(1), ItemsTypes::INGREDIENT);
    EXPECT_EQ(generate(2), ItemsTypes::NONE);
}

TEST(PieceGenerator, SpecialPiecesAppearOnlyInRefillsAndWithinTheirLimits) {
    Generation level({10});
    level.level.SetSpecialItemConfigCSV("[MultiStage:100-1-2-0-0-0-1]");
    BoardData board(2, 1);
    const auto generate = [&](Cell cell, bool byRefill) {
        board[cell].piece = MakePiece({.justCreatedItem = byRefill});
        return level.generator.GenColor(board, cell).type;
    };
    EXPECT_EQ(generate(1, false), ItemsTypes::NONE);
    // Cells 0 and 1 differ only in their column, and just the second one may get the special
    // piece.
    EXPECT_EQ(generate(0, true), ItemsTypes::NONE);
    EXPECT_EQ(generate(1, true), ItemsTypes::SPECIAL);
    EXPECT_EQ(generate(1, true), ItemsTypes::NONE);
    // The piece made above used up the limit for the grid. Clearing that count allows a second
    // one, but after it clearing no longer helps, because the total is used up too.
    level.level.specialItemConfigs[0].totalOnGrid = 0;
    EXPECT_EQ(generate(1, true), ItemsTypes::SPECIAL);
    level.level.specialItemConfigs[0].totalOnGrid = 0;
    EXPECT_EQ(generate(1, true), ItemsTypes::NONE);
}

bool Forms(const BoardData& board, ItemsTypes type) {
    return std::ranges::any_of(GetCombine(board), [&](const Combine& combine) { return combine.formed == type; });
}

bool FormsByOneSwap(BoardData board, ItemsTypes type) {
    for (Cell cell = 0; cell < board.Count(); ++cell)
        for (Cell next : {board.Next(cell, 1, 0), board.Next(cell, 0, 1)}) {
            if (next == noCell) continue;
            std::swap(board[cell].piece, board[next].piece);
            const bool forms = Forms(board, type);
            std::swap(board[cell].piece, board[next].piece);
            if (forms) return true;
        }
    return false;
}

TEST(PowerupSeeds, SeedsFormAPowerupOrAPatternOneSwapAway) {
    using enum ItemsTypes;
    for (ItemsTypes type : {PROPELLER, HORIZONTAL_STRIPPED, VERTICAL_STRIPPED, EXPLOSIVE, RAINBOW})
        for (Cell cell : {0, 4, 36, 40, 44, 80})
            for (bool pattern : {false, true}) {
                SCOPED_TRACE(fmt::format("type {} at {}, pattern {}", static_cast<int>(type), cell, pattern));
                Generation level({10, 10, 10, 10, 10, 10});
                SeedingLimits& limits = pattern ? level.level.powupPattern : level.level.powup;
                // Just one type gets a limit above its default, so the seed has to be of this
                // type.
                limits.maxUniqueTypeOnGrid[static_cast<int>(type)].fill(1);
                limits.genMaxPerMove.fill(1);
                PowerupSeeds& seeds = pattern ? level.generator.patterns : level.generator.powerups;
                seeds.currFallGen = true;
                seeds.SetupTypesList();

                BoardData board(9, 9);
                for (Cell at = 0; at < board.Count(); ++at) board[at].piece = MakePiece();
                const auto color = seeds.TryGen(board, cell);
                // Some shapes don't fit into a corner.
                EXPECT_TRUE(color || cell != 40);
                if (!color) continue;
                EXPECT_EQ(board[cell].piece->COLOR, *color);
                for (Cell at = 0; at < board.Count(); ++at)
                    if (board[at].piece->COLOR == -1) board[at].piece = nullptr;
                // A power-up seed must already be a complete match. A pattern must not be one yet,
                // but must become one by a single swap.
                EXPECT_EQ(Forms(board, type), !pattern);
                EXPECT_TRUE(!pattern || FormsByOneSwap(board, type));

                // A successful seed ends generation for this fall, so a second try gives nothing.
                EXPECT_FALSE(seeds.currFallGen);
                EXPECT_FALSE(seeds.TryGen(board, cell));
            }
}

TEST(PowerupSeeds, UpdateCountsFindsPatternsAndPowerups) {
    Generation level({10, 10});
    level.level.powupPattern.maxUniqueTypeOnGrid[static_cast<int>(ItemsTypes::RAINBOW)].fill(3);
    level.generator.patterns.SetupTypesList();
    // The A in the top row can move down into cell 7 and complete five in a row. The wall added
    // there later blocks that swap, and the pattern is no longer counted. The three stripes count
    // as power-ups.
    BoardData board = Draw({"..A..", "AA.AA", "v.h.v"});
    level.generator.patterns.UpdateCounts(board);
    level.generator.powerups.UpdateCounts(board);
    EXPECT_EQ(level.generator.patterns.GetTotalOfTypeOnGrid(ItemsTypes::RAINBOW), 1);
    EXPECT_EQ(level.generator.powerups.GetTotalOnGrid(), 3);
    board[7].wallTop = board[7].swapWallTop = true;
    level.generator.patterns.UpdateCounts(board);
    EXPECT_EQ(level.generator.patterns.GetTotalOnGrid(), 0);
}

}  // namespace
}  // namespace brisklane
