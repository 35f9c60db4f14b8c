/*
 * Reads large obstacles and item generators from level texts, then gives them their cells on the
 * board. The two Read functions only parse entries and store positions. PlaceObjects runs
 * afterwards, when the size of the board is known: it looks up each prefab, works out a Footprint,
 * and writes the covered cells to both the object and the level. Faulty input goes to the report
 * callback instead of stopping the load.
 */
#include "board/objects/ObjectTexts.h"

#include <fmt/core.h>
#include <set>

#include "board/FindPrefab.h"
#include "board/level_text/Fields.h"
#include "board/level_text/LevelConfig.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObstaclePrefab.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

using engine::FormatException;

// Calls `take` with the cell and all numbers of each entry after the "|". Each entry needs at least `least` numbers.
template <class Take>
void ReadEntries(std::string_view text, std::size_t least, Take take) {
    const auto parts = Split(text, '|');
    if (parts.size() < 2) throw FormatException("the \"|\" is missing");
    for (std::string_view token : Split(Trim(parts[1]), ' ')) {
        // The first two numbers are the coordinates, so [0,7,0,0,2] has its prefab number at index
        // 2, and `least` counts the coordinates too.
        const std::vector<int> numbers = ReadInts(Unwrap(token));
        // Earlier entries have already reached `take` by now, which is why the callers keep them.
        if (numbers.size() < least) throw FormatException("an entry has too few numbers");
        take(ReadCoord(Unwrap(token)), numbers);
    }
}

// Lists the positions column by column, starting with `at`. Two columns and two rows at (2,3) give
// (2,3), (2,4), (3,3) and (3,4).
std::vector<Coord> Block(Coord at, int cols, int rows) {
    std::vector<Coord> places;
    for (int col = 0; col < cols; ++col)
        for (int row = 0; row < rows; ++row) places.push_back({at.col + col, at.row + row});
    return places;
}

// Marks the cells of a generator as taken, including those outside the board. Throws `FormatException` if one of them
// is already taken.
void Claim(const ItemGeneratorText& generator, std::set<std::pair<int, int>>& taken) {
    // Without a prefab the size is unknown, so nothing is claimed. `Place` reports the wrong
    // number later.
    const ItemGeneratorPrefab* prefab = FindPrefab(ItemGeneratorPrefabs(), generator.prefabIndx);
    if (!prefab) return;
    for (const Coord at : Block(generator.at, prefab->colSpan, prefab->rowSpan))
        if (!taken.emplace(at.col, at.row).second)
            throw FormatException(fmt::format("two generators cover the cell [{},{}]", at.col, at.row));
}

int NumberOr0(const std::vector<int>& numbers, std::size_t place) {
    return place < numbers.size() ? numbers[place] : 0;
}

struct Footprint {
    // The kind of its cells, and its number in level texts.
    SquareTypes type = SquareTypes::NONE;
    int kind = 0;
    bool hasLayer = true;
    // All positions that it covers, starting with its first one, including those outside the board.
    std::vector<Coord> places;
};

Footprint FootprintOf(const LargeObstacleText& text, const ObstaclePrefab& prefab) {
    Footprint found{.type = GetObstacleSquareType(prefab.type), .kind = static_cast<int>(prefab.type)};
    if (KindOf(prefab.type).isShrinking) {
        found.hasLayer = text.startStage >= 0;
        // A hedge's stage is its number of cells after the first one. At (5,2) with direction
        // {-1,0} and stage 3, it covers the columns 5, 4, 3 and 2. The clamp bounds the loop if
        // the text has a huge number, and leaves one cell if it is negative.
        for (int away = 0; away <= std::clamp(text.startStage, 0, maxCells); ++away)
            found.places.push_back(
                {text.at.col + prefab.direction.col * away, text.at.row + prefab.direction.row * away});
    } else {
        found.hasLayer = text.startStage >= 0 && text.startStage < std::ssize(prefab.layers);
        found.places = Block(text.at, prefab.colSpan, prefab.rowSpan);
    }
    return found;
}

Footprint FootprintOf(const ItemGeneratorText& text, const ItemGeneratorPrefab& prefab) {
    // The kinds of generators count from 1, in the order of `SquareTypes` from `ItemGen_01` on.
    return {.type = prefab.type,
            .kind = static_cast<int>(prefab.type) - static_cast<int>(SquareTypes::ItemGen_01) + 1,
            .hasLayer = text.startAtStage >= 0 && text.startAtStage < prefab.stages,
            .places = Block(text.at, prefab.colSpan, prefab.rowSpan)};
}

