#include "board/level_text/LevelConfig.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "board/level_text/Fields.h"
#include "engine/core/Log.h"
#include "engine/scene/ReadText.h"

namespace brisklane {

namespace {

using engine::FormatException;

// More than any board has room for; keeps a broken count from filling the memory.
constexpr int maxFeatureTexts = 1000;
constexpr std::size_t maxQuotedText = 80;

template <class E>
E ReadName(std::string_view name) {
    E member;
    engine::ReadText(name, member);
    return member;
}

template <class E>
const char* NameOf(E member) {
    return boost::describe::enum_to_string(member, "");
}

bool ReadBool(std::string_view text) {
    if (boost::iequals(text, "true")) return true;
    if (boost::iequals(text, "false")) return false;
    throw FormatException(fmt::format("\"{}\" is neither True nor False", text));
}

std::vector<std::string_view> SplitExactly(std::string_view text, char separator, std::size_t fields) {
    auto parts = Split(text, separator);
    if (parts.size() < fields) throw FormatException(fmt::format("\"{}\" lacks a field", text));
    return parts;
}

int ReadDigit(std::string_view token, std::size_t place) {
    if (place >= token.size() || token[place] < '0' || token[place] > '9')
        throw FormatException(fmt::format("\"{}\" is no square", token));
    return token[place] - '0';
}

void CheckCell(std::int64_t cell, std::size_t tableSize) {
    if (cell < 0 || cell >= static_cast<std::int64_t>(tableSize))
        throw FormatException("there is a value for a cell outside the board");
}

void FillAll(PerSkill& values, int value) { values.fill(value); }

void AppendEmpty(std::vector<std::string>& texts, std::string_view count) {
    const int added = ReadInt(count);
    if (added < 0 || added > maxFeatureTexts - static_cast<int>(texts.size()))
        throw FormatException(fmt::format("{} is no possible count", added));
    texts.resize(texts.size() + added);
}

// "2 the text" goes to place 2 of the list.
void SetAtIndex(std::vector<std::string>& texts, std::string_view value) {
    const std::size_t end = std::min(value.find(' '), value.size());
    const int index = ReadInt(value.substr(0, end));
    if (index < 0 || index >= static_cast<int>(texts.size()))
        throw FormatException(fmt::format("{} is beyond the announced count", index));
    texts[index] = Trim(value.substr(end));
}

std::string CollectorToken(int col, int row) { return fmt::format("[{},{}]", col, row); }

// The text without the separator that ended its last entry.
std::string WithoutEnd(std::string text, std::size_t separatorLength = 1) {
    if (text.size() >= separatorLength) text.erase(text.size() - separatorLength);
    return text;
}

void SaveSeeding(std::string& saveString, const SeedingLimits& seeding, std::string_view prefix,
                 std::string_view typePrefix) {
    const auto add = [&](std::string_view key, const auto& value) {
        saveString += fmt::format("{} {}\r\n", key, value);
    };
    add(fmt::format("{}GenProbMakeEasy", prefix), seeding.genProbMakeEasy);
    add(fmt::format("{}GenProbMakeNeutral", prefix), seeding.genProbMakeNeutral);
    add(fmt::format("{}GenProbMakeHard", prefix), seeding.genProbMakeHard);
    add(fmt::format("{}GenProbLastMovOrTm", prefix), seeding.genProbLastMoveOrTime);
    add(fmt::format("{}GenMaxTotalOnGrid2", prefix), LevelConfig::GetPowupGenCSV(seeding.maxTotalOnGrid));
    add(fmt::format("{}GenPerMove2", prefix), LevelConfig::GetPowupGenCSV(seeding.genMaxPerMove));
    add(fmt::format("{}UniqueTypeMaxOnGrid2", typePrefix),
        LevelConfig::GetPowupUniqueTypeMaxOnGridCSV(seeding.maxUniqueTypeOnGrid));
}

}  // namespace

LevelConfig::LevelConfig(bool inPlayer) : bInPlayer(inPlayer) { plusNIndices.fill(-1); }

void LevelConfig::Reset() {
    spDeltaWin = spDeltaLoss = oneInN = maxPlusNItems = 0;
    strConveyors.clear();
    strPartitionSets.clear();
    for (std::string* text : {&ingredientColumns, &itemGenColumns, &strLargeObstacles, &strItemGenerators,
                              &strHiddenObjects, &strPortals, &strCollectors})
        text->clear();
    bShowHelpOnStart = false;
    strHelpPrefabName = "help001";
    for (ItemEditor& item : levelItems) item.type = ItemsTypes::ANY;
    plusNIndices.fill(-1);
    solidBlockLayers = 5;
    wireBlockLayers = 4;
    disabledPowerups.clear();
    targets.clear();
    boostsAvailable.clear();
    ingredientCols.clear();
    itemGenCols.clear();
    itemGenConfig = {};
    heldTargetColorProb = 30;
    heldProb = 50;
    SetMakeEasyProbsAndPLUO(heldTargetColorProb, heldProb, 0);
    offlineSkillPtReduction_XHrs = 0;
    offlineSkillPtReduction_AmtPerXHrs = offlineSkillPtReduction_AmtMax = offlineSkillPtReduction_PostLoss = 0;
    powup = powupPattern = {.genProbMakeNeutral = 0,
                            .genProbMakeEasy = 0,
                            .genProbMakeHard = 0,
                            .genProbLastMoveOrTime = 0,
                            .maxTotalOnGrid = {},
                            .genMaxPerMove = {}};
    specialItemConfigs.clear();
    lstSpecialItemConfigs.clear();
    levelDifficulty = LevelDifficulty::EASY;
}

void LevelConfig::ProcessGameDataFromString(std::string_view mapText, int levelNum) {
    levelNumber = levelNum;
    Reset();

    struct Line {
        int number;
        std::string_view text;
    };
    std::vector<Line> lines;
    int number = 0;
    for (std::string_view text : Split(mapText, '\n')) {
        ++number;
        if (!text.empty()) lines.push_back({number, text});
    }

    const auto read = [&](const Line& line, auto&& step) {
        try {
            return step(line.text);
        } catch (const FormatException& error) {
            throw LevelTextError(
                fmt::format("line {}: {}: {}", line.number, error.what(), Trim(line.text).substr(0, maxQuotedText)));
        }
    };

    std::size_t next = 0;
    while (next < lines.size() && read(lines[next], [&](std::string_view text) { return ReadHeaderLine(text); }))
        ++next;

    for (const auto readToken : {&LevelConfig::ReadSquare, &LevelConfig::ReadItem}) {
        for (int row = 0; row < maxRows; ++row, ++next) {
            if (next >= lines.size()) throw LevelTextError("the text ends before the last row of the board");
            read(lines[next], [&](std::string_view text) { ReadRow(text, row, readToken); });
        }
    }
    WeighColors();
}

// A level that says nothing about its colours makes them all alike.
void LevelConfig::WeighColors() {
    constexpr int anyWeight = 100;
    for (int skill = 0; skill < skillLevels; ++skill)
        if (GetProbableColors(static_cast<PlayerSkillLevel>(skill)).empty())
            for (int color = 0; color < colorLimit; ++color) itemGenConfig[skill][color][0] = anyWeight;
}

bool LevelConfig::ReadHeaderLine(std::string_view line) {
    struct Key {
        std::string_view prefix;
        void (*apply)(LevelConfig& level, std::string_view value);
        // What is taken out of the line to get the value; the prefix when empty.
        std::string_view removed = {};
    };
    // Tested in this order: some keys begin like others.
    static constexpr Key keys[] = {
        {"MODE ",
         [](LevelConfig& level, std::string_view) {
             engine::LogWarning(
                 "Level text: MODE is Deprecated. Resave level by changing any parameter from Level Editor");
             level.targets.push_back({.type = TargetType::SCORE, .count = 1000});
         }},
        {"DIFFICULTY ",
         [](LevelConfig& level, std::string_view value) {
             level.levelDifficulty = ReadName<LevelDifficulty>(value);
         }},
        {"TARGETS ", [](LevelConfig& level, std::string_view value) { level.SetTargetsFromCSV(value); }},
        {"Ingerdient Cols ",
         [](LevelConfig& level, std::string_view value) {
             level.ingredientColumns = value;
             if (level.bInPlayer) std::ranges::copy(ReadInts(value), std::back_inserter(level.ingredientCols));
         }},
        {"Item Gen Cols ",
         [](LevelConfig& level, std::string_view value) {
             level.itemGenColumns = value;
             if (level.bInPlayer) std::ranges::copy(ReadInts(value), std::back_inserter(level.itemGenCols));
         }},
        {"SIZE ",
         [](LevelConfig& level, std::string_view value) {
             const auto size = SplitExactly(value, '/', 2);
             const int cols = ReadInt(size[0]);
             const int rows = ReadInt(size[1]);
             if (cols < 0 || rows < 0 || std::int64_t{cols} * rows > maxCells || rows > maxCells || cols > maxCells)
                 throw FormatException(fmt::format("a board has at most {} cells", maxCells));
             level.maxCols = cols;
             level.maxRows = rows;
             level.Initialize();
         },
         "SIZE"},
        {"LIMIT ",
         [](LevelConfig& level, std::string_view value) {
             const auto parts = SplitExactly(value, '/', 2);
             const int kind = ReadInt(parts[0]);
             if (kind != 0 && kind != 1) throw FormatException(fmt::format("{} is no kind of limit", kind));
             level.limitType = static_cast<LIMIT>(kind);
             level.limit = ReadInt(parts[1]);
             level.AllocatePlusNProbsArray();
         },
         "LIMIT"},
        {"ItemPlusNOneIn ", [](LevelConfig& level, std::string_view value) { level.oneInN = ReadInt(value); },
         "ItemPlusNOneIn"},
        {"MaxPlusNItems ", [](LevelConfig& level, std::string_view value) { level.maxPlusNItems = ReadInt(value); },
         "MaxPlusNItems"},
        {"PlusNProbabilities ", [](LevelConfig& level, std::string_view value) { level.SetPlusNProbsFromCSV(value); }},
        {"Disabled Powerups ",
         [](LevelConfig& level, std::string_view value) { level.SetDisabledPowerupsFromCSV(value); }},
        {"Available Boosts ",
         [](LevelConfig& level, std::string_view value) { level.SetAvailableBoostsFromCSV(value); }},
        {"COLOR LIMIT ",
         [](LevelConfig& level, std::string_view value) {
             const int colors = ReadInt(value);
             // Pieces without a colour would fall for ever.
             if (colors < 1) throw FormatException("a level has at least one colour");
             level.colorLimit = std::min(colors, maxColors);
         },
         "COLOR LIMIT"},
        {"SPDeltaWin ", [](LevelConfig& level, std::string_view value) { level.spDeltaWin = ReadInt(value); }},
        {"SPDeltaLoss ", [](LevelConfig& level, std::string_view value) { level.spDeltaLoss = ReadInt(value); }},
        {"makeEasyTargetColorProb ",
         [](LevelConfig& level, std::string_view value) { level.heldTargetColorProb = ReadInt(value); }},
        {"makeEasyProb ", [](LevelConfig& level, std::string_view value) { level.heldProb = ReadInt(value); }},
        {"percentLimitUsedOffset ",
         [](LevelConfig& level, std::string_view value) {
             level.SetMakeEasyProbsAndPLUO(level.heldTargetColorProb, level.heldProb, ReadInt(value));
         }},
        {"MakeEasyProbsAndPercentLUOffsets ",
         [](LevelConfig& level, std::string_view value) { level.SetMakeEasyProbsAndPLUO_FromCSV(value); }},
        {"helpPrefabName ", [](LevelConfig& level, std::string_view value) { level.strHelpPrefabName = value; }},
        {"helpShowOnStart ",
         [](LevelConfig& level, std::string_view value) { level.bShowHelpOnStart = ReadBool(value); }},
        {"offlineSkillPtReduction_XHrs ",
         [](LevelConfig& level, std::string_view value) { level.offlineSkillPtReduction_XHrs = ReadFloat(value); }},
        {"offlineSkillPtReduction_AmtMax ",
         [](LevelConfig& level, std::string_view value) { level.offlineSkillPtReduction_AmtMax = ReadInt(value); }},
        {"offlineSkillPtReduction_AmtPerXHrs ",
         [](LevelConfig& level, std::string_view value) { level.offlineSkillPtReduction_AmtPerXHrs = ReadInt(value); }},
        {"offlineSkillPtReduction_PostLoss ",
         [](LevelConfig& level, std::string_view value) { level.offlineSkillPtReduction_PostLoss = ReadInt(value); }},
        {"autoPowGenProbMakeEasy ",
         [](LevelConfig& level, std::string_view value) { level.powup.genProbMakeEasy = ReadFloat(value); }},
        {"autoPowGenProbMakeNeutral ",
         [](LevelConfig& level, std::string_view value) { level.powup.genProbMakeNeutral = ReadFloat(value); }},
        {"autoPowGenProbMakeHard ",
         [](LevelConfig& level, std::string_view value) { level.powup.genProbMakeHard = ReadFloat(value); }},
        {"autoPowGenProbLastMovOrTm ",
         [](LevelConfig& level, std::string_view value) { level.powup.genProbLastMoveOrTime = ReadFloat(value); }},
        {"autoPowGenMaxTotalOnGrid ",
         [](LevelConfig& level, std::string_view value) { FillAll(level.powup.maxTotalOnGrid, ReadInt(value)); }},
        {"autoPowGenPerMove ",
         [](LevelConfig& level, std::string_view value) { FillAll(level.powup.genMaxPerMove, ReadInt(value)); }},
        {"powupUniqueTypeMaxOnGrid ",
         [](LevelConfig& level, std::string_view value) { level.InitPowupUniqueTypeMaxOnGridFromCSV(value); }},
        {"autoPowGenMaxTotalOnGrid2 ",
         [](LevelConfig& level, std::string_view value) { SetPowupGenFromCSV(value, level.powup.maxTotalOnGrid); }},
        {"autoPowGenPerMove2 ",
         [](LevelConfig& level, std::string_view value) { SetPowupGenFromCSV(value, level.powup.genMaxPerMove); }},
        {"powupUniqueTypeMaxOnGrid2 ",
         [](LevelConfig& level, std::string_view value) {
             SetPowupUniqueTypeMaxOnGridFromCSV(value, level.powup.maxUniqueTypeOnGrid);
         }},
        {"autoPowPatternGenProbMakeEasy ",
         [](LevelConfig& level, std::string_view value) { level.powupPattern.genProbMakeEasy = ReadFloat(value); }},
        {"autoPowPatternGenProbMakeNeutral ",
         [](LevelConfig& level, std::string_view value) { level.powupPattern.genProbMakeNeutral = ReadFloat(value); }},
        {"autoPowPatternGenProbMakeHard ",
         [](LevelConfig& level, std::string_view value) { level.powupPattern.genProbMakeHard = ReadFloat(value); }},
        {"autoPowPatternGenProbLastMovOrTm ",
         [](LevelConfig& level, std::string_view value) {
             level.powupPattern.genProbLastMoveOrTime = ReadFloat(value);
         }},
        {"autoPowPatternGenMaxTotalOnGrid2 ",
         [](LevelConfig& level, std::string_view value) {
             SetPowupGenFromCSV(value, level.powupPattern.maxTotalOnGrid);
         }},
        {"autoPowPatternGenPerMove2 ",
         [](LevelConfig& level, std::string_view value) {
             SetPowupGenFromCSV(value, level.powupPattern.genMaxPerMove);
         }},
        {"powupPatternUniqueTypeMaxOnGrid2 ",
         [](LevelConfig& level, std::string_view value) {
             SetPowupUniqueTypeMaxOnGridFromCSV(value, level.powupPattern.maxUniqueTypeOnGrid);
         }},
        {"Item Prob Data ", [](LevelConfig& level, std::string_view value) { level.SetItemGenConfigFromCSV(value); }},
        {"SOLID BLOCK LAYERS ",
         [](LevelConfig& level, std::string_view value) { level.solidBlockLayers = ReadInt(value); }},
        {"WIRE BLOCK LAYERS ",
         [](LevelConfig& level, std::string_view value) { level.wireBlockLayers = ReadInt(value); }},
        {"STARS ",
         [](LevelConfig& level, std::string_view value) {
             const auto stars = SplitExactly(value, '/', 3);
             level.star1 = ReadInt(stars[0]);
             level.star2 = ReadInt(stars[1]);
             level.star3 = ReadInt(stars[2]);
         },
         "STARS"},
        {"COLLECT COUNT ", [](LevelConfig&, std::string_view) {}},
        {"COLLECT ITEMS ", [](LevelConfig&, std::string_view) {}},
        {"TotalConveyors", [](LevelConfig& level, std::string_view value) { AppendEmpty(level.strConveyors, value); },
         "TotalConveyors "},
        {"Conveyor", [](LevelConfig& level, std::string_view value) { SetAtIndex(level.strConveyors, value); }},
        {"Partitions", [](LevelConfig&, std::string_view) {}},
        {"TotalPartitionSets",
         [](LevelConfig& level, std::string_view value) { AppendEmpty(level.strPartitionSets, value); },
         "TotalPartitionSets "},
        {"PartitionSet", [](LevelConfig& level, std::string_view value) { SetAtIndex(level.strPartitionSets, value); }},
        {"Portals", [](LevelConfig& level, std::string_view value) { level.strPortals = value; }},
        {"Collectors",
         [](LevelConfig& level, std::string_view value) {
             // Without them the level can't be won: a broken one is refused here and not left out later.
             for (std::string_view token : Split(value, ' ')) ReadCoord(Unwrap(Trim(token)));
             level.strCollectors = value;
         }},
        {"Hidden Objects", [](LevelConfig& level, std::string_view value) { level.strHiddenObjects = value; }},
        {"Large Obstacles", [](LevelConfig& level, std::string_view value) { level.strLargeObstacles = value; }},
        {"Item Generators", [](LevelConfig& level, std::string_view value) { level.strItemGenerators = value; }},
        {"Special Item Config",
         [](LevelConfig& level, std::string_view value) { level.SetSpecialItemConfigCSV(value); }},
        {"PlusNIndices", [](LevelConfig& level, std::string_view value) { level.SetPlusNIndicesFromCSV(value); },
         "PlusNIndices "},
    };

    for (const Key& key : keys) {
        if (!line.starts_with(key.prefix)) continue;
        const std::string_view removed = key.removed.empty() ? key.prefix : key.removed;
        const std::string value = boost::erase_all_copy(std::string(line), removed);
        key.apply(*this, Trim(value));
        return true;
    }
    return false;
}

void LevelConfig::Initialize() {
    levelSquares.assign(maxCols * maxRows, {});
    levelItems.fill({});
    plusNIndices.fill(-1);
}

void LevelConfig::ReadRow(std::string_view line, int row, void (LevelConfig::*read)(std::string_view token, int cell)) {
    int cell = row * maxCols;
    for (std::string_view token : SplitWords(line)) (this->*read)(token, cell++);
}

void LevelConfig::ReadSquare(std::string_view token, int cell) {
    CheckCell(cell, levelSquares.size());
    SquareBlocks& square = levelSquares[cell];
    square.block = static_cast<SquareTypes>(ReadDigit(token, 0));
    square.obstacle = static_cast<SquareTypes>(ReadDigit(token, 1));
    if (token.size() > 2)
        square.nLayer = ReadDigit(token, 2);
    else if (square.obstacle == SquareTypes::SOLIDBLOCK)
        square.nLayer = solidBlockLayers - 1;
    else if (square.obstacle == SquareTypes::WIREBLOCK)
        square.nLayer = wireBlockLayers - 1;
    else
        square.nLayer = 0;
    if (square.nLayer < 0 || square.nLayer > 9)
        throw FormatException(fmt::format("a block cannot have {} layers", std::int64_t{square.nLayer} + 1));
}

void LevelConfig::ReadItem(std::string_view token, int cell) {
    CheckCell(cell, levelItems.size());
    const auto fields = SplitExactly(token, ',', 2);
    const int type = ReadInt(fields[0]);
    if (type < 0 || type >= static_cast<int>(ItemsTypes::count))
        throw FormatException(fmt::format("{} is no piece type", type));

    ItemEditor item{.color = ReadInt(fields[1]), .type = static_cast<ItemsTypes>(type)};
    if (fields.size() > 2) item.nLayer = ReadInt(fields[2]);
    if (fields.size() > 3) item.startAtClr = ReadInt(fields[3]);

    // The colour of these is an index: into the colours, the ingredients or the special pieces' templates.
    const bool known = item.type == ItemsTypes::NONE         ? item.color >= 0 && item.color < maxColors
                       : item.type == ItemsTypes::INGREDIENT ? item.color == 0 || item.color == 1
                       : item.type == ItemsTypes::SPECIAL    ? item.color >= 0 && item.nLayer >= 0
                                                             : true;
    if (!known) throw FormatException(fmt::format("\"{}\" is no known piece", token));
    levelItems[cell] = item;
}

void LevelConfig::SetTargetsFromCSV(std::string_view csv) {
    targets.clear();
    for (std::string_view entry : Split(csv, ',')) {
        const auto fields = SplitExactly(entry, ':', 2);
        const TargetType type = GetTargetTypeFromStr(fields[0]);
        // Each kind of goal has one counter.
        if (std::ranges::count(targets, type, &TargetData::type) > 0)
            throw FormatException(fmt::format("{} is a goal twice", fields[0]));
        targets.push_back({.type = type, .count = ReadInt(fields[1])});
        if (fields.size() > 2) targets.back().iMisc1 = ReadInt(fields[2]);
    }
}

void LevelConfig::SetAvailableBoostsFromCSV(std::string_view csv) {
    boostsAvailable.clear();
    for (std::string_view name : Split(csv, ',')) {
        const BoostType boost = GetBoostTypeFromStr(name);
        if (boost != BoostType::None) boostsAvailable.push_back(boost);
    }
}

void LevelConfig::SetDisabledPowerupsFromCSV(std::string_view csv) {
    disabledPowerups.clear();
    for (std::string_view entry : Split(csv, ',')) {
        const auto names = SplitExactly(entry, '-', 2);
        disabledPowerups.push_back({GetTypeFromStr(names[0]), GetTypeFromStr(names[1])});
    }
}

void LevelConfig::SetPlusNProbsFromCSV(std::string_view csv) {
    if (!csv.empty()) plusNProbs = ReadInts(csv);
}

void LevelConfig::SetItemGenConfigFromCSV(std::string_view csv) {
    const std::vector<int> values = ReadInts(csv);
    std::size_t next = 0;
    for (auto& colors : itemGenConfig)
        for (auto& color : colors)
            for (int& value : color) {
                if (next == values.size()) throw FormatException("there are fewer than 60 numbers");
                value = values[next++];
            }
}

void LevelConfig::SetMakeEasyProbsAndPLUO(int targetColorProb, int prob, int limitUsedOffset) {
    makeEasyTargetColorProb.fill(targetColorProb);
    makeEasyProb.fill(prob);
    percentLimitUsedOffset.fill(limitUsedOffset);
}

void LevelConfig::SetMakeEasyProbsAndPLUO_FromCSV(std::string_view csv) {
    int skill = 0;
    for (std::string_view entry : Split(csv, ',')) {
        if (skill == skillLevels) return;
        const auto fields = SplitExactly(entry, ':', 3);
        makeEasyTargetColorProb[skill] = ReadInt(fields[0]);
        makeEasyProb[skill] = ReadInt(fields[1]);
        percentLimitUsedOffset[skill] = ReadInt(fields[2]);
        ++skill;
    }
}

void LevelConfig::SetPowupGenFromCSV(std::string_view csv, PerSkill& values) {
    const std::vector<int> read = ReadInts(csv);
    if (read.size() > values.size()) throw FormatException("there are more than five skill levels");
    std::ranges::copy(read, values.begin());
}

void LevelConfig::SetPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv, PerTypeAndSkill& values) {
    for (std::string_view entry : SplitWords(csv)) {
        const auto fields = SplitExactly(entry, ':', 2);
        const ItemsTypes type = GetTypeFromStr(Trim(fields[0]));
        const std::vector<int> read = ReadInts(fields[1]);
        if (read.size() != skillLevels) throw FormatException("there are not five skill levels");
        std::ranges::copy(read, values[static_cast<int>(type)].begin());
    }
}

