/*
 * Manages the sprites of one cell: a stack of layers above the cell's own image, and a light that
 * glows for a moment. Layers are added and removed at the top, and the cell's draw order depends
 * on whether any are left. The light is made at its first use, then kept and switched on and off
 * by a routine.
 */
#include "board/pieces/SquareLook.h"

#include "board/pieces/DrawOrder.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SquareLook);

// For a cell where a power-up appears, and for a cell that a blast hits.
constexpr Color createdColor{1, 0.84f, 0.3f, 0.95f};
constexpr Color destroyedColor{0.85f, 0.95f, 1, 0.4f};
constexpr float glowFade = 0.3f;
// In seconds. Light appears faster than it fades.
constexpr float glowRise = 0.1f;
constexpr float glowTime = 0.4f;
constexpr float tumbleTime = 2;
constexpr float gravity = -14;

void SquareLook::AddLayer(Sprite sprite, int order, bool onlyTop) {
    // The hidden layer stays in the stack, and RemoveTopLayer shows it again once it is on top.
    if (onlyTop && TopLayer()) TopLayer()->SetActive(false);
    SceneObject& layer = SceneObject::Create("Layer", &Object());
    auto& renderer = layer.Add<SpriteRenderer>();
    renderer.sprite = std::move(sprite);
    renderer.order = order;
    layers.emplace_back(&layer);
    cell->order = orderCoveredCell;
}

SceneObject* SquareLook::TopLayer() const { return layers.empty() ? nullptr : layers.back().Get(); }

void SquareLook::RemoveTopLayer() {
    if (layers.empty()) return;
    // Keep a reference before the pop, because the object itself is destroyed at the end.
    const WeakRef<SceneObject> layer = layers.back();
    layers.pop_back();
    if (TopLayer())
        TopLayer()->SetActive(true);
    else
        cell->order = orderCell;
    if (layer) layer->Destroy();
}

Routine SquareLook::Tumble(WeakRef<SceneObject> thing) {
    Random& random = Random::Effects();
    Vec2 speed{random.Range(-3.0f, 3.0f), random.Range(3.0f, 5.0f)};
    const float turn = random.Range(-400.0f, 400.0f);
    // The reference is checked in each frame, since the object may be destroyed elsewhere during
    // the fall. Thrown up at 4 units per second, it rises for about 0.3 seconds and is some 20
    // units below its start after 2 seconds.
    for (float time = 0; time < tumbleTime && thing; time += Clock::FrameTime()) {
        speed.y += gravity * Clock::FrameTime();
        thing->SetPosition(thing->Position() + speed * Clock::FrameTime());
        thing->SetRotation(thing->Rotation() + turn * Clock::FrameTime());
        co_await NextFrame();
    }
    if (thing) thing->Destroy();
}

void SquareLook::Highlight(float delay, bool created) {
    // Two routines would both write the colour of the same light, so the earlier one has to end
    // first.
    glow.Stop();
    glow = StartRoutine(Glow(delay, created));
}

Routine SquareLook::Glow(float delay, bool created) {
    if (delay > 0) co_await Seconds(delay);
    if (!light) {
        light = &SceneObject::Create("Light", &Object()).Add<SpriteRenderer>();
        light->sprite = "board/glow";
    }
    // Read the order each time, because it changes when the cell gains its first layer or loses
    // its last.
    light->order = cell->order;
    const Color full = created ? createdColor : destroyedColor;
    // The strength rises until 0.1 seconds, holds until 0.5 and is back at 0 after 0.8. It scales
    // the colour's own alpha, so a hit cell reaches 0.4 at most and a created power-up 0.95.
    const Curve strength{{0, 0}, {glowRise, 1}, {glowRise + glowTime, 1}, {glowRise + glowTime + glowFade, 0}};
    light->SetEnabled(true);
    for (float time = 0; time < strength.Length(); time += Clock::FrameTime()) {
        light->color = WithAlpha(full, full.a * strength.At(time));
        co_await NextFrame();
    }
    light->SetEnabled(false);
}

}  // namespace brisklane
