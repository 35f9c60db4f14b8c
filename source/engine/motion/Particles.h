#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/motion/AnimatedGraphic.h"
#include "engine/motion/Curve.h"

namespace engine {

// Emits small sprites, such as sparks, shards or smoke. Lengths are in world units, times in seconds, and angles in
// degrees, counter-clockwise from the right. If a value is a range such as "2 5", each particle gets a random number
// from 2 to 5.
//
//     <Particles sprites="effects/spark" burst="12" life="0.3 0.6" speed="3 6" gravity="0 -9" sizes="0: 1, 1: 0"/>
//
// Particles that are already flying don't follow the object when it moves.
class Particles : public AnimatedGraphic {
public:
    std::vector<Sprite> sprites;  // each particle uses a random one
    bool additive = false;

    int burst = 0;       // number of particles at the start of each round
    float rate = 0;      // particles per second
    float duration = 1;  // length of a round
    bool looping = false;
    bool autoPlay = false;  // plays whenever the object is shown

    // Where particles start: inside this rectangle around the object, or on a circle with this radius.
    Vec2 area;
    float radius = 0;
    Vec2 angle{0, 360};
    Vec2 life{1, 1};
    Vec2 speed{1, 1};
    Vec2 gravity;
    float drag = 0;  // every second, the speed is multiplied by exp(-drag)
    Vec2 size{1, 1};
    Vec2 rotation;  // at the start
    Vec2 spin;      // degrees per second

    // Over the life of a particle, from 0 to 1.
    Curve sizes{{0, 1}};
    Curve alphas{{0, 1}, {0.6f, 1}, {1, 0}};
    Color lastColor;  // the colour at the end of a particle's life, multiplied by `color`

    // Starts a new round. Existing particles continue.
    void Play();
    // Emits no more particles. Existing ones continue.
    void Stop() { isEmitting = false; }
    void Clear() { particles.clear(); }
    // True until the last particle has disappeared.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }
    // Makes particles start anywhere on this sprite, as it is shown on the object.
    void SetShape(const Sprite& shape);
    // For all emitters on this object and below it.
    static void PlayAll(SceneObject& object);
    static void StopAll(SceneObject& object);

    void Enabled() override;
    void Disabled() override;
    void Move(float seconds) override;
    void Draw(Painter& painter, const Affine& toWorld, float alpha) override;

private:
    struct Particle {
        Vec2 at, velocity;  // in world units
        float age = 0, life = 1;
        float size = 1;
        float rotation = 0, spin = 0;
        int sprite = 0;
    };
    void Emit(int count);
    bool isEmitting = false;
    float time = 0;       // since the start of the round
    float remainder = 0;  // fraction of the next particle
    std::vector<Particle> particles;
};
BOOST_DESCRIBE_STRUCT(Particles, (AnimatedGraphic),
                      (sprites, additive, burst, rate, duration, looping, autoPlay, area, radius, angle, life, speed,
                       gravity, drag, size, rotation, spin, sizes, alphas, lastColor, Play, Stop, Clear))

}  // namespace engine
