/*
 * Draws one animated graphic through two helper components on the same object, one for the world
 * and one for a canvas. Both hold a weak reference to the graphic and pass its Draw the matching
 * transform.
 */
#include "engine/motion/AnimatedGraphic.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr float canvasUnits = 100;

struct WorldPart : Drawable {
    WeakRef<AnimatedGraphic> graphic;
    void Draw(Painter& painter) override {
        // Tested at each draw, so an object with a rect is left to the canvas part.
        if (!graphic || !graphic->IsActive() || Object().HasRect()) return;
        layer = graphic->layer;
        order = graphic->order;
        BeginGroup(painter);
        graphic->Draw(painter, Object().WorldTransform(), 1);
    }
};

struct CanvasPart : Graphic {
    WeakRef<AnimatedGraphic> graphic;
    void Draw(Painter& painter, float alpha) override {
        if (!graphic || !graphic->IsActive()) return;
        // Scales before the object's transform is applied: a length of 0.5 becomes 50 canvas
        // units.
        graphic->Draw(painter, Object().WorldTransform() * Affine{canvasUnits, 0, 0, canvasUnits, 0, 0}, alpha);
    }
};

template <class Part>
WeakRef<Component> AddPart(AnimatedGraphic& graphic) {
    auto& part = graphic.Object().Add<Part>();
    part.graphic = &graphic;
    return &part;
}

}  // namespace

void AnimatedGraphic::Wake() {
    inWorld = AddPart<WorldPart>(*this);
    onCanvas = AddPart<CanvasPart>(*this);
}

void AnimatedGraphic::Destroyed() {
    // The parts are separate components, so they are removed explicitly. A reference is empty if
    // its part is already gone.
    if (inWorld) inWorld->Destroy();
    if (onCanvas) onCanvas->Destroy();
}

Affine AnimatedGraphic::ToWorld() const {
    const float unit = Object().HasRect() ? canvasUnits : 1;
    return Object().WorldTransform() * Affine{unit, 0, 0, unit, 0, 0};
}

}  // namespace engine
