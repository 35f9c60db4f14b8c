#pragma once

#include <optional>
#include <string>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// What a text in the step of a lesson names: cells, things on the board, or an object of the screen.
struct LessonSubject {
    // "(3,2) (4,2)": column and row of each.
    std::vector<Coord> cells;
    // "things INGREDIENT Collectors", so that the lesson finds them wherever a level has them: kinds of cells
    // (WIREBLOCK), of pieces (INGREDIENT) and of special pieces (MultiStage), and what lies on or between cells:
    // Conveyor, PartitionSet, Portals, PlusNIndices, Collectors.
    std::vector<std::string> things;
    // Any other text, such as "Targets": the name or path of a scene object.
    std::string object;

    bool operator==(const LessonSubject&) const = default;
};
LessonSubject ReadSubject(const std::string& text);

// The cells on which the level has such things.
std::vector<Cell> FindThings(const LevelManager& level, const std::vector<std::string>& things);

struct LessonMove {
    Cell from = noCell;
    Cell to = noCell;
    std::vector<Cell> matched;  // after the swap
};
// The swap whose match reaches most of these cells: with the pieces on them, or from beside where they hold none that
// could match.
std::optional<LessonMove> FindMoveFor(const BoardData& board, const std::vector<Cell>& subject);

}  // namespace brisklane
