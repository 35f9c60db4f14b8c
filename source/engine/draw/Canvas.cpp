#include "engine/draw/Canvas.h"

#include "engine/draw/Painter.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_COMPONENT(Canvas);
DESCRIBE_COMPONENT(CanvasGroup);
DESCRIBE_COMPONENT(Mask);

namespace {

void DrawTree(const SceneObject& object, Painter& painter, float alpha) {
    bool clipped = false;
    for (const auto& component : object.Components()) {
        const auto* graphic = dynamic_cast<const Graphic*>(component.get());
        if (!graphic || !graphic->IsEnabled() || !graphic->Exists()) continue;
        alpha *= graphic->GroupAlpha();
        clipped = clipped || graphic->ClipsToRect();
    }
    if (alpha <= 0) return;
    if (clipped) painter.PushClip(object.LocalRect(), object.WorldTransform());
    for (const auto& component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component.get());
        if (graphic && graphic->IsEnabled() && graphic->Exists()) graphic->Draw(painter, alpha);
    }
    for (const auto& child : object.Children())
        if (child->IsActive() && !child->Get<Canvas>()) DrawTree(*child, painter, alpha);
    if (clipped) painter.PopClip();
}

}  // namespace

void Canvas::Draw(Painter& painter) {
    float alpha = 1;
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (const auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->alpha;
    DrawTree(Object(), painter, alpha);
}

}  // namespace engine
