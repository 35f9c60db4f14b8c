/*
 * Creates short-lived scene objects for flying images, sparks and particle effects. A thrown image
 * and a spark take the same path: a sprite object gets a tail, a tween moves it, and the end of
 * the tween hands it to a delayed cleanup. Bursts have no flight and are destroyed after a fixed
 * time. The callbacks hold weak references, because an object can disappear before its tween or
 * timer ends.
 */
#include "board/panel/Flying.h"

#include "engine/core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneFile.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

constexpr int orderOverPanel = 10;
// Image units per world unit.
constexpr float unitsPerWorld = 100;
// The part of a flight that belongs to the first swing up or down, as a fraction.
constexpr float swingEnd = 0.25f;
constexpr float lowestSwing = -0.6f;
constexpr float highestSwing = 0.6f;
// Images shrink at the start of the flight, so that they don't hide the board.
constexpr float shrunk = 0.7f;
// Smaller images grow to this scale instead. Otherwise, players would lose sight of them.
constexpr float smallestFlying = 0.3f;
constexpr float trailBend = 6;
constexpr float longestEffect = 3;

SceneObject& CreateFlying(const Sprite& sprite, Vec2 from, float scale) {
    SceneObject& object = SceneObject::Create("Flying");
    object.SetWorldPosition(from);
    object.SetScale(scale);
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.sprite = sprite;
    renderer.layer = "UI";
    renderer.order = orderOverPanel;
    return object;
}

void AddTail(SceneObject& object) {
    if (const WeakRef<SceneObject> tail = CreateFromTemplate("effects/trail", &object)) Particles::PlayAll(*tail);
}

// Hides the image at once but keeps the object for one more second, so that the particles of its
// tail can fade instead of vanishing with it.
void EndFlight(const WeakRef<SceneObject>& object) {
    if (!object) return;
    if (auto* image = object->Get<SpriteRenderer>()) image->SetEnabled(false);
    Particles::StopAll(*object);
    Tween::Call(*object, 1, [object] {
        if (object) object->Destroy();
    });
}

}  // namespace

void Throw(const Flight& flight, float seconds) {
    SceneObject& object = CreateFlying(flight.sprite, flight.from, flight.scale);
    AddTail(object);
    // The clip's name is copied into the callback, because `flight.clip` is only a view and its
    // text may be gone after the delay.
    if (!flight.clip.empty())
        Tween::Call(
            object, flight.clipDelay,
            [player = WeakRef(&object.Add<ClipPlayer>()), clip = std::string(flight.clip)] { player->Play(clip); });
    const float swing = Random::Effects().Range(lowestSwing, highestSwing);
    const Vec2 to = flight.to.Center();
    const Vec2 size = flight.sprite.Size() / unitsPerWorld;
    // The image must fit into the target in both directions. An image of 2 by 1 world units in an
    // area of 1 by 1 ends at min(0.5, 1) = 0.5. An image without width would divide by zero, so it
    // ends at 1.
    const float endScale = size.x > 0 ? std::min(flight.to.size.x / size.x, flight.to.size.y / size.y) : 1;
    const Curve x{{0, flight.from.x}, {0.85f, to.x}};
    const Curve y{{0, flight.from.y}, {swingEnd, flight.from.y + swing}, {1, to.y, Ease::InQuad}};
    // A scale of 1 drops to 0.7 in the first quarter, 0.4 stops at 0.3 instead of 0.28, and 0.2
    // grows to 0.3.
    const Curve scale{{0, flight.scale}, {0.25f, std::max(flight.scale * shrunk, smallestFlying)}, {1, endScale}};
    const WeakRef<SceneObject> self(&object);
    Tween::Value(object, 0, 1, seconds,
                 [self, x, y, scale, turn = flight.turn](float part) {
                     self->SetWorldPosition({x.At(part), y.At(part)});
                     self->SetScale(scale.At(part));
                     self->SetRotation(turn * part);
                 },
                 {.delay = flight.startDelay, .end = [self] { EndFlight(self); }});
}

void SendSpark(Vec2 from, Vec2 to, bool bendsRight, float seconds) {
    if (from == to) return;
    SceneObject& object = CreateFlying("effects/glow", from, 1);
    AddTail(object);
    Tween::FollowWorld(object, Util::GetBezierPathOnesideCurve(from, to, trailBend, bendsRight), seconds,
                       {.ease = Ease::InOutQuad, .end = [self = WeakRef(&object)] { EndFlight(self); }});
}

void Burst(std::string_view effect, Vec2 place) {
    const WeakRef<SceneObject> made = CreateFromTemplate("effects/" + std::string(effect));
    if (!made) return;
    made->SetWorldPosition(place);
    Particles::PlayAll(*made);
    Tween::Call(*made, longestEffect, [made] {
        if (made) made->Destroy();
    });
}

}  // namespace brisklane
