#pragma once

#include <optional>
#include <string>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

class LevelManager;

// The cells that show what a lesson names, so that it finds it wherever a level has it: a kind of cell (WIREBLOCK), of
// piece (INGREDIENT) or of special piece (MultiStage), and what lies on or between cells: Conveyor, PartitionSet,
// Portals, Collectors. Several names are separated by blanks.
std::vector<Cell> FindSubject(LevelManager& level, const std::string& names);

struct LessonMove {
    Cell from = noCell;
    Cell to = noCell;
    std::vector<Cell> matched;  // after the swap
};
// The swap whose match reaches most of these cells: with the pieces on them, or from beside where they hold none that
// could match.
std::optional<LessonMove> FindMoveFor(const BoardData& board, const std::vector<Cell>& subject);

}  // namespace brisklane
