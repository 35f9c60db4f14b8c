/*
 * Checks how level texts are parsed, validated, written back and turned into a board. Nearly all
 * tests start from one sample text and either read it as it is or replace a short piece of it, so
 * the sample must keep the exact fragments they search for. Texts that can still be used give
 * entries in errors, while unusable ones throw LevelTextError. The last test damages the sample at
 * random to show that nothing else can come out of reading.
 */
#include <boost/algorithm/string/replace.hpp>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"
#include "board/matching/Matches.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// A level of 3 x 2 cells that contains almost every kind of line.
const std::string levelText =
    "DIFFICULTY HARD\r\n"
    "TARGETS ITEM1:20,PWR_BOMB:3:0:,INGREDIENT1:2:1\r\n"
    "Ingerdient Cols 0,2\r\n"
    "Item Gen Cols 0,1\r\n"
    "SIZE 3/2\r\n"
    "LIMIT 1/60\r\n"
    "ItemPlusNOneIn 20\r\n"
    "MaxPlusNItems 4\r\n"
    "PlusNProbabilities 20,30,50\r\n"
    "Disabled Powerups PACKAGE-VERTICAL_STRIPPED,TNT-NONE\r\n"
    "Available Boosts Bomb,None,Stripes\r\n"
    "COLOR LIMIT 5\r\n"
    "SPDeltaWin -3\r\n"
    "makeEasyProb 70\r\n"
    "percentLimitUsedOffset 10\r\n"
    "helpShowOnStart True\r\n"
    "offlineSkillPtReduction_XHrs 2.5\r\n"
    "autoPowGenProbMakeEasy 12.5\r\n"
    "powupUniqueTypeMaxOnGrid BOMB:1, TNT:2\r\n"
    "autoPowGenMaxTotalOnGrid2 1,2,3\r\n"
    "powupPatternUniqueTypeMaxOnGrid2 PROPELLER:1,2,3,4,5 RAINBOW:0,0,0,0,1\r\n"
    "SOLID BLOCK LAYERS 3\r\n"
    "STARS 100/200/300\r\n"
    "TotalConveyors 1\r\n"
    "Conveyor 0 1, .5 | [0,0] [1,0]\r\n"
    "TotalPartitionSets 2\r\n"
    "PartitionSet 1 1 | [(0,0)-(0,1)]\r\n"
    "Portals [(0,0)-(2,1)-false]\r\n"
    "Collectors [1,1]\r\n"
    "Hidden Objects [0,0,0]\r\n"
    "Special Item Config [MultiStage:10-2-0-2-0-3-0,2] [SingleStage:5-0-4-0-0-0-]\r\n"
    "PlusNIndices 1,1,2\r\n"
    "14 13 142 99\r\n"
    "01 51 27\r\n"
    "9,0 10,2,1,3 0,4\r\n"
    "5,1 8,0 7,0\r\n";

// Starts from a fresh LevelConfig, so nothing carries over between calls. LevelTextError passes
// through to the caller.
LevelConfig Read(std::string_view text) {
    LevelConfig level;
    level.ProcessGameDataFromString(text, 7);
    return level;
}

