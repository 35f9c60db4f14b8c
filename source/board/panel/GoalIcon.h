#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

struct TargetData;

// Empty if the goal has no image.
engine::Sprite GetTargetSprite(TargetType type);
// The image for a goal of this level. If several obstacles count for the goal, shows the one that is in the level.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level);
std::string GetTargetDescription(const TargetData& target);

}  // namespace brisklane
