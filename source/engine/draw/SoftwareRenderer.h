#pragma once

#include <vector>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

namespace engine {

// Draws frames into memory, on all processors if there is much to do. Only tiles in which something has changed are
// drawn again, without what is hidden there behind something opaque. Quads at the back that stay the same, such as the
// background and the cells of the board, are drawn once and then copied. Movements that are too small to be noticed may
// be a few frames late.
class SoftwareRenderer {
public:
    const Pixels& Draw(const Frame& frame);
    // The areas that the last call of Draw has drawn again.
    const std::vector<Clip>& Changed() const { return changed; }

private:
    struct Tile {
        Clip area;
        std::uint64_t shown = 0;           // hash of what `image` shows here, or 0 if nothing yet
        std::uint64_t wanted = 0;          // hash of what this frame shows here
        std::size_t back = 0;              // how many quads `back` already contains here
        std::vector<std::size_t> visible;  // the quads that are visible here, from back to front
        bool isCovered = false;            // true if the first of them hides everything behind it
    };
    struct QuadState {
        Clip area;
        std::uint64_t hash = 0;
    };

    void Begin(const Frame& frame);
    void UpdateQuads(const std::vector<Quad>& wanted);
    std::size_t HashQuads(const Frame& frame);
    void HashQuad(const Frame& frame, std::size_t index);
    void UpdateBackSize(std::size_t same);
    void DrawTile(const Frame& frame, Tile& tile);

    Pixels image;
    Pixels back;  // shows only the first quads of the frame; empty until some of them stay the same
    Paint background = 0;
    int frames = 0;
    int columns = 0;
    std::vector<Tile> tiles;  // row by row
    std::vector<Quad> quads;  // of the current frame; some may be slightly out of date
    std::vector<QuadState> quadStates;
    std::vector<Clip> changed;
    std::size_t backSize = 0;   // how many quads `back` may contain
    std::size_t unchanged = 0;  // how many quads at the back have not changed
    int unchangedFrames = 0;    // for how many frames they have not changed
};

}  // namespace engine