TEST(LevelConfig, ReadsEveryKindOfLine) {
    const LevelConfig level = Read(levelText);
    EXPECT_EQ(level.levelDifficulty, LevelDifficulty::HARD);
    // Names can have aliases: PWR_BOMB is read as PWR_RAINBOW. The third number is optional and
    // counts as 0 when it is left out.
    EXPECT_EQ(level.targets,
              (std::vector<TargetData>{
                  {TargetType::ITEM1, 20}, {TargetType::PWR_RAINBOW, 3}, {TargetType::INGREDIENT1, 2, 1}}));
    EXPECT_THAT(level.itemGenCols, ElementsAre(0, 1));
    EXPECT_EQ(level.limitType, LIMIT::TIME);
    EXPECT_EQ(level.limit, 60);
    EXPECT_THAT(level.plusNProbs, ElementsAre(20, 30, 50));
    // PACKAGE is an alias too, so the pair PACKAGE-VERTICAL_STRIPPED makes stripes the fallback
    // for EXPLOSIVE.
    EXPECT_EQ(GetPowerupFallback(level.disabledPowerups, ItemsTypes::EXPLOSIVE), ItemsTypes::VERTICAL_STRIPPED);
    // Bomb becomes Rainbow, and None adds no entry to the list.
    EXPECT_THAT(level.boostsAvailable, ElementsAre(BoostType::Rainbow, BoostType::Stripes));
    EXPECT_THAT(level.makeEasyTargetColorProb, testing::Each(30));
    // The text has a single number, which is used for each entry.
    EXPECT_THAT(level.makeEasyProb, testing::Each(70));
    EXPECT_TRUE(level.bShowHelpOnStart);
    EXPECT_EQ(level.offlineSkillPtReduction_XHrs, 2.5f);
    // Three of five values are given, so the rest become 0. Six values are refused further below.
    EXPECT_THAT(level.powup.maxTotalOnGrid, ElementsAre(1, 2, 3, 0, 0));
    // BOMB:1 has one number for the whole row of limits, whereas the pattern limits below list
    // five numbers per type.
    EXPECT_THAT(level.powup.maxUniqueTypeOnGrid[int(ItemsTypes::RAINBOW)], testing::Each(1));
    EXPECT_EQ(level.powupPattern.maxUniqueTypeOnGrid[int(ItemsTypes::PROPELLER)][4], 5);
    // The first number after the keyword is only the index. The rest is kept as unparsed text.
    EXPECT_EQ(level.strConveyors[0], "1, .5 | [0,0] [1,0]");
    // Two sets are announced but only set 1 is described, so set 0 stays an empty string.
    EXPECT_THAT(level.strPartitionSets, ElementsAre("", "1 | [(0,0)-(0,1)]"));
    ASSERT_EQ(level.lstSpecialItemConfigs.size(), 2u);
    EXPECT_THAT(level.specialItemConfigs[0].genColsList, ElementsAre(0, 2));
    // With three columns, column 1 in row 1 is cell 1 * 3 + 1 = 4.
    EXPECT_EQ(level.plusNIndices[4], 2);
}

TEST(LevelConfig, ReadsTheBoardRows) {
    const LevelConfig level = Read(levelText);
    std::vector<int> layers;
    // Only 142 spells out its layers, in the third digit. For 14 and 13 the reader supplies the
    // values 2 and 3.
    for (const SquareBlocks& square : level.levelSquares) layers.push_back(square.nLayer);
    // The value for a fourth column goes to the next row, and is then overwritten.
    EXPECT_THAT(layers, ElementsAre(2, 3, 2, 0, 0, 0));
    // Adding a setting above the board in levelText shifts the positions expected here and in the
    // tests below.
    EXPECT_THAT(level.errors, ElementsAre("line 33: a part of \"99\" has no effect",
                                          "line 33: this row has 4 values, but the board has 3 columns"));
    // The piece 10,2,1,3 consists of type, colour, layers and starting colour, in this order.
    EXPECT_EQ(level.levelItems[1].type, ItemsTypes::SPECIAL);
    EXPECT_EQ(level.levelItems[1].nLayer, 1);
    EXPECT_EQ(level.levelItems[1].startAtClr, 3);
    // The list of pieces is longer than the six cells of this board, and the entries behind them
    // hold ANY.
    EXPECT_EQ(level.levelItems[120].type, ItemsTypes::ANY);

    const BoardData board = BuildBoard(level);
    EXPECT_EQ(board[0].type, SquareTypes::SOLIDBLOCK);
    EXPECT_EQ(board[0].blockCount, 3);
    EXPECT_EQ(board[3].type, SquareTypes::NONE);
    EXPECT_EQ(board[4].type, SquareTypes::BLOCK);
    EXPECT_EQ(board[5].type, SquareTypes::THRIVING);
    // The partition (0,0)-(0,1) lies between the two cells of column 0, so it becomes the top wall
    // of the lower one, cell 3.
    EXPECT_TRUE(board[3].wallTop);
    // The portal leads to column 2 in row 1, which is cell 1 * 3 + 2 = 5.
    EXPECT_EQ(board[0].portalExit, 5);
    // Item Gen Cols names columns 0 and 1, so the top cell of column 2 must not create pieces.
    EXPECT_TRUE(board[1].canGenNewItem);
    EXPECT_FALSE(board[2].canGenNewItem);

    // Numbers with more than one digit are separated by colons.
    const LevelConfig apart = Read(boost::replace_first_copy(levelText, "01 51 27", "0:1 5:1:4 2:38"));
    // Here 5:1:4 means block 5, obstacle 1 and 4 layers. Without the colon, 238 would be split
    // into single digits, and obstacle 38 could not be written.
    EXPECT_EQ(apart.levelSquares[4].block, SquareTypes::DOUBLEBLOCK);
    EXPECT_EQ(apart.levelSquares[4].nLayer, 4);
    EXPECT_EQ(apart.levelSquares[5].obstacle, SquareTypes::LO_SHRINKING_OBSTACLE_PWRUP);
}

