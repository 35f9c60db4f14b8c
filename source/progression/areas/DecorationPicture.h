#pragma once

#include "engine/draw/Sprite.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

// What a decoration will look like; none when nobody has drawn it.
engine::Sprite PictureOf(const AreaInfo& area, const DecorationInfo& decoration);

}  // namespace brisklane
