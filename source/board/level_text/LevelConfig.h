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

// Thrown if a level text can't be read or played. If possible, the message contains the line number.
class LevelTextError : public engine::FormatException {
public:
    using engine::FormatException::FormatException;
};

// How many extra moves or seconds a piece can have. Level texts refer to these values by index. There is an image for
// each.
inline constexpr std::array plusNVals = {5, 3, 10};

struct TargetData {
    TargetType type = TargetType::NONE;
    int count = 0;
    // For ingredients: how many may be on the board at once, or 0 for no limit.
    int iMisc1 = 0;
    // How many are still missing. Set by `Goals::InitTargets`. Goes down as soon as something is collected, so that the
    // rules don't depend on how long it flies.
    int left = 0;
    // How many are already counted, but still flying to the goal.
    int flying = 0;
    int Shown() const { return left + flying; }
    // How many the player has collected. Always 0 for a score, because such a goal has no parts.
    int Collected() const { return type == TargetType::SCORE ? 0 : count - left; }
    bool operator==(const TargetData&) const = default;
};

struct SquareBlocks {
    SquareTypes block = SquareTypes::EMPTY;
    SquareTypes obstacle = SquareTypes::NONE;
    // The top layer of a cage or stone, counted from 0.
    int nLayer = 0;
    int startClr = 0;

    int GroundLayers() const { return KindOf(block).IsGround() ? KindOf(block).layers : 0; }
};

// The piece in a cell at the start of the level.
struct ItemEditor {
    int color = 0;
    ItemsTypes type = ItemsTypes::ANY;
    int nLayer = 0;
    int startAtClr = 0;
};

// How often refills create one kind of special piece. A limit of 0 means no limit.
struct SpecialItemConfig {
    SpecialItemType kind = SpecialItemType::SingleStage;
    int genProb = 0;
    int maxOnGrid = 0;
    int maxTotal = 0;
    int prefabIndx = 0;
    int startAtLayer = 0;
    int startAtClr = 0;
    std::string genCols;
    // Empty means every column.
    std::vector<int> genColsList;
    int totalGen = 0;
    int totalOnGrid = 0;
};

using PerSkill = std::array<int, skillLevels>;
using PerTypeAndSkill = std::array<PerSkill, static_cast<int>(ItemsTypes::count) + 1>;

// Chances and limits for power-ups that refills create on purpose, or for patterns that are one swap away from a
// power-up.
struct SeedingLimits {
    float genProbMakeNeutral = 5;
    float genProbMakeEasy = 20;
    float genProbMakeHard = 1;
    float genProbLastMoveOrTime = 50;
    PerSkill maxTotalOnGrid{2, 2, 2, 2, 2};
    PerSkill genMaxPerMove{2, 2, 2, 2, 2};
    PerTypeAndSkill maxUniqueTypeOnGrid{};
};

class LevelConfig {
public:
    LevelConfig();

    // Reads a complete level text. Throws `LevelTextError` if a line is invalid, and keeps everything that was read
    // before it.
    void ProcessGameDataFromString(std::string_view mapText, int levelNum);
    // Throws `LevelTextError` if the board has no cells. Such a text can be read, but not played.
    void CheckBoard() const;
    // Probable mistakes in the text, each with its line number. The level can be played in spite of them.
    std::vector<std::string> errors;
    // Returns the whole level as a text that gives the same level when it is read.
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
    // By cell: extra moves or seconds, as an index into `plusNVals`, or -1.
    std::array<int, maxCells> plusNIndices;
    int solidBlockLayers = 0;
    int wireBlockLayers = 0;

    // Extra moves or seconds on new pieces: on one piece in `oneInN`, and on at most `maxPlusNItems` pieces per level.
    int oneInN = 0;
    int maxPlusNItems = 0;
    std::vector<int> plusNProbs;

    // The columns where ingredients and new pieces may enter. Empty means all columns. The strings keep the original
    // text.
    std::vector<int> ingredientCols;
    std::vector<int> itemGenCols;
    std::string ingredientColumns;
    std::string itemGenColumns;

    // By skill level and colour: the colour's weight, and the maximum percentage of cells with this colour (0 means
    // 100).
    std::array<std::array<std::array<int, 2>, maxColors>, skillLevels> itemGenConfig{};
    // The colours with a weight above 0, in ascending order.
    std::vector<int> GetProbableColors(PlayerSkillLevel skill) const;
    PerSkill makeEasyProb{};
    PerSkill makeEasyTargetColorProb{};
    PerSkill percentLimitUsedOffset{};
    SeedingLimits powup;
    SeedingLimits powupPattern;

    std::vector<SpecialItemConfig> specialItemConfigs;
    // The order in which refills try `specialItemConfigs`, as indices. A configuration that is listed twice is tried
    // twice.
    std::vector<int> lstSpecialItemConfigs;
    // `nullptr` if the level has no such goal.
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

    // Everything on and between the cells, read from the texts below. Parts that don't fit on the board are left out.
    std::vector<ConveyorText> conveyors;
    std::vector<PartitionText> partitions;
    std::vector<PortalText> portals;
    std::vector<Cell> collectors;
    std::vector<HiddenObjectText> hiddenObjects;
    LargeObstacleTexts largeObstacles;
    std::vector<ItemGeneratorText> itemGenerators;

    // The original texts.
    std::vector<std::string> strConveyors;
    std::vector<std::string> strPartitionSets;
    std::string strPortals;
    std::string strCollectors;
    std::string strHiddenObjects;
    std::string strLargeObstacles;
    std::string strItemGenerators;

    // Read parts of the text. Each function accepts what its `Get` function returns.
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
    void SetDefaultColorWeights();
    void AddError(const std::string& error);
    void ReadRow(std::string_view line, int row, void (LevelConfig::*read)(std::string_view token, int cell));
    void ReadFeatures(const ReportError& report);
    void CheckRules(const ReportError& report) const;
    void ReadSquare(std::string_view token, int cell);
    void ReadItem(std::string_view token, int cell);
    // Returns false if the line has no known key, because the header has ended.
    bool ReadHeaderLine(std::string_view line);
    struct HeaderKey;
    static const HeaderKey headerKeys[];
    void ReadMode(std::string_view value);
    void ReadIngredientCols(std::string_view value);
    void ReadItemGenCols(std::string_view value);
    void ReadSize(std::string_view value);
    void ReadLimit(std::string_view value);
    void ReadColorLimit(std::string_view value);
    void ReadLimitUsedOffset(std::string_view value);
    void ReadStars(std::string_view value);
    void ReadCollectors(std::string_view value);

    // The number of the line that is being read, or 0.
    int line = 0;
    // Values for helping the player, kept until the header line with `percentLimitUsedOffset` completes them.
    int pendingTargetColorProb = 0;
    int pendingProb = 0;
};

}  // namespace brisklane
