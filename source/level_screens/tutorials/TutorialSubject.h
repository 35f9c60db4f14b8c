#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// The subject of a tutorial step: cells, things on the board, or an object on the screen.
struct TutorialSubject {
    // For texts such as "(3,2) (4,2)", which contain the column and the row of each cell.
    std::vector<Coord> cells;
    // For texts such as "things INGREDIENT Collectors". The tutorial finds these things wherever they are in a level.
    // They can be types of cells (WIREBLOCK), pieces (INGREDIENT) and special pieces (MultiStage), as well as Conveyor,
    // PartitionSet, Portals, PlusNIndices and Collectors.
    std::vector<std::string> things;
    // For all other texts, such as "Targets". The name or path of a scene object.
    std::string object;

    bool operator==(const TutorialSubject&) const = default;
};
TutorialSubject ReadSubject(const std::string& text);

std::vector<Cell> FindThings(const LevelManager& level, const std::vector<std::string>& things);
// Returns the names of all things that a level's board can have, at its start or later.
std::set<std::string> ThingsIn(const LevelConfig& level);

bool CanSwap(const BoardData& board, Coord from, Coord to);

struct TutorialMove {
    Cell from = noCell;
    Cell to = noCell;
    std::vector<Cell> matched;  // after the swap
};
// Returns the swap whose match reaches most of these cells, or `nullopt` if none reaches any. A match reaches a plain
// piece by including it, and anything else by being next to it.
std::optional<TutorialMove> FindMoveFor(const BoardData& board, const std::vector<Cell>& subject);

}  // namespace brisklane
