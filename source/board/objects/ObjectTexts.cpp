#include "board/objects/ObjectTexts.h"

#include <fmt/format.h>
#include <set>

#include "board/FindPrefab.h"
#include "board/level_text/Fields.h"
#include "board/level_text/LevelConfig.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

using engine::FormatException;

// The cell of each entry behind the "|", and all its numbers, at least `least` of them.
template <class Take>
void ReadEntries(std::string_view text, std::size_t least, Take take) {
    const auto parts = Split(text, '|');
    if (parts.size() < 2) throw FormatException("there is no \"|\"");
    for (std::string_view token : Split(Trim(parts[1]), ' ')) {
        const std::vector<int> numbers = ReadInts(Unwrap(token));
        if (numbers.size() < least) throw FormatException("an entry has too few numbers");
        take(ReadCoord(Unwrap(token)), numbers);
    }
}

// The cells of a generator, those beside the board as well. Fails where another one stands.
void Claim(const ItemGeneratorText& generator, std::set<std::pair<std::int64_t, std::int64_t>>& taken) {
    const ItemGeneratorPrefab* prefab = FindPrefab(ItemGeneratorPrefabs(), generator.prefabIndx);
    if (!prefab) return;
    for (int col = 0; col < prefab->colSpan; ++col)
        for (int row = 0; row < prefab->rowSpan; ++row) {
            const std::pair at(std::int64_t{generator.at.col} + col, std::int64_t{generator.at.row} + row);
            if (!taken.insert(at).second)
                throw FormatException(fmt::format("two generators want the cell [{},{}]", at.first, at.second));
        }
}

int NumberOr0(const std::vector<int>& numbers, std::size_t place) {
    return place < numbers.size() ? numbers[place] : 0;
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

LargeObstacleTexts ReadLargeObstacles(std::string_view text, const TellFault& tell) {
    LargeObstacleTexts texts;
    text = Trim(text);
    if (text.empty()) return texts;
    try {
        ReadEntries(text, 5, [&](Coord at, const std::vector<int>& numbers) {
            texts.obstacles.push_back({.at = at,
                                       .prefabIndx = numbers[2],
                                       .type = numbers[3],
                                       .startStage = numbers[4],
                                       .startAtClr = NumberOr0(numbers, 5)});
        });
        ReadOptions(text, texts);
    } catch (const FormatException& error) {
        tell("Large Obstacles",
             fmt::format("Invalid LargeObstacle format: {}. Expected for e.g.: hidden=3,hiddenAt=[0-1]|[0,0,6,6,5,0] "
                         "[1,1,6,6,5,0] [2,2,6,6,5,0]: {}",
                         text, error.what()));
    }
    return texts;
}

std::vector<ItemGeneratorText> ReadItemGenerators(std::string_view text, const TellFault& tell) {
    std::vector<ItemGeneratorText> generators;
    std::set<std::pair<std::int64_t, std::int64_t>> taken;
    text = Trim(text);
    if (text.empty()) return generators;
    try {
        ReadEntries(text, 4, [&](Coord at, const std::vector<int>& numbers) {
            const ItemGeneratorText generator{
                .at = at, .prefabIndx = numbers[2], .type = numbers[3], .startAtStage = NumberOr0(numbers, 4)};
            Claim(generator, taken);
            generators.push_back(generator);
        });
    } catch (const FormatException& error) {
        tell("Item Generators", fmt::format("Invalid ItemGenerator format: {}. Expected for e.g.: configCSV|[0,0,6,6] "
                                            "[1,1,6,6] [2,2,6,6]: {}",
                                            text, error.what()));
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