void LevelConfig::InitPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv) {
    for (std::string_view entry : Split(csv, ',')) {
        const auto fields = SplitExactly(entry, ':', 2);
        const ItemsTypes type = GetTypeFromStr(Trim(fields[0]));
        powup.maxUniqueTypeOnGrid[static_cast<int>(type)].fill(ReadInt(fields[1]));
    }
}

std::vector<int> LevelConfig::GetProbableColors(PlayerSkillLevel skill) const {
    std::vector<int> colors;
    for (int color = 0; color < colorLimit; ++color)
        if (itemGenConfig[static_cast<int>(skill)][color][0] > 0) colors.push_back(color);
    return colors;
}

SpecialItemConfig* LevelConfig::FindSpecialItemConfig(SpecialItemType kind, int prefabIndx) {
    const auto found = std::ranges::find_if(specialItemConfigs, [&](const SpecialItemConfig& config) {
        return config.kind == kind && config.prefabIndx == prefabIndx;
    });
    return found == specialItemConfigs.end() ? nullptr : &*found;
}

void LevelConfig::SetSpecialItemConfigCSV(std::string_view csv) {
    if (csv.empty()) return;
    lstSpecialItemConfigs.clear();
    for (std::string_view token : Split(csv, ' ')) {
        const auto parts = SplitExactly(Unwrap(token), ':', 2);
        const auto kind = ReadName<SpecialItemType>(Trim(parts[0]));
        const auto fields = SplitExactly(parts[1], '-', 7);
        const int prefabIndx = ReadInt(fields[3]);
        if (prefabIndx < 0) throw FormatException(fmt::format("{} is no template", prefabIndx));

        SpecialItemConfig* config = FindSpecialItemConfig(kind, prefabIndx);
        if (!config) {
            config = &specialItemConfigs.emplace_back();
            config->kind = kind;
            config->prefabIndx = prefabIndx;
        }
        lstSpecialItemConfigs.push_back(static_cast<int>(config - specialItemConfigs.data()));
        config->genProb = ReadInt(fields[0]);
        config->maxOnGrid = ReadInt(fields[1]);
        config->maxTotal = ReadInt(fields[2]);
        config->startAtLayer = ReadInt(fields[4]);
        config->startAtClr = ReadInt(fields[5]);
        config->genCols = Trim(fields[6]);
        config->genColsList = ReadInts(config->genCols);
    }
}

