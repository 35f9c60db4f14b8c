#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"
#include "engine/motion/Ease.h"

namespace engine {

class SceneObject;

struct TweenOptions {
    Ease ease = Ease::Linear;
    float delay = 0;
    // Goes on while the game's time stands still.
    bool unscaled = false;
    // Called once, behind the last step; never when the target is gone or the tween was stopped.
    std::function<void()> end = {};
};

// The start, two control points, and the end.
using CubicPath = std::array<Vec2, 4>;

// Brings something from where it stands to where it should be:
//
//     Tween::Move(coin, purse, 0.5f, {.ease = Ease::InOutQuad, .end = [self = WeakRef(this)] { … }});
//
// It starts from what it finds when its delay is over, goes on while its target is hidden, and dies quietly with it.
class Tween {
public:
    // Positions are those of the parent's frame unless they say World.
    static void Move(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    static void MoveWorld(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    // Along a curve, at an even speed but for the ease.
    static void FollowWorld(SceneObject& object, const CubicPath& path, float seconds, TweenOptions options = {});
    static void Scale(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    static void Turn(SceneObject& object, float degrees, float seconds, TweenOptions options = {});  // by, not to
    // The colour or transparency of what the object shows; of all that its descendants show when it shows nothing.
    static void Tint(SceneObject& object, Color to, float seconds, TweenOptions options = {});
    static void Fade(SceneObject& object, float alpha, float seconds, TweenOptions options = {});
    // Any other number; `step` hears every value, the last one exactly. Ends with `owner`.
    static void Value(const WeakRefTarget& owner, float from, float to, float seconds, std::function<void(float)> step,
                      TweenOptions options = {});
    // Calls once, later.
    static void Call(const WeakRefTarget& owner, float delay, std::function<void()> call, bool unscaled = false);

    static void StopAll(const WeakRefTarget& owner);

    // The place in a frame where all of them move.
    static void RunFrame();
};

}  // namespace engine
