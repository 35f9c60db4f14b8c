#pragma once

#include <span>
#include <string>
#include <vector>

#include "board/BoardData.h"
#include "board/level_text/TellFault.h"

// Readers of the board's features in a level text. What breaks a format is told and left out; the level stays playable
// with what was read before it.
namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(ConveyorPartDir, Up, Down, Left, Right)
Coord PartDirToCoordDelta(ConveyorPartDir dir);
ConveyorPartDir CoordDeltaToPartDir(int dx, int dy);

struct ConveyorPart {
    Coord at;
    // The directions in which a piece arrives and leaves.
    ConveyorPartDir fromPrev = ConveyorPartDir::Up;
    ConveyorPartDir toNext = ConveyorPartDir::Up;
    bool operator==(const ConveyorPart&) const = default;
};

// A chain of cells whose pieces move on together.
struct ConveyorText {
    int stepAfterMoves = 1;
    float startDelay = 0.5f;
    // The last cell leads onto the first.
    bool looping = true;
    std::vector<ConveyorPart> parts;
};
// "1, .5 | [0,0] [0,1] [1,1] [1,0]". A conveyor that leaves the board is refused.
std::vector<ConveyorText> ReadConveyors(std::span<const std::string> texts, int cols, int rows,
                                        const TellFault& tell = IgnoreFault);

struct PartitionText {
    // "(3,4)-(3,5)"
    std::string coords;
    Coord first;
    Coord second;
    // Hits that the wall takes; 0 or less for one that never breaks.
    int breakSteps = 0;
};
// "1 | [(3,4)-(3,5)] [(2,4)-(3,4)]". There must be a picture for each of a wall's steps.
std::vector<PartitionText> ReadPartitionSets(std::span<const std::string> texts, const BoardData& board,
                                             const TellFault& tell = IgnoreFault);

struct PortalText {
    std::string coords;
    Coord in;
    Coord out;
    bool hidden = false;
};
// "[(2,0)-(6,8)-false] [(4,0)-(0,8)-true]"
std::vector<PortalText> ReadPortals(std::string_view text, const BoardData& board, const TellFault& tell = IgnoreFault);

struct HiddenObjectText {
    Coord at;
    int prefabIndx = 0;
};
// "[2,3,0] [5,3,1]". Those without a picture, or without a cell for their upper left corner, are left out.
std::vector<HiddenObjectText> ReadHiddenObjects(std::string_view text, const BoardData& board,
                                                const TellFault& tell = IgnoreFault);

// "[0,8] [4,8]". A cell outside the board is left out; what is no cell at all is a FormatException.
std::vector<Cell> ReadCollectors(std::string_view text, const BoardData& board, const TellFault& tell = IgnoreFault);

// A wall whose first cell is the left or upper one stops falls and swaps; written the other way round only swaps.
void SetPartitions(BoardData& board, std::span<const PartitionText> partitions);
// Portals with an end outside the board are left out.
void SetPortals(BoardData& board, std::span<const PortalText> portals);

}  // namespace brisklane
