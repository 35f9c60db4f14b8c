#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "board/BoardTypes.h"
#include "board/CellKinds.h"
#include "board/level_text/FeatureTexts.h"
#include "board/objects/ObjectTexts.h"
#include "engine/core/Exception.h"
#include "game/BoostType.h"

namespace brisklane {

// Names the line at which a level text cannot be read.
class LevelTextError : public engine::FormatException {
public:
    using engine::FormatException::FormatException;
};

// What a piece can bring, in moves or seconds; level texts name them by their places. There is a picture for each.
inline constexpr std::array plusNVals = {5, 3, 10};

struct TargetData {
    TargetType type = TargetType::NONE;
    int count = 0;
    // For ingredients: the most that are on the board at once; 0 for no limit.
    int iMisc1 = 0;
    // How many are still missing; set when the goal bar is built. What was collected counts at once, so that the rules
    // need not know how long it flies.
    int left = 0;
    // How many are counted, but still on their way: the player sees them arrive.
    int flying = 0;
    int Shown() const { return left + flying; }
    // How many the player has brought. Points are none: such a goal is met or not.
    int Brought() const { return type == TargetType::SCORE ? 0 : count - left; }
    bool operator==(const TargetData&) const = default;
};

struct SquareBlocks {
    SquareTypes block = SquareTypes::EMPTY;
    SquareTypes obstacle = SquareTypes::NONE;
    // The top layer of a wire or solid block: layers 0 to nLayer stand.
    int nLayer = 0;
    int startClr = 0;

    // Layers on the ground, below any obstacle.
    int GroundLayers() const { return KindOf(block).IsGround() ? KindOf(block).layers : 0; }
};

// The piece with which a cell starts.
struct ItemEditor {
    int color = 0;
    ItemsTypes type = ItemsTypes::ANY;
    int nLayer = 0;
    int startAtClr = 0;
};

// How often one kind of special piece comes with the refill. The limits are 0 for none.
struct SpecialItemConfig {
    SpecialItemType kind = SpecialItemType::SingleStage;
    int genProb = 0;
    int maxOnGrid = 0;
    int maxTotal = 0;
    int prefabIndx = 0;
    int startAtLayer = 0;
    int startAtClr = 0;
    std::string genCols;
    // Empty for every column.
    std::vector<int> genColsList;
    int totalGen = 0;
    int totalOnGrid = 0;
};

using PerSkill = std::array<int, skillLevels>;
using PerTypeAndSkill = std::array<PerSkill, static_cast<int>(ItemsTypes::count) + 1>;

// Chances and limits with which refills seed power-ups, or patterns that are one swap away from one.
struct SeedingLimits {
    float genProbMakeNeutral = 5;
    float genProbMakeEasy = 20;
    float genProbMakeHard = 1;
    float genProbLastMoveOrTime = 50;
    PerSkill maxTotalOnGrid{2, 2, 2, 2, 2};
    PerSkill genMaxPerMove{2, 2, 2, 2, 2};
    PerTypeAndSkill maxUniqueTypeOnGrid{};
};

// The description of one level and its text form.
class LevelConfig {
public:
    LevelConfig();

    // Reads a whole level text. A text that breaks the format is refused with a LevelTextError; what was read before
    // the broken line stays.
    void ProcessGameDataFromString(std::string_view mapText, int levelNum);
    // A text may have none, but no level without a single cell is played: a LevelTextError.
    void CheckBoard() const;
    // What the text surely doesn't mean, each with its line. The game makes the best of it.
    std::vector<std::string> faults;
    // The whole of it as a text that reads the same.
    std::string ToText() const;

    int levelNumber = 0;
    LevelDifficulty levelDifficulty = LevelDifficulty::NONE;
    int maxCols = 0;
    int maxRows = 0;
    LIMIT limitType = LIMIT::MOVES;
    int limit = 0;
    int colorLimit = 0;
    int star1 = 0;
    int star2 = 0;
    int star3 = 0;
    std::vector<TargetData> targets;
    std::vector<DisabledPowerup> disabledPowerups;
    std::vector<BoostType> boostsAvailable;

    // By cell: col + row * maxCols.
    std::vector<SquareBlocks> levelSquares;
    std::array<ItemEditor, maxCells> levelItems{};
    // By cell, too: the extra moves or seconds there, as an index into their values; -1 for none.
    std::array<int, maxCells> plusNIndices;
    int solidBlockLayers = 0;
    int wireBlockLayers = 0;

    // Extra moves or seconds on new pieces: one piece in oneInN, at most maxPlusNItems in a level.
    int oneInN = 0;
    int maxPlusNItems = 0;
    std::vector<int> plusNProbs;

    // Columns in which ingredients and new pieces may enter; empty for all. The texts are kept as written.
    std::vector<int> ingredientCols;
    std::vector<int> itemGenCols;
    std::string ingredientColumns;
    std::string itemGenColumns;

