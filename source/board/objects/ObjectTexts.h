#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "board/level_text/ReportError.h"

// Functions that read objects on several cells from a level text. They report errors through `report`, and keep what
// was read before the error.
namespace brisklane {

struct LargeObstacleText {
    Coord at;
    int prefabIndx = 0;
    int type = 0;
    int startStage = 0;
    int startAtClr = 0;
    // All cells that it covers, starting with its first one. Set by `PlaceObjects`.
    std::vector<Cell> cells;
};
struct LargeObstacleTexts {
    std::vector<LargeObstacleText> obstacles;
    // How many of the obstacles that can hide something really do, or -1 for all of them.
    int nHidden = -1;
    // Which obstacles always hide something, as indices into those that can.
    std::vector<int> hiddenAt;
};
// "hidden=3,hiddenAt=[0-1]|[0,0,6,6,5,0] [1,1,6,6,5,0]"
LargeObstacleTexts ReadLargeObstacles(std::string_view text, const ReportError& report = IgnoreError);

struct ItemGeneratorText {
    Coord at;
    int prefabIndx = 0;
    int type = 0;
    int startAtStage = 0;
    // All cells that it covers, starting with the upper left one. Set by `PlaceObjects`.
    std::vector<Cell> cells;
};
// "configCSV|[0,0,6,6] [2,2,6,6,1]". Reports an error if two generators cover the same cell.
std::vector<ItemGeneratorText> ReadItemGenerators(std::string_view text, const ReportError& report = IgnoreError);

// Finds the cells that the level's objects cover, and clears the ground there. Removes objects that have no cells of
// their own.
void PlaceObjects(LevelConfig& level, const ReportError& report = IgnoreError);

}  // namespace brisklane