// Gives each object its cells. A wrong kind, a missing layer or a part beyond the board is only
// reported, and the object keeps the cells that it has. An unknown prefab or an overlap leaves it
// without cells, so it is removed at the end.
template <class Text, class Prefab>
void Place(std::vector<Text>& texts, const std::vector<Prefab>& prefabs, LevelConfig& level, CellSet& taken,
           const ReportError& reportError) {
    constexpr bool isObstacle = std::is_same_v<Text, LargeObstacleText>;
    const BoardData board(level.maxCols, level.maxRows);
    for (Text& text : texts) {
        const auto report = [&](const std::string& error) {
            reportError(isObstacle ? "Large Obstacles" : "Item Generators",
                        fmt::format("the {} at [{},{}] {}", isObstacle ? "large obstacle" : "item generator",
                                    text.at.col, text.at.row, error));
        };
        const Prefab* prefab = FindPrefab(prefabs, text.prefabIndx);
        if (!prefab) {
            report(fmt::format("has the number {}, but the highest one is {}", text.prefabIndx,
                               std::ranges::max(prefabs, {}, &Prefab::prefabIndx).prefabIndx));
            continue;
        }
        const Footprint wanted = FootprintOf(text, *prefab);
        if (text.type != wanted.kind) report(fmt::format("is of kind {}, not {}", wanted.kind, text.type));
        if (!wanted.hasLayer) report("has no such layer");
        for (const Coord at : wanted.places)
            if (board.Contains(at)) text.cells.push_back(board.At(at.col, at.row));
        if (text.cells.size() < wanted.places.size()) report("reaches beyond the board");
        // Tested before the object marks its own cells, which would otherwise look like an
        // overlap. Whichever object was placed first keeps the cells.
        if (std::ranges::any_of(text.cells, [&](Cell cell) { return taken[cell]; })) {
            report("overlaps another one");
            text.cells.clear();
        }
        for (const Cell cell : text.cells) {
            taken.set(cell);
            // Replaces the whole square, so whatever it held before is gone.
            level.levelSquares[cell] = {.obstacle = wanted.type};
        }
    }
    std::erase_if(texts, [](const Text& text) { return text.cells.empty(); });
}

void CheckHiding(const LargeObstacleTexts& texts, const ReportError& report) {
    const auto mayHide = [](const LargeObstacleText& text) {
        // `Place` has already removed the obstacles without a prefab, so the pointer can't be null
        // here.
        return FindPrefab(LargeObstaclePrefabs(), text.prefabIndx)->type == ObstacleType::MultiStageHidden;
    };
    const auto places = static_cast<int>(std::ranges::count_if(texts.obstacles, mayHide));
    const auto isNone = [places](int number) { return number < 0 || number >= places; };
    if (texts.nHidden > places || std::ranges::any_of(texts.hiddenAt, isNone))
        report("Large Obstacles", fmt::format("only {} of them can hide something", places));
}

void ReadOptions(std::string_view text, LargeObstacleTexts& texts) {
    // The numbers in `hiddenAt` are separated by "-", because "," separates the options. Parts
    // without "=" and unknown names are ignored.
    for (std::string_view option : Split(text.substr(0, text.find('|')), ',')) {
        const auto parts = Split(option, '=');
        if (parts.size() < 2) continue;
        if (Trim(parts[0]) == "hidden") texts.nHidden = ReadInt(Trim(parts[1]));
        if (Trim(parts[0]) == "hiddenAt") texts.hiddenAt = ReadInts(Unwrap(Trim(parts[1])), '-');
    }
}

}  // namespace

LargeObstacleTexts ReadLargeObstacles(std::string_view text, const ReportError& report) {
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
        // Comes after the entries, which have made sure that there is a "|". If an entry is
        // faulty, the options keep their defaults, so no obstacle is told to hide nothing.
        ReadOptions(text, texts);
    } catch (const FormatException& error) {
        report("Large Obstacles",
               fmt::format("Invalid LargeObstacle format: {}. Expected for e.g.: hidden=3,hiddenAt=[0-1]|[0,0,6,6,5,0] "
                           "[1,1,6,6,5,0] [2,2,6,6,5,0]: {}. Usually, no options are needed: |[0,7,0,0,2]",
                           text, error.what()));
    }
    return texts;
}

std::vector<ItemGeneratorText> ReadItemGenerators(std::string_view text, const ReportError& report) {
    std::vector<ItemGeneratorText> generators;
    std::set<std::pair<int, int>> taken;
    text = Trim(text);
    if (text.empty()) return generators;
    try {
        ReadEntries(text, 4, [&](Coord at, const std::vector<int>& numbers) {
            const ItemGeneratorText generator{
                .at = at, .prefabIndx = numbers[2], .type = numbers[3], .startAtStage = NumberOr0(numbers, 4)};
            // Throws before the generator is stored, so the second of two overlapping ones is
            // dropped, along with all entries after it.
            Claim(generator, taken);
            generators.push_back(generator);
        });
    } catch (const FormatException& error) {
        report("Item Generators",
               fmt::format("Invalid ItemGenerator format: {}. Expected for e.g.: configCSV|[0,0,6,6] "
                           "[1,1,6,6] [2,2,6,6]: {}",
                           text, error.what()));
    }
    return generators;
}

void PlaceObjects(LevelConfig& level, const ReportError& report) {
    // Shared by both calls, so a generator can't take the cells of an obstacle, which comes first.
    // `CheckHiding` has to be last, because it counts the obstacles that are left.
    CellSet taken;
    Place(level.largeObstacles.obstacles, LargeObstaclePrefabs(), level, taken, report);
    Place(level.itemGenerators, ItemGeneratorPrefabs(), level, taken, report);
    CheckHiding(level.largeObstacles, report);
}

}  // namespace brisklane
