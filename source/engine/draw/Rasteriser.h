#pragma once

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

namespace engine {

// Draws quads into memory with filtered pictures, several channels at a time on any processor with 128-bit vectors.
void DrawQuad(Pixels& target, const Quad& quad, const Clip& clip);

}  // namespace engine
