#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

struct TargetData;

// The picture that stands for a kind of goal; none for a kind without one.
engine::Sprite GetTargetSprite(TargetType type);
// For a goal of this level: of several obstacles that count for it, the one that stands there.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level);
// A few words on what to do for it.
std::string GetTargetDescription(const TargetData& target);

}  // namespace brisklane
