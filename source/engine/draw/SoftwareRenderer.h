#pragma once

#include <vector>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

namespace engine {

// Draws frames into memory, in bands on all processors. What stays the same at the back of the picture (the background,
// the board's cells) is kept and only copied.
class SoftwareRenderer {
public:
    const Pixels& Draw(const Frame& frame);

private:
    std::size_t Unchanged(const Frame& frame) const;
    void DrawRows(const Frame& frame, std::size_t known, int top, int bottom);

    Pixels picture;
    Pixels back;               // the first quads of the frame
    std::size_t backSize = 0;  // how many; 0 for no back
    int restingFrames = 0;     // for how many frames more than the back has stayed the same
    std::size_t resting = 0;   // and how many quads that were
    Frame last;
    std::uint32_t lostPages = 0;
};

}  // namespace engine
