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
    // True if the tween continues while game time is paused.
    bool unscaled = false;
    // Called once, after the last step. Not called if the target was destroyed or the tween was stopped.
    std::function<void()> end = {};
};

// The start, two control points, and the end of a Bézier curve.
using CubicPath = std::array<Vec2, 4>;

// Animates an object from its current state to a new one:
//
//     Tween::Move(coin, target, 0.5f, {.ease = Ease::InOutQuad, .end = [self = WeakRef(this)] { … }});
//
// The start value is read when the delay is over. A tween continues while its object is hidden, and ends silently when
// the object is destroyed.
class Tween {
public:
    // Positions are relative to the parent, unless the name contains World.
    static void Move(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    static void MoveWorld(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    // Moves along a curve. Apart from the ease, the speed is constant.
    static void FollowWorld(SceneObject& object, const CubicPath& path, float seconds, TweenOptions options = {});
    static void Scale(SceneObject& object, Vec2 to, float seconds, TweenOptions options = {});
    static void Turn(SceneObject& object, float degrees, float seconds, TweenOptions options = {});  // relative
    // Change the colour or transparency of the object. If the object itself shows nothing, everything below it changes.
    static void Tint(SceneObject& object, Color to, float seconds, TweenOptions options = {});
    static void Fade(SceneObject& object, float alpha, float seconds, TweenOptions options = {});
    // Animates any other number. `step` receives each value, and exactly `to` at the end. The tween ends when `owner`
    // is destroyed.
    static void Value(const WeakRefTarget& owner, float from, float to, float seconds, std::function<void(float)> step,
                      TweenOptions options = {});
    static void Call(const WeakRefTarget& owner, float delay, std::function<void()> call, bool unscaled = false);

    static void StopAll(const WeakRefTarget& owner);

    static void RunFrame();
};

}  // namespace engine
