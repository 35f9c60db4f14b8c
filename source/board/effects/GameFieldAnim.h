#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "engine/core/Routine.h"

namespace brisklane {
using namespace engine;

// The board slides in at the start, and shakes when power-ups go off.
class GameFieldAnim {
public:
    explicit GameFieldAnim(LevelManager& level) : level(level) {}

    // The board slides to `place`, from beyond the right edge.
    void AnimateField(Vec2 place);
    bool IsGameFieldAnimationFinished() const { return !coming; }

    // Shakes the board as content/clips/shakes.xml tells for the power-up or the pair, in either order. Without a clip
    // nothing moves.
    void ShakeGrid(ItemsTypes type, float delay);
    void ShakeGrid(ItemsTypes first, ItemsTypes second, float delay);

private:
    void ShakeGrid(const std::string& key1, const std::string& key2, float delay);
    Routine Shake(std::string clip, float delay);
    // ComeIn moves the picture; Arrive says when the board has come, seen or not.
    Routine ComeIn(Vec2 place);
    Routine Arrive(Vec2 place);
    void EndAnimGamField();
    void SwishSound();

    LevelManager& level;
    bool coming = false;
};

}  // namespace brisklane
