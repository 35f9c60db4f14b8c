#pragma once

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

namespace engine {

// Draws a quad into memory, with texture filtering. Uses 128-bit vectors on any processor that has them.
void DrawQuad(Pixels& target, const Quad& quad, const Clip& clip);

// True if nothing behind the quad is visible in this area.
bool Hides(const Quad& quad, const Clip& area);

}  // namespace engine
