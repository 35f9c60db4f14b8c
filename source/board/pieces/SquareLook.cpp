#include "board/pieces/SquareLook.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SquareLook);

namespace {

constexpr Color normalColor{1, 1, 1, 1};
constexpr Color createdColor{0.8f, 0.8f, 0, 1};
constexpr Color destroyedColor{0.8f, 0.8f, 0.8f, 1};
constexpr float glowFade = 0.3f;
constexpr float glowTime = 1;
constexpr float tumbleTime = 1.5f;
constexpr float gravity = -14;

}  // namespace

void SquareLook::AddLayer(Sprite sprite, int order, bool onlyTop) {
    if (onlyTop && TopLayer()) TopLayer()->SetActive(false);
    SceneObject& layer = SceneObject::Create("Layer", &Object());
    auto& renderer = layer.Add<SpriteRenderer>();
    renderer.sprite = std::move(sprite);
    renderer.order = order;
    layers.emplace_back(&layer);
}

SceneObject* SquareLook::TopLayer() const { return layers.empty() ? nullptr : layers.back().Get(); }

void SquareLook::RemoveTopLayer(bool tumble) {
    if (layers.empty()) return;
    const Ref<SceneObject> layer = layers.back();
    layers.pop_back();
    if (TopLayer()) TopLayer()->SetActive(true);
    if (!layer) return;
    if (tumble)
        StartRoutine(Tumble(layer));
    else
        layer->Destroy();
}

Routine SquareLook::Tumble(Ref<SceneObject> layer) {
    Random& random = Random::Effects();
    Vec2 speed{random.Range(-3.0f, 3.0f), random.Range(3.0f, 5.0f)};
    const float turn = random.Range(-400.0f, 400.0f);
    for (float time = 0; time < tumbleTime && layer; time += Clock::FrameTime()) {
        speed.y += gravity * Clock::FrameTime();
        layer->SetPosition(layer->Position() + speed * Clock::FrameTime());
        layer->SetRotation(layer->Rotation() + turn * Clock::FrameTime());
        co_await NextFrame();
    }
    if (layer) layer->Destroy();
}

void SquareLook::Highlight(float delay, bool created) {
    glow.Stop();
    glow = StartRoutine(Glow(delay, created));
}

Routine SquareLook::Glow(float delay, bool created) {
    if (delay > 0) co_await Seconds(delay);
    const Color bright = created ? createdColor : destroyedColor;
    for (float t = 0; t < 1; t += Clock::FrameTime() / glowFade) {
        cell->color = Lerp(normalColor, bright, t);
        co_await NextFrame();
    }
    cell->color = bright;
    co_await Seconds(glowTime);
    for (float t = 0; t < 1; t += Clock::FrameTime() / glowFade) {
        cell->color = Lerp(bright, normalColor, t);
        co_await NextFrame();
    }
    cell->color = normalColor;
}

}  // namespace brisklane