    // By skill level and colour: the colour's weight, and the most cells it may take in percent (0 for 100).
    std::array<std::array<std::array<int, 2>, maxColors>, skillLevels> itemGenConfig{};
    // The colours with a weight above 0, ascending.
    std::vector<int> GetProbableColors(PlayerSkillLevel skill) const;
    PerSkill makeEasyProb{};
    PerSkill makeEasyTargetColorProb{};
    PerSkill percentLimitUsedOffset{};
    SeedingLimits powup;
    SeedingLimits powupPattern;

    std::vector<SpecialItemConfig> specialItemConfigs;
    // The order in which a refill tries them, as indices; a configuration that is listed twice is tried twice.
    std::vector<int> lstSpecialItemConfigs;
    // nullptr without such a goal.
    const TargetData* FindTarget(TargetType type) const;
    SpecialItemConfig* FindSpecialItemConfig(SpecialItemType kind, int prefabIndx);

    int spDeltaWin = 0;
    int spDeltaLoss = 0;
    float offlineSkillPtReduction_XHrs = 4;
    int offlineSkillPtReduction_AmtPerXHrs = 10;
    int offlineSkillPtReduction_AmtMax = 50;
    int offlineSkillPtReduction_PostLoss = 10;

    std::string strHelpPrefabName = "help001";
    bool bShowHelpOnStart = false;

    // What stands on and between the cells, as the texts below say it. What has no place on the board is left out.
    std::vector<ConveyorText> conveyors;
    std::vector<PartitionText> partitions;
    std::vector<PortalText> portals;
    std::vector<Cell> collectors;
    std::vector<HiddenObjectText> hiddenObjects;
    LargeObstacleTexts largeObstacles;
    std::vector<ItemGeneratorText> itemGenerators;

    // As written.
    std::vector<std::string> strConveyors;
    std::vector<std::string> strPartitionSets;
    std::string strPortals;
    std::string strCollectors;
    std::string strHiddenObjects;
    std::string strLargeObstacles;
    std::string strItemGenerators;

    // Steps of the reader. Each accepts what the writer of the same name gives.
    void SetTargetsFromCSV(std::string_view csv);
    void SetAvailableBoostsFromCSV(std::string_view csv);
    void SetDisabledPowerupsFromCSV(std::string_view csv);
    void SetPlusNProbsFromCSV(std::string_view csv);
    void SetItemGenConfigFromCSV(std::string_view csv);
    void SetMakeEasyProbsAndPLUO(int targetColorProb, int prob, int limitUsedOffset);
    void SetMakeEasyProbsAndPLUO_FromCSV(std::string_view csv);
    static void SetPowupGenFromCSV(std::string_view csv, PerSkill& values);
    static void SetPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv, PerTypeAndSkill& values);
    void InitPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv);
    void SetSpecialItemConfigCSV(std::string_view csv);
    void SetPlusNIndicesFromCSV(std::string_view csv);

    std::string GetTargetsCSV() const;
    std::string GetAvailableBoostsCSV() const;
    std::string GetDisabledPowerupsCSV() const;
    std::string GetPlusNProbsCSV() const;
    std::string GetItemGenConfigCSV() const;
    std::string GetMakeEasyProbsAndPLUO_CSV() const;
    static std::string GetPowupGenCSV(const PerSkill& values);
    static std::string GetPowupUniqueTypeMaxOnGridCSV(const PerTypeAndSkill& values);
    std::string GetSpecialItemConfigCSV() const;
    void SaveAutoPowGenConfig(std::string& saveString) const;
    void SaveAutoPowPatternGenConfig(std::string& saveString) const;

private:
    void Reset();
    void Initialize();
    void WeighColors();
    // Of the line that is being read.
    void Tell(const std::string& fault);
    void ReadRow(std::string_view line, int row, void (LevelConfig::*read)(std::string_view token, int cell));
    void ReadFeatures(const TellFault& tell);
    void CheckRules(const TellFault& tell) const;
    void ReadSquare(std::string_view token, int cell);
    void ReadItem(std::string_view token, int cell);
    // False for a line without a known key: the header has ended.
    bool ReadHeaderLine(std::string_view line);
    struct HeaderKey;
    static const HeaderKey headerKeys[];
    // What the header's lines say, where that is more than the value of a field.
    void ReadMode(std::string_view value);
    void ReadIngredientCols(std::string_view value);
    void ReadItemGenCols(std::string_view value);
    void ReadSize(std::string_view value);
    void ReadLimit(std::string_view value);
    void ReadColorLimit(std::string_view value);
    void ReadLimitUsedOffset(std::string_view value);
    void ReadStars(std::string_view value);
    void ReadCollectors(std::string_view value);

    // Its number; 0 for none.
    int line = 0;
    // What the header has said so far about helping the player, until the line that completes it.
    int heldTargetColorProb = 0;
    int heldProb = 0;
};

}  // namespace brisklane
