#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "board/level_text/TellFault.h"

// Readers of the objects that cover several cells, in a level text. What breaks the format is told; what was read
// before it stays.
namespace brisklane {

struct LargeObstacleText {
    Coord at;
    int prefabIndx = 0;
    int type = 0;
    int startStage = 0;
    int startAtClr = 0;
    // All that it covers, its first cell before all others; known once it has its place.
    std::vector<Cell> cells;
};
struct LargeObstacleTexts {
    std::vector<LargeObstacleText> obstacles;
    // How many of the obstacles that may hide something do hide it; -1 for all.
    int nHidden = -1;
    // Which of these obstacles surely hide something: their places among all that may.
    std::vector<int> hiddenAt;
};
// "hidden=3,hiddenAt=[0-1]|[0,0,6,6,5,0] [1,1,6,6,5,0]"
LargeObstacleTexts ReadLargeObstacles(std::string_view text, const TellFault& tell = IgnoreFault);

struct ItemGeneratorText {
    Coord at;
    int prefabIndx = 0;
    int type = 0;
    int startAtStage = 0;
    // The upper left one first.
    std::vector<Cell> cells;
};
// "configCSV|[0,0,6,6] [2,2,6,6,1]". Two that want the same cell break the format, too.
std::vector<ItemGeneratorText> ReadItemGenerators(std::string_view text, const TellFault& tell = IgnoreFault);

// Gives the level's objects their cells, and clears the ground there. Those without a place for themselves go.
void PlaceObjects(LevelConfig& level, const TellFault& tell = IgnoreFault);

}  // namespace brisklane