// One value too few or too many would move the rest of the board.
TEST(LevelConfig, ReportsRowsThatDoNotFitTheBoard) {
    // Without the surplus 99 the sample has no errors, so each case below must account for exactly
    // one.
    const std::string good = boost::replace_first_copy(levelText, "142 99", "142");
    // An empty line at the end is harmless. In the last case below, it is the row after the empty
    // line that gets reported.
    EXPECT_THAT(Read(good + "\r\n").errors, testing::IsEmpty());
    const struct {
        const char *from, *to, *error;
    } cases[] = {
        {"01 51 27", "01 51", "line 34: this row has 2 values"},
        {"9,0 10", "9,0 9,0 10", "line 35: this row has 4 values"},
        {"8,0 7,0", "8,0", "line 36: this row has 2 values"},
        {"7,0\r\n", "7,0\r\n\r\n9,0 9,0 9,0", "line 38: everything below the last row"},
    };
    for (const auto& [from, to, error] : cases)
        EXPECT_THAT(Read(boost::replace_first_copy(good, from, to)).errors, ElementsAre(StartsWith(error)));
}

TEST(LevelConfig, SecondTextReplacesTheFirstAndMayHaveAnEmptyBoard) {
    LevelConfig level = Read(levelText);
    // The second text names neither a difficulty nor portals, so values left from the first would
    // show up here. A size of 0/0 needs no rows at all.
    level.ProcessGameDataFromString("SIZE 0/0\nMODE 3\nSTARS 1/2/3", 8);
    EXPECT_EQ(level.levelDifficulty, LevelDifficulty::EASY);
    EXPECT_EQ(level.targets, (std::vector<TargetData>{{TargetType::SCORE, 1000}}));
    EXPECT_TRUE(level.levelSquares.empty());
    EXPECT_TRUE(level.strPortals.empty());
    EXPECT_EQ(level.limit, 60);
}

TEST(LevelConfig, RefusesInvalidTextsWithTheLineNumber) {
    struct Case {
        const char* good;
        const char* broken;
        // By default a case only demands that the message begins with a position.
        const char* error = "line ";
    };
    // A wrong number of rows is a fault of the whole text, so this message has no position.
    constexpr const char* wrongRows = "expected 2 rows of cells and 2 rows of pieces, as in SIZE, but there are";
    // Several cases aim at checks that are easy to get wrong. The sizes -3/-2 have the positive
    // product 6, and 65536 * 65536 wraps to 0 in 32 bits, so testing the product alone would
    // accept both. A fourth value in the second row would land in cell 6, behind the last cell 5,
    // and is therefore refused, while in the first row it only gets overwritten.
    const Case cases[] = {
        {"DIFFICULTY HARD", "DIFFICULTY Hard"},
        {"SIZE 3/2", "SIZE 12/11"},
        {"SIZE 3/2", "SIZE -3/-2"},
        {"SIZE 3/2", "SIZE 65536/65536"},
        {"SIZE 3/2", "SIZE 3"},
        {"LIMIT 1/60", "LIMIT 2/60"},
        {"LIMIT 1/60", "LIMIT 1/99999999999"},
        {"2.5", "nan"},
        {"1,2,3\r", "1,2,3,4,5,6\r"},
        {"PROPELLER:1,2,3,4,5", "PROPELLER:1,2,3,4"},
        {"TotalConveyors 1", "TotalConveyors 2000000000"},
        {"Conveyor 0 ", "Conveyor 1 "},
        {"PartitionSet 1 ", "PartitionSet -1 "},
        {"MultiStage:10-2-0-2-0-3-0,2", "MultiStage:10-2-0-2"},
        {"PlusNIndices 1,1,2", "PlusNIndices 1,2000000000,2"},
        {"01 51 27", "01 51 27 11"},
        {"01 51 27", "01 5x 27"},
        {"01 51 27", "O1 51 27", "line 34: "},
        {"01 51 27", "01 5:99 27"},
        {"9,0 ", "12,0 "},
        {"0,4", "0,6"},
        {"0,4", "0"},
        {"COLOR LIMIT 5", "COLOUR LIMIT 5"},
        {"COLOR LIMIT 5", "COLOR LIMIT 0"},
        {"ITEM1:20,", "ITEM1:20,ITEM1:3,"},
        {"9,0 10", "01 51 27\r\n9,0 10", wrongRows},
        {"5,1 8,0 7,0\r\n", "", wrongRows},
    };
    for (const Case& test : cases) {
        const std::string text = boost::replace_first_copy(levelText, test.good, test.broken);
        // If the sample changes and no longer contains the fragment, the replacement does nothing.
        // This stops the test instead of reading the intact text.
        ASSERT_NE(text, levelText) << test.good;
        try {
            Read(text);
            // Reached only if Read did not throw.
            ADD_FAILURE() << test.broken << " was accepted";
        } catch (const LevelTextError& error) {
            EXPECT_THAT(error.what(), StartsWith(test.error));
        }
    }
}

