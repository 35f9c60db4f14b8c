#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

// The picture that stands for a kind of goal; none for a kind without one.
engine::Sprite GetTargetSprite(TargetType type);

}  // namespace brisklane