void LevelConfig::SetPlusNIndicesFromCSV(std::string_view csv) {
    for (std::string_view token : Split(csv, ' ')) {
        const std::vector<int> values = ReadInts(token);
        if (values.size() < 3) throw FormatException(fmt::format("\"{}\" lacks a field", token));
        const std::int64_t cell = values[0] + std::int64_t{values[1]} * maxCols;
        CheckCell(cell, plusNIndices.size());
        if (values[2] < -1) throw FormatException(fmt::format("{} is no bonus", values[2]));
        plusNIndices[cell] = values[2];
    }
}

void LevelConfig::AllocatePlusNProbsArray() {
    const std::vector<int>& values = limitType == LIMIT::TIME ? plusNSecsVals : plusNMovesVals;
    if (plusNProbs.size() != values.size()) plusNProbs.assign(values.size(), 0);
}

void LevelConfig::ReinitPlusNMovesSecs(std::vector<int> movesVals, std::vector<int> secsVals) {
    plusNMovesVals = std::move(movesVals);
    plusNSecsVals = std::move(secsVals);
    AllocatePlusNProbsArray();
}

std::string LevelConfig::GetTargetsCSV() const {
    std::string csv;
    for (const TargetData& target : targets)
        csv += fmt::format("{}:{}:{}:,", NameOf(target.type), target.count, target.iMisc1);
    return WithoutEnd(csv);
}