TEST(LevelConfig, WrittenTextReadsTheSame) {
    const LevelConfig level = Read(levelText);
    // The written form uses the current names in place of aliases and spells out numbers that were
    // left out, so it differs from the sample text.
    EXPECT_EQ(level.GetTargetsCSV(), "ITEM1:20:0:,PWR_RAINBOW:3:0:,INGREDIENT1:2:1:");
    EXPECT_EQ(level.GetAvailableBoostsCSV(), "Rainbow,Stripes");
    EXPECT_EQ(level.GetDisabledPowerupsCSV(), "EXPLOSIVE-VERTICAL_STRIPPED,TNT-NONE");
    EXPECT_EQ(level.GetMakeEasyProbsAndPLUO_CSV(), "30:70:10, 30:70:10, 30:70:10, 30:70:10, 30:70:10");
    EXPECT_EQ(level.GetSpecialItemConfigCSV(), "[SingleStage:5-0-4-0-0-0-] [MultiStage:10-2-0-2-0-3-0,2]");

    const LevelConfig again = Read(level.ToText());
    // Equal texts alone would not reveal a value that ToText leaves out, so the fields are
    // compared as well.
    EXPECT_EQ(again.ToText(), level.ToText());
    EXPECT_EQ(again.powup.genProbMakeEasy, 12.5f);
    EXPECT_EQ(again.powup.maxUniqueTypeOnGrid, level.powup.maxUniqueTypeOnGrid);
    EXPECT_EQ(again.powupPattern.maxUniqueTypeOnGrid, level.powupPattern.maxUniqueTypeOnGrid);
    EXPECT_EQ(again.itemGenConfig, level.itemGenConfig);
    EXPECT_EQ(again.plusNProbs, level.plusNProbs);
    EXPECT_EQ(again.plusNIndices, level.plusNIndices);
    EXPECT_EQ(again.strConveyors, level.strConveyors);
    EXPECT_EQ(again.strPartitionSets, level.strPartitionSets);
    EXPECT_EQ(again.targets, level.targets);
    const auto board = [](const LevelConfig& text) {
        std::vector<std::vector<int>> cells;
        // The loop is bounded by the squares, because the list of pieces continues behind the
        // board.
        for (std::size_t cell = 0; cell < text.levelSquares.size(); ++cell) {
            const SquareBlocks& square = text.levelSquares[cell];
            const ItemEditor& item = text.levelItems[cell];
            cells.push_back({int(square.block), int(square.obstacle), square.nLayer, int(item.type), item.color,
                             item.nLayer, item.startAtClr});
        }
        return cells;
    };
    EXPECT_EQ(board(again), board(level));
}

// Any text must either be read or refused. The sanitizers report everything else.
TEST(LevelConfig, ReadsOrRefusesDamagedTexts) {
    engine::SetLogEnabled(false);
    // The fixed seed damages the texts in the same way in each run, so a failure can be repeated.
    engine::Random random(11);
    const std::string_view pieces = "0123456789-,:/|[]() .\n\rABpP";
    int refused = 0;
    constexpr int texts = 3000;
    for (int i = 0; i < texts; ++i) {
        std::string text = levelText;
        for (int damage = random.Range(1, 5); damage > 0; --damage) {
            const int at = random.Range(0, static_cast<int>(text.size()));
            const int length = random.Range(0, 4);
            // Overwrites up to a few characters with a run of one random character. A length that
            // reaches past the end is cut off by replace, and a position at the very end appends.
            text.replace(at, length, 1 + random.Range(0, 3), PickAny(random, pieces));
        }
        try {
            // A text that was accepted must also give a board. Only LevelTextError counts as a
            // refusal, and another exception fails the test.
            BuildBoard(Read(text));
        } catch (const LevelTextError&) {
            ++refused;
        }
    }
    engine::SetLogEnabled(true);
    // Of 3000 texts, more than 300 but not all must be refused. Otherwise the damage would
    // exercise just one of the two outcomes.
    EXPECT_GT(refused, texts / 10);
    EXPECT_LT(refused, texts);
}

}  // namespace
}  // namespace brisklane
