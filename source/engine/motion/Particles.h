#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/motion/AnimatedGraphic.h"
#include "engine/motion/Curve.h"

namespace engine {

// Throws small pictures about: sparks, shards, smoke. Lengths are in units of the world, times in seconds, angles in
// degrees against the clock from the right; "2 5" is drawn anew for every particle from 2 to 5.
//
//     <Particles sprites="effects/spark" burst="12" life="0.3 0.6" speed="3 6" gravity="0 -9" sizes="0: 1, 1: 0"/>
//
// Those that fly keep their way when the object moves. Nothing plays before it is told to.
class Particles : public AnimatedGraphic {
public:
    std::vector<Sprite> sprites;  // one is drawn for each
    bool additive = false;

    int burst = 0;       // at the start, and of every round
    float rate = 0;      // a second
    float duration = 1;  // of a round
    bool looping = false;
    bool autoPlay = false;  // whenever the object is shown

    // Where they begin: inside this rectangle around the object, or on a ring of this radius.
    Vec2 area;
    float radius = 0;
    Vec2 angle{0, 360};
    Vec2 life{1, 1};
    Vec2 speed{1, 1};
    Vec2 gravity;
    float drag = 0;  // the part of the speed lost in a second, about
    Vec2 size{1, 1};
    Vec2 rotation;  // at the start
    Vec2 spin;      // degrees a second

    // Over the life, from 0 to 1.
    Curve sizes{{0, 1}};
    Curve alphas{{0, 1}, {0.6f, 1}, {1, 0}};
    Color lastColor;  // each begins in `color` and ends in this one times `color`

    // Begins anew; what flies goes on.
    void Play();
    // Throws no more.
    void Stop() { throwing = false; }
    void Clear() { flying.clear(); }
    // Until the last one is gone.
    bool IsPlaying() const { return throwing || !flying.empty(); }
    // They begin all over the picture, as it stands on this object.
    void SetShape(const Sprite& picture);
    // All emitters at and below an object.
    static void PlayAll(SceneObject& object);
    static void StopAll(SceneObject& object);

    void Enabled() override;
    void Disabled() override;
    void Move(float seconds) override;
    void Draw(Painter& painter, const Affine& toWorld, float alpha) override;

private:
    struct Particle {
        Vec2 at, velocity;  // in the world
        float age = 0, life = 1;
        float size = 1;
        float rotation = 0, spin = 0;
        int sprite = 0;
    };
    void Throw(int count);
    bool throwing = false;
    float time = 0;  // in the running round
    float owed = 0;  // parts of a particle
    std::vector<Particle> flying;
};
BOOST_DESCRIBE_STRUCT(Particles, (AnimatedGraphic),
                      (sprites, additive, burst, rate, duration, looping, autoPlay, area, radius, angle, life, speed,
                       gravity, drag, size, rotation, spin, sizes, alphas, lastColor, Play, Stop, Clear))

}  // namespace engine