std::string LevelConfig::GetAvailableBoostsCSV() const {
    std::string csv;
    for (BoostType boost : boostsAvailable) csv += fmt::format("{},", NameOf(boost));
    return WithoutEnd(csv);
}

std::string LevelConfig::GetDisabledPowerupsCSV() const {
    std::string csv;
    for (const DisabledPowerup& pair : disabledPowerups)
        csv += fmt::format("{}-{},", NameOf(pair.powerup), NameOf(pair.fallback));
    return WithoutEnd(csv);
}

std::string LevelConfig::GetPlusNProbsCSV() const { return fmt::format("{}", fmt::join(plusNProbs, ",")); }

std::string LevelConfig::GetItemGenConfigCSV() const {
    std::string csv;
    for (const auto& colors : itemGenConfig)
        for (const auto& color : colors) csv += fmt::format("{},", fmt::join(color, ","));
    return WithoutEnd(csv);
}

std::string LevelConfig::GetMakeEasyProbsAndPLUO_CSV() const {
    std::string csv;
    for (int skill = 0; skill < skillLevels; ++skill)
        csv += fmt::format("{}:{}:{}, ", makeEasyTargetColorProb[skill], makeEasyProb[skill],
                           percentLimitUsedOffset[skill]);
    return WithoutEnd(csv, 2);
}

