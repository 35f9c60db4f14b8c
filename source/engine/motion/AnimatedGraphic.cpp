#include "engine/motion/AnimatedGraphic.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr float canvasUnits = 100;

struct WorldPart : Drawable {
    WeakRef<AnimatedGraphic> picture;
    void Draw(Painter& painter) override {
        if (!picture || !picture->IsActive() || Object().HasRect()) return;
        layer = picture->layer;
        order = picture->order;
        BeginGroup(painter);
        picture->Draw(painter, Object().WorldTransform(), 1);
    }
};

struct CanvasPart : Graphic {
    WeakRef<AnimatedGraphic> picture;
    void Draw(Painter& painter, float alpha) override {
        if (!picture || !picture->IsActive()) return;
        picture->Draw(painter, Object().WorldTransform() * Affine{canvasUnits, 0, 0, canvasUnits, 0, 0}, alpha);
    }
};

template <class Part>
WeakRef<Component> AddPart(AnimatedGraphic& picture) {
    auto& part = picture.Object().Add<Part>();
    part.picture = &picture;
    return &part;
}

}  // namespace

void AnimatedGraphic::Wake() {
    inWorld = AddPart<WorldPart>(*this);
    onCanvas = AddPart<CanvasPart>(*this);
}

void AnimatedGraphic::Destroyed() {
    if (inWorld) inWorld->Destroy();
    if (onCanvas) onCanvas->Destroy();
}

Affine AnimatedGraphic::ToWorld() const {
    const float unit = Object().HasRect() ? canvasUnits : 1;
    return Object().WorldTransform() * Affine{unit, 0, 0, unit, 0, 0};
}

}  // namespace engine
