#pragma once

#include <string>

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "engine/core/Routine.h"

namespace brisklane {
using namespace engine;

// Slides the board in at the start, and shakes it when power-ups fire.
class GameFieldAnim {
public:
    explicit GameFieldAnim(LevelManager& level) : level(level) {}

    void AnimateField(Vec2 place);
    bool IsGameFieldAnimationFinished() const { return !isSlidingIn; }

    // Shakes the board with the clip for a power-up or a pair in content/clips/shakes.xml. The order of a pair doesn't
    // matter. Does nothing if there is no such clip.
    void ShakeGrid(ItemsTypes type, float delay);
    void ShakeGrid(ItemsTypes first, ItemsTypes second, float delay);

private:
    void ShakeGrid(const std::string& key1, const std::string& key2, float delay);
    Routine Shake(std::string clip, float delay);
    // `SlideIn` animates the board. `FinishSlideIn` starts the game when the board has arrived, even if it isn't
    // rendered.
    Routine SlideIn(Vec2 place);
    Routine FinishSlideIn(Vec2 place);
    void EndAnimGamField();
    void SwishSound();

    LevelManager& level;
    bool isSlidingIn = false;
};

}  // namespace brisklane
