#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

struct TargetData;

// Empty if the goal has no image.
engine::Sprite GetTargetSprite(TargetType type);
// If several obstacles count for the goal, returns the image of the one that is in the level.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level);
std::string GetTargetDescription(const TargetData& target);

}  // namespace brisklane
