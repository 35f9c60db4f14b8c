#pragma once

#include "engine/draw/Sprite.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

// Returns an image of the built decoration, or an empty sprite if there is none.
engine::Sprite ThumbnailOf(const AreaInfo& area, const DecorationInfo& decoration);

}  // namespace brisklane