std::string LevelConfig::GetPowupGenCSV(const PerSkill& values) { return fmt::format("{}", fmt::join(values, ",")); }

std::string LevelConfig::GetPowupUniqueTypeMaxOnGridCSV(const PerTypeAndSkill& values) {
    std::string csv;
    for (int number = 0; number < static_cast<int>(ItemsTypes::count); ++number) {
        const auto type = static_cast<ItemsTypes>(number);
        if (IsTypePowerup(type)) csv += fmt::format("{}:{} ", NameOf(type), GetPowupGenCSV(values[number]));
    }
    return WithoutEnd(csv);
}

std::string LevelConfig::GetSpecialItemConfigCSV() const {
    std::vector<const SpecialItemConfig*> configs;
    for (const SpecialItemConfig& config : specialItemConfigs)
        if (config.genProb != 0) configs.push_back(&config);
    std::ranges::stable_sort(configs, {}, &SpecialItemConfig::kind);

    std::string csv;
    for (const SpecialItemConfig* config : configs)
        csv += fmt::format("[{}:{}-{}-{}-{}-{}-{}-{}] ", NameOf(config->kind), config->genProb, config->maxOnGrid,
                           config->maxTotal, config->prefabIndx, config->startAtLayer, config->startAtClr,
                           config->genCols);
    return WithoutEnd(csv);
}

