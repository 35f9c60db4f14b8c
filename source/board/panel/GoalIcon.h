#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

struct TargetData;

// The image for a kind of goal, or an empty sprite if there is none.
engine::Sprite GetTargetSprite(TargetType type);
// The image for a goal of this level. If several obstacles count for the goal, shows the one that is in the level.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level);
// Tells the player in a few words what to do.
std::string GetTargetDescription(const TargetData& target);

}  // namespace brisklane
