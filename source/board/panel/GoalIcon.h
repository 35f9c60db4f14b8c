#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

class LevelConfig;

// The picture that stands for a kind of goal; none for a kind without one.
engine::Sprite GetTargetSprite(TargetType type);
// For a goal of this level: of several obstacles that count for it, the one that stands there.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level);

}  // namespace brisklane
