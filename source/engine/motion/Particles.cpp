#include "engine/motion/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Describe.h"

namespace engine {
namespace {

// With more particles at once, nobody sees a difference.
constexpr std::size_t most = 400;

float Pick(Vec2 range) { return range.x == range.y ? range.x : Random::Effects().Range(range.x, range.y); }

Vec2 Towards(float degrees) { return Affine::Place({}, degrees, {1, 1}) * Vec2{1, 0}; }

}  // namespace

void Particles::Play() {
    throwing = true;
    time = 0;
    owed = 0;
    if (Object().IsActive()) Throw(burst);
}

void Particles::SetShape(const Sprite& picture) { area = picture.Size() / 100; }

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

void Particles::Throw(int count) {
    const Affine place = ToWorld();
    const Affine turn{place.a, place.b, place.c, place.d, 0, 0};
    const float unit = place.Zoom();
    for (; count > 0 && flying.size() < most; --count) {
        const Vec2 direction = Towards(Pick(angle));
        Vec2 from = direction * radius;
        if (area != Vec2()) from += Vec2{Pick({-area.x / 2, area.x / 2}), Pick({-area.y / 2, area.y / 2})};
        Particle one;
        one.at = place * from;
        one.velocity = turn * (direction * Pick(speed));
        one.life = std::max(0.01f, Pick(life));
        one.size = Pick(size) * unit;
        one.rotation = Pick(rotation);
        one.spin = Pick(spin);
        if (sprites.size() > 1) one.sprite = Random::Effects().Range(0, static_cast<int>(sprites.size()));
        flying.push_back(one);
    }
}

void Particles::Move(float seconds) {
    if (!IsPlaying()) return;
    const Vec2 pull = gravity * ToWorld().Zoom() * seconds;
    const float kept = std::exp(-drag * seconds);
    for (Particle& one : flying) {
        one.age += seconds;
        one.velocity = one.velocity * kept + pull;
        one.at += one.velocity * seconds;
        one.rotation += one.spin * seconds;
    }
    std::erase_if(flying, [](const Particle& one) { return one.age >= one.life; });
    if (!throwing) return;

    owed += rate * std::min(seconds, std::max(0.0f, duration - time));
    const float whole = std::floor(owed);
    owed -= whole;
    Throw(static_cast<int>(whole));
    time += seconds;
    if (time < duration) return;
    if (!looping) return Stop();
    time = std::fmod(time, std::max(0.01f, duration));
    Throw(burst);
}

void Particles::Draw(Painter& painter, const Affine&, float alpha) {
    if (sprites.empty()) return;
    for (const Particle& one : flying) {
        const float part = one.age / one.life;
        Color now = Lerp(Color(), lastColor, part);
        now = {now.r * color.r, now.g * color.g, now.b * color.b, now.a * color.a * alpha * alphas.At(part)};
        const float scale = one.size * sizes.At(part);
        if (now.a <= 0 || scale <= 0) continue;
        painter.Add(sprites[std::min<std::size_t>(one.sprite, sprites.size() - 1)],
                    Affine::Place(one.at, one.rotation, {scale, scale}), ToPaint(now),
                    additive ? Blend::Additive : Blend::Normal);
    }
}

DESCRIBE_COMPONENT(Particles);

}  // namespace engine
