#pragma once

#include <span>
#include <string>
#include <vector>

#include "board/BoardData.h"
#include "board/level_text/ReportError.h"

// Functions that read the features of a board from a level text. They report errors through `report` and leave out the
// rest of the broken text, so that the level can still be played.
namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(ConveyorPartDir, Up, Down, Left, Right)
Coord PartDirToCoordDelta(ConveyorPartDir dir);
ConveyorPartDir CoordDeltaToPartDir(int dx, int dy);

struct ConveyorPart {
    Coord at;
    // The directions in which a piece enters and leaves the cell.
    ConveyorPartDir fromPrev = ConveyorPartDir::Up;
    ConveyorPartDir toNext = ConveyorPartDir::Up;
    bool operator==(const ConveyorPart&) const = default;
};

struct ConveyorText {
    int stepAfterMoves = 1;
    float startDelay = 0.5f;
    bool looping = true;
    std::vector<ConveyorPart> parts;
};
// "1, .5 | [0,0] [0,1] [1,1] [1,0]": moves between two steps, delay in seconds, cells. Leaves out conveyors with a cell
// outside the board.
std::vector<ConveyorText> ReadConveyors(std::span<const std::string> texts, int cols, int rows,
                                        const ReportError& report = IgnoreError);

// There are images for walls with up to this number of hits left.
inline constexpr int maxPartitionSteps = 3;

struct PartitionText {
    // "(3,4)-(3,5)"
    std::string coords;
    Coord first;
    Coord second;
    // The number of hits that break the wall, or 0 or less if it never breaks.
    int breakSteps = 0;
};
// "1 | [(3,4)-(3,5)] [(2,4)-(3,4)]": hits, walls. At most three hits, because there are no images for stronger walls.
std::vector<PartitionText> ReadPartitionSets(std::span<const std::string> texts, const BoardData& board,
                                             const ReportError& report = IgnoreError);

struct PortalText {
    std::string coords;
    Coord in;
    Coord out;
    bool hidden = false;
};
// "[(2,0)-(6,8)-false] [(4,0)-(0,8)-true]"
std::vector<PortalText> ReadPortals(std::string_view text, const BoardData& board,
                                    const ReportError& report = IgnoreError);

struct HiddenObjectText {
    Coord at;
    int prefabIndx = 0;
};
// "[2,3,0] [5,3,1]": column, row and number of the object. Leaves out unknown objects, and objects whose upper left
// cell is outside the board.
std::vector<HiddenObjectText> ReadHiddenObjects(std::string_view text, const BoardData& board,
                                                const ReportError& report = IgnoreError);

// "[0,8] [4,8]". Leaves out cells outside the board. Throws `FormatException` for anything that isn't a cell.
std::vector<Cell> ReadCollectors(std::string_view text, const BoardData& board,
                                 const ReportError& report = IgnoreError);

// If a wall's first cell is the left or upper one, the wall stops falls and swaps. Otherwise it only stops swaps.
void SetPartitions(BoardData& board, std::span<const PartitionText> partitions);
// Ignores portals with an end outside the board.
void SetPortals(BoardData& board, std::span<const PortalText> portals);

}  // namespace brisklane
