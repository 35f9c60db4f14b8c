#include "board/objects/ObjectTexts.h"

#include "board/level_text/Fields.h"
#include "board/level_text/LevelConfig.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"

namespace brisklane {

namespace {

using engine::FormatException;

// The numbers of each entry behind the "|", at least `least` of them.
template <class Take>
void ReadEntries(std::string_view text, std::size_t least, Take take) {
    const auto parts = Split(text, '|');
    if (parts.size() < 2) throw FormatException("there is no \"|\"");
    for (std::string_view token : Split(Trim(parts[1]), ' ')) {
        const std::vector<int> numbers = ReadInts(Unwrap(token));
        if (numbers.size() < least) throw FormatException("an entry has too few numbers");
        take(numbers);
    }
}

int NumberOr(const std::vector<int>& numbers, std::size_t place, int usual) {
    return place < numbers.size() ? numbers[place] : usual;
}

void ReadOptions(std::string_view text, LargeObstacleTexts& texts) {
    for (std::string_view option : Split(text.substr(0, text.find('|')), ',')) {
        const auto parts = Split(option, '=');
        if (parts.size() < 2) continue;
        if (Trim(parts[0]) == "hidden") texts.nHidden = ReadInt(Trim(parts[1]));
        if (Trim(parts[0]) == "hiddenAt") texts.hiddenAt = ReadInts(Unwrap(Trim(parts[1])), '-');
    }
}

}  // namespace

LargeObstacleTexts ReadLargeObstacles(std::string_view text) {
    LargeObstacleTexts texts;
    text = Trim(text);
    if (text.empty()) return texts;
    try {
        ReadEntries(text, 5, [&](const std::vector<int>& numbers) {
            texts.obstacles.push_back({.at = {numbers[0], numbers[1]},
                                       .prefabIndx = numbers[2],
                                       .type = numbers[3],
                                       .startStage = numbers[4],
                                       .startAtClr = NumberOr(numbers, 5, 0)});
        });
        ReadOptions(text, texts);
    } catch (const FormatException& error) {
        engine::LogError(
            "Invalid LargeObstacle format: {}. Expected for e.g.: hidden=3,hiddenAt=[0-1]|[0,0,6,6,5,0] "
            "[1,1,6,6,5,0] [2,2,6,6,5,0]",
            text);
        engine::LogError("{}", error.what());
    }
    return texts;
}

std::vector<ItemGeneratorText> ReadItemGenerators(std::string_view text) {
    std::vector<ItemGeneratorText> generators;
    text = Trim(text);
    if (text.empty()) return generators;
    try {
        ReadEntries(text, 4, [&](const std::vector<int>& numbers) {
            generators.push_back({.at = {numbers[0], numbers[1]},
                                  .prefabIndx = numbers[2],
                                  .type = numbers[3],
                                  .startAtStage = NumberOr(numbers, 4, 0)});
        });
    } catch (const FormatException& error) {
        engine::LogError("Invalid ItemGenerator format: {}. Expected for e.g.: configCSV|[0,0,6,6] [1,1,6,6] [2,2,6,6]",
                         text);
        engine::LogError("{}", error.what());
    }
    return generators;
}

bool OccupyCells(LevelConfig& level, const std::vector<Coord>& cells, SquareTypes type) {
    const auto ground = [&](Coord at) -> SquareBlocks& { return level.levelSquares[at.col + at.row * level.maxCols]; };
    const auto isTaken = [&](Coord at) {
        return IsLargeObstacle(ground(at).obstacle) || IsItemGenerator(ground(at).obstacle);
    };
    if (cells.empty() || std::ranges::any_of(cells, isTaken)) return false;
    for (const Coord at : cells) ground(at) = {.obstacle = type};
    return true;
}

}  // namespace brisklane