void LevelConfig::SaveAutoPowGenConfig(std::string& saveString) const {
    SaveSeeding(saveString, powup, "autoPow", "powup");
}

void LevelConfig::SaveAutoPowPatternGenConfig(std::string& saveString) const {
    SaveSeeding(saveString, powupPattern, "autoPowPattern", "powupPattern");
}

bool LevelConfig::AddCollectorAt(int col, int row) {
    const std::string token = CollectorToken(col, row);
    if (strCollectors.find(token) != std::string::npos) return false;
    strCollectors = Trim(strCollectors + " " + token);
    return true;
}

bool LevelConfig::RemoveCollectorAt(int col, int row) {
    const std::string token = CollectorToken(col, row);
    if (strCollectors.find(token) == std::string::npos) return false;
    boost::erase_all(strCollectors, token);
    boost::trim(strCollectors);
    return true;
}

void LevelConfig::ClearAllObstacles() {
    for (SquareBlocks& square : levelSquares) {
        square.block = SquareTypes::EMPTY;
        square.obstacle = SquareTypes::NONE;
    }
    strLargeObstacles.clear();
}

void LevelConfig::ClearAllItems() {
    for (int cell = 0; cell < maxCols * maxRows; ++cell) {
        levelItems[cell].type = ItemsTypes::ANY;
        plusNIndices[cell] = -1;
    }
}

void LevelConfig::ClearAllMisc() {
    strCollectors.clear();
    strConveyors.clear();
    strPartitionSets.clear();
    strPortals.clear();
    strHiddenObjects.clear();
}

}  // namespace brisklane
