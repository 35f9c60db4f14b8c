#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

// Images that fly between the board and the panel. Positions are in world units. Nothing waits for these images, and
// they disappear by themselves.
namespace brisklane {
using namespace engine;

struct Flight {
    Sprite sprite;
    Vec2 from;
    float scale = 1;
    // The area that the image fills at the end.
    Rect to;
    // Degrees by which the image rotates during the whole flight.
    float turn = 0;
    // A clip that plays first, after `clipDelay` seconds. The image starts to fly after `startDelay` seconds.
    std::string_view clip = {};
    float clipDelay = 0;
    float startDelay = 0;
};
// Lets an image fly: first a little up or down, then in an arc.
void Throw(const Flight& flight, float seconds);
void SendSpark(Vec2 from, Vec2 to, bool bendsRight, float seconds);
void Burst(std::string_view effect, Vec2 place);

}  // namespace brisklane
