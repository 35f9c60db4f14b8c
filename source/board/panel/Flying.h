#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

// Things on their way from the board to the panel or back, in places of the world. Only for show: they vanish by
// themselves, and nobody waits for them.
namespace brisklane {
using namespace engine;

struct Flight {
    Sprite sprite;
    Vec2 from;
    // The picture's scale at the start.
    float scale = 1;
    // The picture fills this at the end.
    Rect to;
    // Degrees by which it turns on the whole way.
    float turn = 0;
    // A clip that it plays first, after a delay; it leaves after `rise`. Both in seconds.
    std::string_view clip = {};
    float clipDelay = 0;
    float rise = 0;
};
// Lets a picture fly: up or down a little first, then in an arc.
void Throw(const Flight& flight, float seconds);
// A spark with a tail, along a curve.
void SendSpark(Vec2 from, Vec2 to, bool bendsRight, float seconds);
// Plays a template of effects.
void Burst(std::string_view effect, Vec2 place);

}  // namespace brisklane
