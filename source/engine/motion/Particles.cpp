/*
 * Simulates particles in world space and draws them. Play starts a round with a burst. Move first
 * advances the existing particles, then emits those due by `rate`, and at the end of a round
 * either stops or starts the next one. Draw takes size and opacity from curves over each
 * particle's life.
 */
#include "engine/motion/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Describe.h"

namespace engine {
namespace {

// With more particles at once, nobody sees a difference.
constexpr std::size_t maxParticles = 400;

float Pick(Vec2 range) { return range.x == range.y ? range.x : Random::Effects().Range(range.x, range.y); }

Vec2 Towards(float degrees) { return Affine::Place({}, degrees, {1, 1}) * Vec2{1, 0}; }

}  // namespace

void Particles::Play() {
    isEmitting = true;
    time = 0;
    remainder = 0;
    if (Object().IsActive()) Emit(burst);
}

void Particles::SetShape(const Sprite& shape) { area = shape.Size() / 100; }

void Particles::PlayAll(SceneObject& object) {
    std::vector<Particles*> all;
    object.CollectInChildren(all);
    for (Particles* one : all) one->Play();
}
void Particles::StopAll(SceneObject& object) {
    std::vector<Particles*> all;
    object.CollectInChildren(all, true);
    for (Particles* one : all) one->Stop();
}

void Particles::Enabled() {
    AnimatedGraphic::Enabled();
    if (autoPlay) Play();
}

void Particles::Disabled() {
    Stop();
    Clear();
}

// Beyond the limit, the remaining particles are dropped, not emitted later.
void Particles::Emit(int count) {
    const Affine place = ToWorld();
    // The object's transform without its shift, because a velocity has a direction but no place.
    const Affine turn{place.a, place.b, place.c, place.d, 0, 0};
    const float unit = place.Zoom();
    for (; count > 0 && particles.size() < maxParticles; --count) {
        const Vec2 direction = Towards(Pick(angle));
        Vec2 from = direction * radius;
        if (area != Vec2()) from += Vec2{Pick({-area.x / 2, area.x / 2}), Pick({-area.y / 2, area.y / 2})};
        Particle one;
        one.at = place * from;
        one.velocity = turn * (direction * Pick(speed));
        // Never 0, because Draw divides by it.
        one.life = std::max(0.01f, Pick(life));
        one.size = Pick(size) * unit;
        one.rotation = Pick(rotation);
        one.spin = Pick(spin);
        if (sprites.size() > 1) one.sprite = Random::Effects().Range(0, static_cast<int>(sprites.size()));
        particles.push_back(one);
    }
}

void Particles::Move(float seconds) {
    if (!IsPlaying()) return;
    const Vec2 pull = gravity * ToWorld().Zoom() * seconds;
    // Makes drag independent of the frame rate: two steps of 0.1 s slow a particle as much as one
    // of 0.2 s.
    const float kept = std::exp(-drag * seconds);
    for (Particle& one : particles) {
        one.age += seconds;
        one.velocity = one.velocity * kept + pull;
        one.at += one.velocity * seconds;
        one.rotation += one.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& one) { return one.age >= one.life; });
    if (!isEmitting) return;

    // Counts only the time left in the round. A rate of 30 over 0.05 s gives 1.5: one particle is
    // emitted now, and 0.5 is kept for the next frame.
    remainder += rate * std::min(seconds, std::max(0.0f, duration - time));
    const float whole = std::floor(remainder);
    remainder -= whole;
    Emit(static_cast<int>(whole));
    time += seconds;
    if (time < duration) return;
    if (!looping) return Stop();
    // Carries the excess into the next round: with a duration of 1, a time of 1.02 becomes 0.02.
    // The lower bound keeps fmod from dividing by 0.
    time = std::fmod(time, std::max(0.01f, duration));
    Emit(burst);
}

void Particles::Draw(Painter& painter, const Affine&, float alpha) {
    if (sprites.empty()) return;
    for (const Particle& one : particles) {
        const float fraction = one.age / one.life;
        Color now = Lerp(Color(), lastColor, fraction);
        now = {now.r * color.r, now.g * color.g, now.b * color.b, now.a * color.a * alpha * alphas.At(fraction)};
        const float scale = one.size * sizes.At(fraction);
        if (now.a <= 0 || scale <= 0) continue;
        // The index is limited because `sprites` can be changed while particles are flying.
        painter.Add(sprites[std::min<std::size_t>(one.sprite, sprites.size() - 1)],
                    Affine::Place(one.at, one.rotation, {scale, scale}), ToPaint(now),
                    additive ? Blend::Additive : Blend::Normal);
    }
}

DESCRIBE_COMPONENT(Particles);

}  // namespace engine
