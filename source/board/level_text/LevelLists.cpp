/*
 * Turns the lists of a level text into fields of `LevelConfig` and back. The setters split their
 * text at fixed separators, convert the parts and store them. A malformed part can throw
 * `FormatException`, while a merely doubtful one goes to `AddError` and reading continues. Several
 * setters store while they read, so the entries before a bad one stay in place. `ToText` joins the
 * results of the getters with plain fields and the kept original texts, then adds the squares and
 * the pieces row by row. `SetPlusNIndicesFromCSV` depends on `maxCols` and `maxRows`, so the size
 * has to be known before it runs.
 */
#include <boost/algorithm/string/erase.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/format.h>
#include <fmt/ranges.h>

#include "board/FindPrefab.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/level_text/Fields.h"
#include "board/level_text/LevelConfig.h"

// Functions that read and write the lists in a level text. The last part writes the whole text.
namespace brisklane {

using engine::FormatException;

namespace {

template <class E>
const char* NameOf(E member) {
    // The text contains the enumerator's own name, so renaming a member of one of these enums
    // changes the level format. A value without a described name gives an empty string instead of
    // a null pointer, which `fmt` would reject.
    return boost::describe::enum_to_string(member, "");
}

// Removes the separator after the last entry.
std::string WithoutEnd(std::string text, std::size_t separatorLength = 1) {
    // An empty list gives an empty text with no separator to remove, and without this check the
    // subtraction would wrap around. The characters themselves aren't compared, so any other text
    // has to end with a separator of exactly this length.
    if (text.size() >= separatorLength) text.erase(text.size() - separatorLength);
    return text;
}

// Both groups of seeding limits have the same lines and differ only in their prefixes. The last
// key has a prefix of its own: `autoPow` gives `autoPowGenPerMove2`, but `powup` gives
// `powupUniqueTypeMaxOnGrid2`. The lines end with \r\n here, and `ToText` removes each \r
// afterwards.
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

void LevelConfig::SetTargetsFromCSV(std::string_view csv) {
    targets.clear();
    for (std::string_view entry : Split(csv, ',')) {
        const auto fields = SplitAtLeast(entry, ':', 2);
        const TargetType type = GetTargetTypeFromStr(fields[0]);
        // Each kind of goal has only one counter.
        if (std::ranges::count(targets, type, &TargetData::type) > 0)
            throw FormatException(fmt::format("the goal {} is listed twice", fields[0]));
        targets.push_back({.type = type, .count = ReadInt(fields[1])});
        // The third field may be missing. `iMisc1` then keeps its default of 0, which means no
        // limit.
        if (fields.size() > 2) targets.back().iMisc1 = ReadInt(fields[2]);
    }
}

// Each entry ends with a colon and then the comma, and only the last comma is removed: a count of
// 20 with a limit of 2 ends in `:20:2:`. `left` and `flying` aren't written, so progress has to be
// moved to `count` first, as `SaveBoard` does.
std::string LevelConfig::GetTargetsCSV() const {
    std::string csv;
    for (const TargetData& target : targets)
        csv += fmt::format("{}:{}:{}:,", NameOf(target.type), target.count, target.iMisc1);
    return WithoutEnd(csv);
}

void LevelConfig::SetAvailableBoostsFromCSV(std::string_view csv) {
    boostsAvailable.clear();
    for (std::string_view name : Split(csv, ',')) {
        const BoostType boost = GetBoostTypeFromStr(name);
        // A name that gives `None` is dropped without an error, so it is also absent when the list
        // is written again.
        if (boost != BoostType::None) boostsAvailable.push_back(boost);
    }
}

std::string LevelConfig::GetAvailableBoostsCSV() const {
    std::string csv;
    for (BoostType boost : boostsAvailable) csv += fmt::format("{},", NameOf(boost));
    return WithoutEnd(csv);
}

void LevelConfig::SetDisabledPowerupsFromCSV(std::string_view csv) {
    disabledPowerups.clear();
    for (std::string_view entry : Split(csv, ',')) {
        // `GetDisabledPowerupsCSV` writes each pair as power-up and then fallback, so the two
        // names must keep this order.
        const auto names = SplitAtLeast(entry, '-', 2);
        disabledPowerups.push_back({GetTypeFromStr(names[0]), GetTypeFromStr(names[1])});
    }
}

std::string LevelConfig::GetDisabledPowerupsCSV() const {
    std::string csv;
    for (const DisabledPowerup& pair : disabledPowerups)
        csv += fmt::format("{}-{},", NameOf(pair.powerup), NameOf(pair.fallback));
    return WithoutEnd(csv);
}

void LevelConfig::SetPlusNProbsFromCSV(std::string_view csv) {
    // An empty text keeps the current probabilities instead of clearing them.
    if (!csv.empty()) plusNProbs = ReadInts(csv);
}

std::string LevelConfig::GetPlusNProbsCSV() const { return fmt::format("{}", fmt::join(plusNProbs, ",")); }

// Each token is column, row and index. With 9 columns, `3,2,1` gives cell 3 + 2 * 9 = 21 and
// stores 1 there, which refers to `plusNVals[1]`, so 3 extra moves or seconds. Cells that aren't
// listed keep their value.
void LevelConfig::SetPlusNIndicesFromCSV(std::string_view csv) {
    for (std::string_view token : Split(csv, ' ')) {
        const std::vector<int> values = ReadInts(token);
        if (values.size() < 3) throw FormatException(fmt::format("\"{}\" has too few fields", token));
        // Calculated in 64 bits, because a large row number could overflow an `int` before
        // `CheckCell` sees the result.
        const std::int64_t cell = values[0] + std::int64_t{values[1]} * maxCols;
        CheckCell(cell, plusNIndices.size());
        if (values[2] < -1) throw FormatException(fmt::format("{} is not a valid bonus", values[2]));
        // A column beyond the right edge can still give a cell inside the array: with 9 columns,
        // `10,0` becomes cell 10, which is column 1 of row 1. That is why column and row are also
        // tested separately. This is only reported, and the value is stored all the same.
        if (!BoardData(maxCols, maxRows).Contains({values[0], values[1]}) || values[2] >= std::ssize(plusNVals))
            AddError(fmt::format("\"{}\" is outside the board or not a valid bonus", token));
        plusNIndices[cell] = values[2];
    }
}

// The numbers are ordered by skill level, then colour, then the pair of weight and maximum
// percentage. Five levels with six colours make 5 * 6 * 2 = 60 numbers, and the pair for level 1
// and colour 2 starts at index (1 * 6 + 2) * 2 = 16. Numbers after the 60th are ignored.
void LevelConfig::SetItemGenConfigFromCSV(std::string_view csv) {
    const std::vector<int> values = ReadInts(csv);
    std::size_t next = 0;
    for (auto& colors : itemGenConfig)
        for (auto& color : colors)
            for (int& value : color) {
                // Checked before each access, so that a short list isn't read past its end. The
                // values filled up to then keep their new numbers.
                if (next == values.size()) throw FormatException("there are fewer than 60 numbers");
                value = values[next++];
            }
}

std::string LevelConfig::GetItemGenConfigCSV() const {
    std::string csv;
    for (const auto& colors : itemGenConfig)
        for (const auto& color : colors) csv += fmt::format("{},", fmt::join(color, ","));
    return WithoutEnd(csv);
}

void LevelConfig::SetMakeEasyProbsAndPLUO_FromCSV(std::string_view csv) {
    int skill = 0;
    for (std::string_view entry : Split(csv, ',')) {
        // The arrays have one element per skill level, so further entries must not be stored. If
        // there are fewer entries, the remaining levels keep their values.
        if (skill == skillLevels) return;
        const auto fields = SplitAtLeast(entry, ':', 3);
        makeEasyTargetColorProb[skill] = ReadInt(fields[0]);
        makeEasyProb[skill] = ReadInt(fields[1]);
        percentLimitUsedOffset[skill] = ReadInt(fields[2]);
        ++skill;
    }
}

std::string LevelConfig::GetMakeEasyProbsAndPLUO_CSV() const {
    std::string csv;
    for (int skill = 0; skill < skillLevels; ++skill)
        csv += fmt::format("{}:{}:{}, ", makeEasyTargetColorProb[skill], makeEasyProb[skill],
                           percentLimitUsedOffset[skill]);
    // These entries are separated by a comma and a space, so two characters have to go.
    return WithoutEnd(csv, 2);
}

void LevelConfig::SetSpecialItemConfigCSV(std::string_view csv) {
    if (csv.empty()) return;
    // Only the order is rebuilt. The configurations stay, and an entry with a known kind and
    // `prefabIndx` updates the existing one.
    lstSpecialItemConfigs.clear();
    for (std::string_view token : Split(csv, ' ')) {
        const auto parts = SplitAtLeast(Unwrap(token), ':', 2);
        const auto kind = ReadName<SpecialItemType>(Trim(parts[0]));
        // The fields are genProb, maxOnGrid, maxTotal, prefabIndx, startAtLayer, startAtClr and
        // genCols. The fourth is read first, because the lookup needs it.
        const auto fields = SplitAtLeast(parts[1], '-', 7);
        const int prefabIndx = ReadInt(fields[3]);
        if (prefabIndx < 0) throw FormatException(fmt::format("{} is not a special piece", prefabIndx));

        SpecialItemConfig* config = FindSpecialItemConfig(kind, prefabIndx);
        if (!config) {
            config = &specialItemConfigs.emplace_back();
            config->kind = kind;
            config->prefabIndx = prefabIndx;
        }
        // Calculated after the possible `emplace_back`, which may move the whole vector. Indices
        // stay valid when it grows again, while stored pointers would dangle. A repeated entry
        // adds the same index again, and its values replace the earlier ones.
        lstSpecialItemConfigs.push_back(static_cast<int>(config - specialItemConfigs.data()));
        const SpecialItemPrefab* prefab = FindPrefab(SpecialItemPrefabs(), prefabIndx);
        if (!prefab || prefab->type != kind)
            AddError(fmt::format("the special piece {} is not of kind {}", prefabIndx, NameOf(kind)));
        config->genProb = ReadInt(fields[0]);
        config->maxOnGrid = ReadInt(fields[1]);
        config->maxTotal = ReadInt(fields[2]);
        config->startAtLayer = ReadInt(fields[4]);
        config->startAtClr = ReadInt(fields[5]);
        config->genCols = Trim(fields[6]);
        config->genColsList = ReadInts(config->genCols);
    }
}

std::string LevelConfig::GetSpecialItemConfigCSV() const {
    // Pointers are sorted instead of the configurations, because `lstSpecialItemConfigs` refers to
    // those by position. The stable sort keeps configurations of the same kind in their stored
    // order. Those with a probability of 0 are left out.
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

void LevelConfig::SetPowupGenFromCSV(std::string_view csv, PerSkill& values) {
    const std::vector<int> read = ReadInts(csv);
    // A longer list would be copied past the end of the array. A shorter one is allowed: `3,4`
    // sets levels 0 and 1 and leaves the others as they were.
    if (read.size() > values.size()) throw FormatException("there are more than five skill levels");
    std::ranges::copy(read, values.begin());
}

std::string LevelConfig::GetPowupGenCSV(const PerSkill& values) { return fmt::format("{}", fmt::join(values, ",")); }

void LevelConfig::SetPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv, PerTypeAndSkill& values) {
    // Entries can't be separated by commas here, because commas already separate the five numbers
    // within an entry.
    for (std::string_view entry : SplitWords(csv)) {
        const auto fields = SplitAtLeast(entry, ':', 2);
        const ItemsTypes type = GetTypeFromStr(Trim(fields[0]));
        const std::vector<int> read = ReadInts(fields[1]);
        if (read.size() != skillLevels) throw FormatException("expected numbers for five skill levels");
        std::ranges::copy(read, values[static_cast<int>(type)].begin());
    }
}

// A short form with one number per type, used for every skill level: 3 becomes 3,3,3,3,3. It
// changes `powup`, but not `powupPattern`.
void LevelConfig::InitPowupUniqueTypeMaxOnGridFromCSV(std::string_view csv) {
    for (std::string_view entry : Split(csv, ',')) {
        const auto fields = SplitAtLeast(entry, ':', 2);
        const ItemsTypes type = GetTypeFromStr(Trim(fields[0]));
        powup.maxUniqueTypeOnGrid[static_cast<int>(type)].fill(ReadInt(fields[1]));
    }
}

std::string LevelConfig::GetPowupUniqueTypeMaxOnGridCSV(const PerTypeAndSkill& values) {
    std::string csv;
    for (int number = 0; number < static_cast<int>(ItemsTypes::count); ++number) {
        const auto type = static_cast<ItemsTypes>(number);
        // The array has a row for every type, but only the rows of power-ups are written.
        if (IsTypePowerup(type)) csv += fmt::format("{}:{} ", NameOf(type), GetPowupGenCSV(values[number]));
    }
    return WithoutEnd(csv);
}

void LevelConfig::SaveAutoPowGenConfig(std::string& saveString) const {
    SaveSeeding(saveString, powup, "autoPow", "powup");
}

void LevelConfig::SaveAutoPowPatternGenConfig(std::string& saveString) const {
    SaveSeeding(saveString, powupPattern, "autoPowPattern", "powupPattern");
}

// --- the whole text

namespace {

// Single digits need no separator, so block 1 with obstacle 5 gives `15`. If either number has two
// digits, a colon has to keep them apart: block 12 gives `12:5`. Obstacles with `defaultLayers`
// get their layer as a third number, joined in the same way.
std::string SquareToken(const SquareBlocks& square) {
    const int block = static_cast<int>(square.block), obstacle = static_cast<int>(square.obstacle);
    const char* const apart = std::max(block, obstacle) > 9 ? ":" : "";
    const std::string token = fmt::format("{}{}{}", block, apart, obstacle);
    return KindOf(square.obstacle).defaultLayers ? fmt::format("{}{}{}", token, apart, square.nLayer) : token;
}

// The type comes before the colour, unlike the order of the members. `SPECIAL` pieces have four
// fields, all others two.
std::string ItemToken(const ItemEditor& item) {
    const std::string token = fmt::format("{},{}", static_cast<int>(item.type), item.color);
    return item.type == ItemsTypes::SPECIAL ? fmt::format("{},{},{}", token, item.nLayer, item.startAtClr) : token;
}

}  // namespace

std::string LevelConfig::ToText() const {
    std::string text;
    // A value that gives an empty text gets no line, but a 0 does.
    const auto add = [&text](std::string_view key, const auto& value) {
        const std::string written = fmt::format("{}", value);
        if (!written.empty()) text += fmt::format("{} {}\n", key, written);
    };
    // Writes the number of texts, then each text with its index: `TotalConveyors 2`, `Conveyor 0
    // ...`, `Conveyor 1 ...`.
    const auto addNumbered = [&](std::string_view total, std::string_view key, const std::vector<std::string>& texts) {
        if (!texts.empty()) add(total, texts.size());
        for (std::size_t index = 0; index < texts.size(); ++index) add(key, fmt::format("{} {}", index, texts[index]));
    };
    add("DIFFICULTY", NameOf(levelDifficulty));
    add("TARGETS", GetTargetsCSV());
    add("Ingerdient Cols", ingredientColumns);
    add("Item Gen Cols", itemGenColumns);
    // Has to come before `PlusNIndices`, whose cells are calculated from the number of columns
    // when they are read.
    add("SIZE", fmt::format("{}/{}", maxCols, maxRows));
    add("LIMIT", fmt::format("{}/{}", static_cast<int>(limitType), limit));
    add("ItemPlusNOneIn", oneInN);
    add("MaxPlusNItems", maxPlusNItems);
    add("PlusNProbabilities", GetPlusNProbsCSV());
    add("Disabled Powerups", GetDisabledPowerupsCSV());
    add("Available Boosts", GetAvailableBoostsCSV());
    add("COLOR LIMIT", colorLimit);
    add("SPDeltaWin", spDeltaWin);
    add("SPDeltaLoss", spDeltaLoss);
    add("MakeEasyProbsAndPercentLUOffsets", GetMakeEasyProbsAndPLUO_CSV());
    add("helpPrefabName", strHelpPrefabName);
    add("helpShowOnStart", bShowHelpOnStart);
    add("offlineSkillPtReduction_XHrs", offlineSkillPtReduction_XHrs);
    add("offlineSkillPtReduction_AmtMax", offlineSkillPtReduction_AmtMax);
    add("offlineSkillPtReduction_AmtPerXHrs", offlineSkillPtReduction_AmtPerXHrs);
    add("offlineSkillPtReduction_PostLoss", offlineSkillPtReduction_PostLoss);
    SaveAutoPowGenConfig(text);
    SaveAutoPowPatternGenConfig(text);
    boost::erase_all(text, "\r");
    add("Item Prob Data", GetItemGenConfigCSV());
    add("SOLID BLOCK LAYERS", solidBlockLayers);
    add("WIRE BLOCK LAYERS", wireBlockLayers);
    add("STARS", fmt::format("{}/{}/{}", star1, star2, star3));
    // The kept texts are written here, not the parsed lists such as `conveyors`. Code that changes
    // these parts has to update the strings, as `SaveBoard` does for partitions.
    addNumbered("TotalConveyors", "Conveyor", strConveyors);
    addNumbered("TotalPartitionSets", "PartitionSet", strPartitionSets);
    add("Portals", strPortals);
    add("Collectors", strCollectors);
    add("Hidden Objects", strHiddenObjects);
    add("Large Obstacles", strLargeObstacles);
    add("Item Generators", strItemGenerators);
    add("Special Item Config", GetSpecialItemConfigCSV());
    std::string bonuses;
    // Reverses the calculation in `SetPlusNIndicesFromCSV`: with 9 columns, cell 21 gives column
    // 21 % 9 = 3 and row 21 / 9 = 2.
    for (int cell = 0; cell < maxCols * maxRows; ++cell)
        if (plusNIndices[cell] >= 0)
            bonuses += fmt::format("{},{},{} ", cell % maxCols, cell / maxCols, plusNIndices[cell]);
    add("PlusNIndices", WithoutEnd(bonuses));

    // The last cell of a row is followed by a line break: with 9 columns that is cell 8, because 9
    // % 9 is 0. Without columns the loop doesn't run, so nothing is divided by 0.
    const auto addRows = [&](auto token) {
        for (int cell = 0; cell < maxCols * maxRows; ++cell)
            text += token(cell) + ((cell + 1) % maxCols == 0 ? "\n" : " ");
    };
    addRows([this](int cell) { return SquareToken(levelSquares[cell]); });
    addRows([this](int cell) { return ItemToken(levelItems[cell]); });
    return text;
}

}  // namespace brisklane
