#pragma once

#include <vector>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

namespace engine {

// Draws frames into memory, on all processors when there is much to do. Only the tiles of the picture are drawn again
// in which something has changed, and there what stays the same at the back (the background, the board's cells) is kept
// and only copied. What moves by less than anybody sees needn't follow in every frame.
class SoftwareRenderer {
public:
    const Pixels& Draw(const Frame& frame);
    // What the last call has drawn again.
    const std::vector<Clip>& Changed() const { return changed; }

private:
    // Marks are digests of all that is drawn: where they are equal, the pixels are.
    struct Tile {
        Clip area;
        std::uint64_t shown = 0;   // mark of what the picture shows there; 0 for nothing yet
        std::uint64_t wanted = 0;  // mark of what this frame shows there
        std::size_t back = 0;      // how many quads the back holds there
        std::size_t due = 0;       // how many others there are
    };
    struct Trace {
        Clip area;
        std::uint64_t mark = 0;
    };

    void Begin(const Frame& frame);
    void Follow(const std::vector<Quad>& wanted);
    std::size_t LeaveTraces(const Frame& frame);
    void LeaveTrace(const Frame& frame, std::size_t index);
    void KeepBack(std::size_t same);
    void DrawTile(Tile& tile);

    Pixels picture;
    Pixels back;  // the first quads of the frame
    Paint background = 0;
    int frames = 0;
    int columns = 0;
    std::vector<Tile> tiles;    // row by row
    std::vector<Quad> quads;    // the frame's, some a little behind
    std::vector<Trace> traces;  // of these
    std::vector<Clip> changed;
    std::size_t backSize = 0;  // how many quads the back may hold
    std::size_t resting = 0;   // how many have stayed the same
    int restingFrames = 0;     // and for how long
};

}  // namespace engine
