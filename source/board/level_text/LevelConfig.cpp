/*
 * Turns the text of a level into settings, cells, pieces and features. ProcessGameDataFromString
 * resets old values, reads the header lines through a table of keys, then the rows of cells and
 * the rows of pieces, and finally builds the features from texts that the header lines only
 * stored. A `FormatException` inside a line becomes a `LevelTextError`, which ends the reading,
 * while AddError collects mistakes that don't end it. AddError puts the member `line` in front of
 * its message, so `line` has to be set before a step that may report.
 */
#include "board/level_text/LevelConfig.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "board/FindPrefab.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/level_text/Fields.h"
#include "board/level_text/StartBoard.h"
#include "engine/core/Log.h"
#include "engine/scene/ReadText.h"

namespace brisklane {

namespace {

using engine::FormatException;

// More than any board needs. This limit keeps an invalid count from filling the memory.
constexpr int maxFeatureTexts = 1000;
// A broken line can be long, so an error message quotes only its beginning.
constexpr std::size_t maxQuotedText = 80;

// Accepts any mix of upper and lower case, but no numbers: "TRUE" is fine and "1" throws.
bool ReadBool(std::string_view text) {
    if (boost::iequals(text, "true")) return true;
    if (boost::iequals(text, "false")) return false;
    throw FormatException(fmt::format("\"{}\" is neither True nor False", text));
}

// Reads the ground of a cell, the obstacle on it and, optionally, its top layer. These are single digits ("142") or,
// for kinds with larger numbers, separated by colons ("1:14:2").
std::vector<int> ReadSquareNumbers(std::string_view token) {
    std::vector<int> numbers;
    if (token.find(':') != token.npos) {
        numbers = ReadInts(token, ':');
    } else {
        // Characters below '0' give a negative number and those above '9' give -1, so isKind
        // refuses both.
        for (const char sign : token.substr(0, 3)) numbers.push_back(sign <= '9' ? sign - '0' : -1);
    }
    // The first two numbers are cast to `SquareTypes`, so they have to be below the number of
    // kinds. The third passes the same test, and ReadSquare limits it further. A misspelt setting
    // can end up here too, because the header ends at the first unknown line: the letters of
    // "LIMT" give -1, and so the message also mentions settings.
    const auto isKind = [](int number) { return number >= 0 && number < static_cast<int>(cellKinds.size()); };
    if (numbers.size() < 2 || numbers.size() > 3 || !std::ranges::all_of(numbers, isKind))
        throw FormatException(fmt::format("\"{}\" is neither a setting nor a cell", token));
    return numbers;
}

// Makes room for the numbered texts: after "TotalConveyors 3", SetAtIndex accepts the indices 0 to
// 2. The line with the count therefore has to come before the numbered ones.
void AppendEmpty(std::vector<std::string>& texts, std::string_view count) {
    const int added = ReadInt(count);
    // Subtracts from the limit instead of adding to the size, because a count near the largest int
    // would overflow the sum. With 990 texts present, 10 more are accepted and 11 are refused.
    if (added < 0 || added > maxFeatureTexts - static_cast<int>(texts.size()))
        throw FormatException(fmt::format("{} is not a valid count", added));
    texts.resize(texts.size() + added);
}

// Puts the text of "2 text" at index 2 of the list.
void SetAtIndex(std::vector<std::string>& texts, std::string_view value) {
    // If there is no space, find returns npos and min turns it into the size. The whole value is
    // then the index, and the text becomes empty.
    const std::size_t end = std::min(value.find(' '), value.size());
    const int index = ReadInt(value.substr(0, end));
    if (index < 0 || index >= static_cast<int>(texts.size()))
        throw FormatException(fmt::format("{} is too high for the announced count", index));
    texts[index] = Trim(value.substr(end));
}

}  // namespace

LevelConfig::LevelConfig() { plusNIndices.fill(-1); }

// Puts back the defaults of the settings below, so that a level whose text leaves one out doesn't
// inherit it from the level read before.
void LevelConfig::Reset() {
    spDeltaWin = spDeltaLoss = oneInN = maxPlusNItems = 0;
    // AppendEmpty adds to what is there: with three old texts left, a count of 2 would give five.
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
    // Without weights GetProbableColors finds no colour, which is how SetDefaultColorWeights
    // recognises a skill level that the text gives none.
    itemGenConfig = {};
    pendingTargetColorProb = 30;
    pendingProb = 50;
    // Has to follow the two assignments above, whose values it spreads over the skill levels.
    SetMakeEasyProbsAndPLUO(pendingTargetColorProb, pendingProb, 0);
    offlineSkillPtReduction_XHrs = 0;
    offlineSkillPtReduction_AmtPerXHrs = offlineSkillPtReduction_AmtMax = offlineSkillPtReduction_PostLoss = 0;
    // Both groups start out equal. Fields that aren't named here, such as maxUniqueTypeOnGrid, get
    // the default that `SeedingLimits` gives them.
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
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // some editors add it
    // With these bytes in front, the first line would match no key and the header would end at
    // once.
    if (mapText.starts_with(byteOrderMark)) mapText.remove_prefix(byteOrderMark.size());
    levelNumber = levelNum;
    errors.clear();
    Reset();

    struct Line {
        int number;
        std::string_view text;
    };
    std::vector<Line> lines;
    int number = 0;
    for (std::string_view text : Split(mapText, '\n')) {
        ++number;
        // Empty lines are dropped only after they are counted, so the numbers in messages match
        // the lines of the text.
        if (!text.empty()) lines.push_back({number, text});
    }

    // White space may precede the digit. No key in headerKeys starts with a digit, so header lines
    // aren't counted as rows.
    const auto isRow = [](const Line& one) {
        const std::string_view text = Trim(one.text);
        return !text.empty() && std::isdigit(static_cast<unsigned char>(text.front()));
    };
    // Stays empty while the header is read, so mistakes there keep their own message. Later it
    // replaces the message of a broken row, because one missing row shifts all that follow: a row
    // of pieces would be read as cells, and the error would point to the wrong cause.
    std::string wrongRows;  // set if the number of rows differs from SIZE
    const auto read = [&](const Line& one, auto&& step) {
        line = one.number;
        try {
            return step(one.text);
        } catch (const FormatException& error) {
            // A line that isn't counted as a row has a mistake of its own.
            if (!wrongRows.empty() && isRow(one)) throw LevelTextError(wrongRows);
            throw LevelTextError(
                fmt::format("line {}: {}: {}", line, error.what(), Trim(one.text).substr(0, maxQuotedText)));
        }
    };

    std::size_t next = 0;
    // Stops at the first line without a known key. `next` stays on that line, which is then read
    // as the first row.
    while (next < lines.size() && read(lines[next], [&](std::string_view text) { return ReadHeaderLine(text); }))
        ++next;

    const auto rows = std::ranges::count_if(lines, isRow);
    // Each row of the board appears twice, so a board with 10 rows needs 20 lines. A wrong count
    // alone doesn't end the reading. The text is kept for a row that fails or is missing.
    if (rows != 2 * maxRows)
        wrongRows = fmt::format("expected {0} rows of cells and {0} rows of pieces, as in SIZE, but there are {1} rows",
                                maxRows, rows);
    // `next` runs on through both passes, so the rows of pieces have to start right below the last
    // row of cells.
    for (const auto readToken : {&LevelConfig::ReadSquare, &LevelConfig::ReadItem}) {
        for (int row = 0; row < maxRows; ++row, ++next) {
            if (next >= lines.size())
                throw LevelTextError(wrongRows.empty() ? "a row of the board is empty" : wrongRows);
            read(lines[next], [&](std::string_view text) { ReadRow(text, row, readToken); });
        }
    }
    for (; next < lines.size(); ++next) {
        if (Trim(lines[next].text).empty()) continue;
        // Goes through `read` just to set the line number for AddError. One report covers all the
        // lines that follow, so the loop ends after it.
        read(lines[next], [&](std::string_view) { AddError("everything below the last row is ignored"); });
        break;
    }
    // Has to wait for the header, which sets colorLimit and the weights, and has to precede
    // CheckRules, which would otherwise report too few colours for a level without weights.
    SetDefaultColorWeights();

    const ReportError report = [&](std::string_view key, const std::string& error) {
        // Use the last line with this key, because it overrides earlier ones. An error in the whole text has no key.
        const auto found = std::find_if(lines.rbegin(), lines.rend(),
                                        [key](const Line& one) { return !key.empty() && one.text.starts_with(key); });
        // 0 stands for no line, and AddError then leaves out the number.
        line = found != lines.rend() ? found->number : 0;
        AddError(error);
    };
    CheckRules(report);
    ReadFeatures(report);
}

// ProcessGameDataFromString doesn't make this check itself. One cell with ground is enough to
// pass. With no rows at all, the message points to SIZE, because a misspelt setting ends the
// header and a SIZE line below it isn't read.
void LevelConfig::CheckBoard() const {
    const auto isCell = [](const SquareBlocks& square) { return square.block != SquareTypes::NONE; };
    if (std::ranges::any_of(levelSquares, isCell)) return;
    throw LevelTextError(maxRows > 0 ? "the board has no cells"
                                     : "the board has no cells: SIZE is missing, or follows a misspelt setting");
}

void LevelConfig::AddError(const std::string& error) {
    errors.push_back(line > 0 ? fmt::format("line {}: {}", line, error) : error);
}

// Reports values that can be read, but make no sense in a level.
void LevelConfig::CheckRules(const ReportError& report) const {
    if (limit <= 0) report("LIMIT ", "the level is over before the first move");
    for (int skill = 0; skill < skillLevels; ++skill) {
        const std::size_t colors = GetProbableColors(static_cast<PlayerSkillLevel>(skill)).size();
        // The first skill level with too few colours is reported and ends the loop, as the others
        // would mostly repeat the message.
        if (colors >= 3) continue;
        report("COLOR LIMIT ",
               fmt::format("a level needs at least three colours, not {}: fewer match by themselves", colors));
        break;
    }
    // The points have to rise strictly: 100/200/200 is reported because star3 isn't above star2.
    if (star1 <= 0 || star2 <= star1 || star3 <= star2)
        report("STARS ", "each star must need more points than the one before");
    if (targets.empty()) report("TARGETS ", "the level has no goal, so it would be won at once");
    for (const TargetData& goal : targets)
        if (goal.count <= 0)
            report("TARGETS ",
                   fmt::format("the goal {} needs a number above 0", boost::describe::enum_to_string(goal.type, "?")));
}

// Gives all colours the same weight if the level's text defines no weights.
void LevelConfig::SetDefaultColorWeights() {
    constexpr int anyWeight = 100;
    // Decides for each skill level on its own, and only colours below colorLimit count. With a
    // limit of 4 and a single weight for colour 5, the list is empty and colours 0 to 3 get the
    // default.
    for (int skill = 0; skill < skillLevels; ++skill)
        if (GetProbableColors(static_cast<PlayerSkillLevel>(skill)).empty())
            for (int color = 0; color < colorLimit; ++color) itemGenConfig[skill][color][0] = anyWeight;
}

// --- the header

namespace {

// The type of the field picks the overload, so a key for a plain field needs only an entry in
// headerKeys. These references don't convert: a field of a new type needs an overload of its own,
// or the entry doesn't compile.
void ReadInto(int& field, std::string_view value) { field = ReadInt(value); }
void ReadInto(float& field, std::string_view value) { field = ReadFloat(value); }
void ReadInto(bool& field, std::string_view value) { field = ReadBool(value); }
void ReadInto(std::string& field, std::string_view value) { field = value; }
void ReadInto(LevelDifficulty& field, std::string_view value) { field = ReadName<LevelDifficulty>(value); }
void ReadInto(PerSkill& field, std::string_view value) { LevelConfig::SetPowupGenFromCSV(value, field); }
void ReadInto(PerTypeAndSkill& field, std::string_view value) {
    LevelConfig::SetPowupUniqueTypeMaxOnGridFromCSV(value, field);
}

// Reads the value of a header line. `Member` is a field or a member function that reads the value.
template <auto Member>
void Read(LevelConfig& level, std::string_view value) {
    if constexpr (std::is_member_function_pointer_v<decltype(Member)>)
        (level.*Member)(value);
    else
        ReadInto(level.*Member, value);
}
template <auto Group, auto Field>
void Read(LevelConfig& level, std::string_view value) {
    // The first pointer picks the group in the level and the second the field in it, so powup and
    // powupPattern share this code.
    ReadInto(level.*Group.*Field, value);
}
// Takes one number for all skill levels: "autoPowGenPerMove 3" stores 3 for each of them. The key
// that ends in 2 fills the same field through SetPowupGenFromCSV.
template <PerSkill SeedingLimits::*Field>
void ReadForAllSkills(LevelConfig& level, std::string_view value) {
    (level.powup.*Field).fill(ReadInt(value));
}
template <std::vector<std::string> LevelConfig::*Texts>
void ReadCount(LevelConfig& level, std::string_view count) {
    AppendEmpty(level.*Texts, count);
}
template <std::vector<std::string> LevelConfig::*Texts>
void ReadNumbered(LevelConfig& level, std::string_view value) {
    SetAtIndex(level.*Texts, value);
}
// Keys without a use still need an entry, because an unknown line would end the header.
void Ignore(LevelConfig&, std::string_view) {}

}  // namespace

struct LevelConfig::HeaderKey {
    // Most keys include the space behind them. It tells "autoPowGenPerMove " from
    // "autoPowGenPerMove2 ", which would otherwise match the shorter key first.
    std::string_view prefix;
    // A plain function pointer is enough, because the templates above carry the member as a
    // template argument and capture nothing.
    void (*read)(LevelConfig& level, std::string_view value);
};

// Checked in this order, because some keys start like others.
const LevelConfig::HeaderKey LevelConfig::headerKeys[] = {
    {"MODE ", Read<&LevelConfig::ReadMode>},
    {"DIFFICULTY ", Read<&LevelConfig::levelDifficulty>},
    {"TARGETS ", Read<&LevelConfig::SetTargetsFromCSV>},
    {"Ingerdient Cols ", Read<&LevelConfig::ReadIngredientCols>},
    {"Item Gen Cols ", Read<&LevelConfig::ReadItemGenCols>},
    {"SIZE ", Read<&LevelConfig::ReadSize>},
    {"LIMIT ", Read<&LevelConfig::ReadLimit>},
    {"ItemPlusNOneIn ", Read<&LevelConfig::oneInN>},
    {"MaxPlusNItems ", Read<&LevelConfig::maxPlusNItems>},
    {"PlusNProbabilities ", Read<&LevelConfig::SetPlusNProbsFromCSV>},
    {"Disabled Powerups ", Read<&LevelConfig::SetDisabledPowerupsFromCSV>},
    {"Available Boosts ", Read<&LevelConfig::SetAvailableBoostsFromCSV>},
    {"COLOR LIMIT ", Read<&LevelConfig::ReadColorLimit>},
    {"SPDeltaWin ", Read<&LevelConfig::spDeltaWin>},
    {"SPDeltaLoss ", Read<&LevelConfig::spDeltaLoss>},
    {"makeEasyTargetColorProb ", Read<&LevelConfig::pendingTargetColorProb>},
    {"makeEasyProb ", Read<&LevelConfig::pendingProb>},
    {"percentLimitUsedOffset ", Read<&LevelConfig::ReadLimitUsedOffset>},
    {"MakeEasyProbsAndPercentLUOffsets ", Read<&LevelConfig::SetMakeEasyProbsAndPLUO_FromCSV>},
    {"helpPrefabName ", Read<&LevelConfig::strHelpPrefabName>},
    {"helpShowOnStart ", Read<&LevelConfig::bShowHelpOnStart>},
    {"offlineSkillPtReduction_XHrs ", Read<&LevelConfig::offlineSkillPtReduction_XHrs>},
    {"offlineSkillPtReduction_AmtMax ", Read<&LevelConfig::offlineSkillPtReduction_AmtMax>},
    {"offlineSkillPtReduction_AmtPerXHrs ", Read<&LevelConfig::offlineSkillPtReduction_AmtPerXHrs>},
    {"offlineSkillPtReduction_PostLoss ", Read<&LevelConfig::offlineSkillPtReduction_PostLoss>},
    {"autoPowGenProbMakeEasy ", Read<&LevelConfig::powup, &SeedingLimits::genProbMakeEasy>},
    {"autoPowGenProbMakeNeutral ", Read<&LevelConfig::powup, &SeedingLimits::genProbMakeNeutral>},
    {"autoPowGenProbMakeHard ", Read<&LevelConfig::powup, &SeedingLimits::genProbMakeHard>},
    {"autoPowGenProbLastMovOrTm ", Read<&LevelConfig::powup, &SeedingLimits::genProbLastMoveOrTime>},
    {"autoPowGenMaxTotalOnGrid ", ReadForAllSkills<&SeedingLimits::maxTotalOnGrid>},
    {"autoPowGenPerMove ", ReadForAllSkills<&SeedingLimits::genMaxPerMove>},
    {"powupUniqueTypeMaxOnGrid ", Read<&LevelConfig::InitPowupUniqueTypeMaxOnGridFromCSV>},
    {"autoPowGenMaxTotalOnGrid2 ", Read<&LevelConfig::powup, &SeedingLimits::maxTotalOnGrid>},
    {"autoPowGenPerMove2 ", Read<&LevelConfig::powup, &SeedingLimits::genMaxPerMove>},
    {"powupUniqueTypeMaxOnGrid2 ", Read<&LevelConfig::powup, &SeedingLimits::maxUniqueTypeOnGrid>},
    {"autoPowPatternGenProbMakeEasy ", Read<&LevelConfig::powupPattern, &SeedingLimits::genProbMakeEasy>},
    {"autoPowPatternGenProbMakeNeutral ", Read<&LevelConfig::powupPattern, &SeedingLimits::genProbMakeNeutral>},
    {"autoPowPatternGenProbMakeHard ", Read<&LevelConfig::powupPattern, &SeedingLimits::genProbMakeHard>},
    {"autoPowPatternGenProbLastMovOrTm ", Read<&LevelConfig::powupPattern, &SeedingLimits::genProbLastMoveOrTime>},
    {"autoPowPatternGenMaxTotalOnGrid2 ", Read<&LevelConfig::powupPattern, &SeedingLimits::maxTotalOnGrid>},
    {"autoPowPatternGenPerMove2 ", Read<&LevelConfig::powupPattern, &SeedingLimits::genMaxPerMove>},
    {"powupPatternUniqueTypeMaxOnGrid2 ", Read<&LevelConfig::powupPattern, &SeedingLimits::maxUniqueTypeOnGrid>},
    {"Item Prob Data ", Read<&LevelConfig::SetItemGenConfigFromCSV>},
    {"SOLID BLOCK LAYERS ", Read<&LevelConfig::solidBlockLayers>},
    {"WIRE BLOCK LAYERS ", Read<&LevelConfig::wireBlockLayers>},
    {"STARS ", Read<&LevelConfig::ReadStars>},
    {"COLLECT COUNT ", Ignore},
    {"COLLECT ITEMS ", Ignore},
    {"TotalConveyors", ReadCount<&LevelConfig::strConveyors>},
    {"Conveyor", ReadNumbered<&LevelConfig::strConveyors>},
    {"Partitions", Ignore},
    {"TotalPartitionSets", ReadCount<&LevelConfig::strPartitionSets>},
    {"PartitionSet", ReadNumbered<&LevelConfig::strPartitionSets>},
    {"Portals", Read<&LevelConfig::strPortals>},
    {"Collectors", Read<&LevelConfig::ReadCollectors>},
    {"Hidden Objects", Read<&LevelConfig::strHiddenObjects>},
    {"Large Obstacles", Read<&LevelConfig::strLargeObstacles>},
    {"Item Generators", Read<&LevelConfig::strItemGenerators>},
    {"Special Item Config", Read<&LevelConfig::SetSpecialItemConfigCSV>},
    {"PlusNIndices", Read<&LevelConfig::SetPlusNIndicesFromCSV>},
};

bool LevelConfig::ReadHeaderLine(std::string_view line) {
    for (const HeaderKey& key : headerKeys) {
        if (!line.starts_with(key.prefix)) continue;
        // The value is a view of a temporary string that is gone after this statement, so a reader
        // has to copy what it keeps, as ReadInto does for strings. Trim also removes the '\r' of a
        // Windows line end.
        key.read(*this, Trim(boost::erase_all_copy(std::string(line), key.prefix)));
        return true;
    }
    return false;
}

void LevelConfig::ReadMode(std::string_view) {
    engine::LogWarning("Level text: MODE is Deprecated. Resave level by changing any parameter from Level Editor");
    // The value of the line plays no part: any MODE line adds this same goal.
    targets.push_back({.type = TargetType::SCORE, .count = 1000});
}

void LevelConfig::ReadIngredientCols(std::string_view value) {
    ingredientColumns = value;
    // An empty value is valid and adds no columns, because Split returns no fields for it.
    std::ranges::copy(ReadInts(value), std::back_inserter(ingredientCols));
}

void LevelConfig::ReadItemGenCols(std::string_view value) {
    itemGenColumns = value;
    std::ranges::copy(ReadInts(value), std::back_inserter(itemGenCols));
}

void LevelConfig::ReadSize(std::string_view value) {
    const auto size = SplitAtLeast(value, '/', 2);
    const int cols = ReadInt(size[0]);
    const int rows = ReadInt(size[1]);
    // Multiplies in 64 bits, because 65536/65536 would overflow an int. The sides are also checked
    // one by one, since 0/2000000000 has a product of 0 and would pass.
    if (cols < 0 || rows < 0 || std::int64_t{cols} * rows > maxCells || rows > maxCells || cols > maxCells)
        throw FormatException(fmt::format("a board has at most {} cells", maxCells));
    maxCols = cols;
    maxRows = rows;
    // Uses the new size, so it has to come after both assignments.
    Initialize();
}

void LevelConfig::ReadLimit(std::string_view value) {
    const auto parts = SplitAtLeast(value, '/', 2);
    const int kind = ReadInt(parts[0]);
    // Checked before the cast to `LIMIT`. "0/25" means 25 moves and "1/60" means 60 seconds. A
    // limit of 0 or less is accepted here and reported by CheckRules.
    if (kind != 0 && kind != 1)
        throw FormatException(fmt::format("{} is not a kind of limit: use 0 for moves or 1 for seconds", kind));
    limitType = static_cast<LIMIT>(kind);
    limit = ReadInt(parts[1]);
    plusNProbs.clear();  // they depend on the kind of limit, and follow in a later line
}

void LevelConfig::ReadColorLimit(std::string_view value) {
    const int colors = ReadInt(value);
    // Refuse 0, because pieces without a colour would fall forever.
    if (colors < 1) throw FormatException("a level needs at least one colour");
    // Larger numbers are cut down rather than refused. The loops over colours use colorLimit as
    // their end when they index itemGenConfig.
    colorLimit = std::min(colors, maxColors);
}

void LevelConfig::ReadLimitUsedOffset(std::string_view value) {
    // Applies the two pending values together with this one, so their lines have to come before
    // it. "makeEasyProb 70" followed by "percentLimitUsedOffset 10" fills in 30, 70 and 10, where
    // 30 is the default from Reset.
    SetMakeEasyProbsAndPLUO(pendingTargetColorProb, pendingProb, ReadInt(value));
}

void LevelConfig::ReadStars(std::string_view value) {
    const auto stars = SplitAtLeast(value, '/', 3);
    star1 = ReadInt(stars[0]);
    star2 = ReadInt(stars[1]);
    star3 = ReadInt(stars[2]);
}

void LevelConfig::ReadCollectors(std::string_view value) {
    // Refuse invalid collectors here instead of leaving them out later, because the level can't be won without them.
    for (std::string_view token : Split(value, ' ')) ReadCoord(Unwrap(Trim(token)));
    // Keeps just the text. ReadFeatures turns it into cells once there is a board to compare them
    // with.
    strCollectors = value;
}

// --- the board

namespace {

bool HasLayer(int specialItem, int layer) {
    // Layers count from 0, so a piece with three layers has 0 to 2. An unknown piece has none.
    const SpecialItemPrefab* prefab = FindPrefab(SpecialItemPrefabs(), specialItem);
    return prefab && layer >= 0 && layer < std::ssize(prefab->layers);
}

// True if the board can have everything that the cell's text names. Objects that cover several cells have their own
// lines.
bool IsValidCombination(const SquareBlocks& square) {
    const CellKind& obstacle = KindOf(square.obstacle);
    // A kind that is placed as ground and has no layers puts nothing on the cell, so it fits
    // everywhere. Of the others, objects pass because their own lines place them, and kinds that
    // lie on the ground need a cell that isn't NONE.
    const bool isFree = obstacle.placement == CellKind::Placement::AsGround && obstacle.layers == 0;
    return KindOf(square.block).placement == CellKind::Placement::AsGround &&
           (isFree || obstacle.object != CellKind::Object::None ||
            (obstacle.placement == CellKind::Placement::OnGround && square.block != SquareTypes::NONE));
}

}  // namespace

void LevelConfig::Initialize() {
    // The product can't overflow, because ReadSize limits it to maxCells. CheckCell later relies
    // on this size to refuse cells below the last row.
    levelSquares.assign(maxCols * maxRows, {});
    levelItems.fill({});
    // Indices that were set before SIZE is read are lost here.
    plusNIndices.fill(-1);
}

// Cells are numbered row by row: with 9 columns, row 2 starts at cell 18. A tenth value would go
// to cell 27, the first of row 3, and is overwritten when that row is read. In the last row of
// cells, CheckCell throws for it instead.
void LevelConfig::ReadRow(std::string_view text, int row, void (LevelConfig::*read)(std::string_view token, int cell)) {
    const int first = row * maxCols;
    int cell = first;
    for (std::string_view token : SplitWords(text)) (this->*read)(token, cell++);
    // A row that is too short is only reported. Its remaining cells keep what they held before.
    if (const int values = cell - first; values != maxCols)
        AddError(fmt::format("this row has {} values, but the board has {} columns", values, maxCols));
}

// Reads the objects first, because they clear the ground below them.
void LevelConfig::ReadFeatures(const ReportError& report) {
    largeObstacles = ReadLargeObstacles(strLargeObstacles, report);
    itemGenerators = ReadItemGenerators(strItemGenerators, report);
    PlaceObjects(*this, report);
    // BuildBoard gets the whole level, so walls and portals of a level read before have to be gone
    // by then.
    partitions.clear();
    portals.clear();
    // Built after PlaceObjects, which may change the level, and before the readers below, which
    // compare their cells with it.
    const BoardData ground = BuildBoard(*this);
    conveyors = ReadConveyors(strConveyors, maxCols, maxRows, report);
    partitions = ReadPartitionSets(strPartitionSets, ground, report);
    portals = ReadPortals(strPortals, ground, report);
    // The namespace is needed because the member function of the same name hides this one.
    collectors = brisklane::ReadCollectors(strCollectors, ground, report);
    hiddenObjects = ReadHiddenObjects(strHiddenObjects, ground, report);
}

void LevelConfig::ReadSquare(std::string_view token, int cell) {
    CheckCell(cell, levelSquares.size());
    SquareBlocks& square = levelSquares[cell];
    const std::vector<int> numbers = ReadSquareNumbers(token);
    square.block = static_cast<SquareTypes>(numbers[0]);
    square.obstacle = static_cast<SquareTypes>(numbers[1]);
    const auto usual = KindOf(square.obstacle).defaultLayers;
    // nLayer is one less than the number of layers. A number in the text comes first, then the
    // default of the kind, then 0: a default of 5 gives 4. The default is a setting from the
    // header, which has been read before any row.
    square.nLayer = numbers.size() > 2 ? numbers[2] : usual ? this->*usual - 1 : 0;
    // Allows 1 to 10 layers. A default of 0 gives -1 and is refused as 0 layers.
    if (square.nLayer < 0 || square.nLayer > 9)
        throw FormatException(fmt::format("a block can't have {} layers", std::int64_t{square.nLayer} + 1));
    // The cell keeps its values, and the reading goes on.
    if (!IsValidCombination(square)) AddError(fmt::format("a part of \"{}\" has no effect", token));
}

void LevelConfig::ReadItem(std::string_view token, int cell) {
    CheckCell(cell, levelItems.size());
    const auto fields = SplitAtLeast(token, ',', 2);
    const int type = ReadInt(fields[0]);
    // Has to come before the cast, so that `item.type` is always one of the known types.
    if (type < 0 || type >= static_cast<int>(ItemsTypes::count))
        throw FormatException(fmt::format("{} is not a piece type", type));

    ItemEditor item{.color = ReadInt(fields[1]), .type = static_cast<ItemsTypes>(type)};
    // Layer and startAtClr are optional and keep the defaults of `ItemEditor` if the text ends
    // earlier.
    if (fields.size() > 2) item.nLayer = ReadInt(fields[2]);
    if (fields.size() > 3) item.startAtClr = ReadInt(fields[3]);

    // For these types, the colour is the index of a colour, an ingredient or a special piece.
    const bool known = item.type == ItemsTypes::NONE         ? item.color >= 0 && item.color < maxColors
                       : item.type == ItemsTypes::INGREDIENT ? item.color == 0 || item.color == 1
                       : item.type == ItemsTypes::SPECIAL    ? item.color >= 0 && item.nLayer >= 0
                                                             : true;
    if (!known) throw FormatException(fmt::format("\"{}\" is not a known piece", token));
    // Negative numbers have thrown above. What is left is a piece or layer that no prefab has,
    // which is reported while the item stays on the board.
    if (item.type == ItemsTypes::SPECIAL && !HasLayer(item.color, item.nLayer))
        AddError(fmt::format("there is no special piece {} with a layer {}", item.color, item.nLayer));
    levelItems[cell] = item;
}

void LevelConfig::SetMakeEasyProbsAndPLUO(int targetColorProb, int prob, int limitUsedOffset) {
    makeEasyTargetColorProb.fill(targetColorProb);
    makeEasyProb.fill(prob);
    percentLimitUsedOffset.fill(limitUsedOffset);
}

std::vector<int> LevelConfig::GetProbableColors(PlayerSkillLevel skill) const {
    std::vector<int> colors;
    // The result is in ascending order. With a colorLimit of 4 and the weights 100, 0, 50 and 100
    // it is 0, 2 and 3, just enough for CheckRules.
    for (int color = 0; color < colorLimit; ++color)
        if (itemGenConfig[static_cast<int>(skill)][color][0] > 0) colors.push_back(color);
    return colors;
}

const TargetData* LevelConfig::FindTarget(TargetType type) const {
    // Returns the first goal of this type, or null if there is none. The pointer leads into
    // `targets`, so it must not be kept when another text is read.
    const auto found = std::ranges::find(targets, type, &TargetData::type);
    return found == targets.end() ? nullptr : &*found;
}

SpecialItemConfig* LevelConfig::FindSpecialItemConfig(SpecialItemType kind, int prefabIndx) {
    // Both values have to match, because the same index can occur with different kinds. The result
    // is null if nothing matches. Otherwise it points to the entry itself, so changes through it
    // reach the level, and it ends when Reset clears the list.
    const auto found = std::ranges::find_if(specialItemConfigs, [&](const SpecialItemConfig& config) {
        return config.kind == kind && config.prefabIndx == prefabIndx;
    });
    return found == specialItemConfigs.end() ? nullptr : &*found;
}

}  // namespace brisklane
