#include "engine/draw/Canvas.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/FadingMask.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {

DESCRIBE_COMPONENT(Canvas);
DESCRIBE_COMPONENT(CanvasGroup);
DESCRIBE_COMPONENT(Mask);
DESCRIBE_COMPONENT(FadingMask);

namespace {

std::vector<Canvas*> canvases;

const bool followsScreen = (World::OnFrameStep(FrameStep::Canvases,
                                               [] {
                                                   for (Canvas* canvas : canvases) canvas->Fit();
                                               }),
                            true);

// Gives a rectangle to all objects below this one, because everything inside a rectangle needs one.
void GiveRects(SceneObject& object) {
    for (const auto& child : object.Children()) {
        if (child->HasRect()) continue;
        child->SetRect({.at = child->Position()});
        GiveRects(*child);
    }
}

// A fading edge is drawn in this many strips, each a little fainter than the one before.
constexpr int strips = 10;
// How far an image may extend beyond its rectangle, in units.
constexpr float overhang = 60;

// One strip of a fading mask, between two heights in the world. Objects outside the strip needn't be drawn for it.
struct Strip {
    float from = -std::numeric_limits<float>::infinity();
    float to = std::numeric_limits<float>::infinity();

    bool IsUnlimited() const { return std::isinf(from); }
    bool Shows(const SceneObject& object) const {
        if (IsUnlimited()) return true;
        const Rect rect = object.WorldRect();
        return rect.position.y < to && rect.Top() > from;
    }
};

void DrawTree(const SceneObject& object, Painter& painter, float alpha, const Strip& strip = {});

void DrawChildren(const SceneObject& object, Painter& painter, float alpha, const Strip& strip) {
    for (const auto& child : object.Children())
        if (child->IsActive() && !child->Get<Canvas>()) DrawTree(*child, painter, alpha, strip);
}

void DrawFading(const SceneObject& object, const FadingMask& mask, Painter& painter, float alpha) {
    const Rect rect = object.LocalRect();
    const auto draw = [&](float from, float to, float strength) {
        painter.PushClip({{rect.position.x, from}, {rect.size.x, to - from}}, object.WorldTransform());
        const float low = object.ToWorld({0, from - overhang}).y, high = object.ToWorld({0, to + overhang}).y;
        DrawChildren(object, painter, alpha * strength, {low, high});
        painter.PopClip();
    };
    draw(rect.position.y + mask.below, rect.Top() - mask.above, 1);
    for (int i = 0; i < strips; ++i) {
        const float near = static_cast<float>(i) / strips, far = static_cast<float>(i + 1) / strips;
        const float strength = (near + far) / 2;
        if (mask.below > 0) draw(rect.position.y + mask.below * near, rect.position.y + mask.below * far, strength);
        if (mask.above > 0) draw(rect.Top() - mask.above * far, rect.Top() - mask.above * near, strength);
    }
}

void DrawTree(const SceneObject& object, Painter& painter, float alpha, const Strip& strip) {
    const FadingMask* fading = nullptr;
    bool clipped = false;
    for (const auto& component : object.Components()) {
        const auto* graphic = dynamic_cast<const Graphic*>(component.get());
        if (!graphic || !graphic->IsEnabled() || !graphic->Exists()) continue;
        alpha *= graphic->GroupAlpha();
        clipped = clipped || graphic->ClipsToRect();
        if (const auto* mask = dynamic_cast<const FadingMask*>(graphic); mask && mask->above + mask->below > 0)
            fading = mask;
    }
    if (alpha <= 0) return;
    if (clipped) painter.PushClip(object.LocalRect(), object.WorldTransform());
    for (const auto& component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component.get());
        if (graphic && graphic->IsEnabled() && graphic->Exists() && strip.Shows(object)) graphic->Draw(painter, alpha);
    }
    if (fading && strip.IsUnlimited())
        DrawFading(object, *fading, painter, alpha);
    else
        DrawChildren(object, painter, alpha, strip);
    if (clipped) painter.PopClip();
}

}  // namespace

void Canvas::Enabled() {
    Drawable::Enabled();
    canvases.push_back(this);
    Fit();
}

void Canvas::Disabled() {
    Drawable::Disabled();
    std::erase(canvases, this);
}

void Canvas::Fit() {
    SceneObject& object = Object();
    const Camera* camera = Camera::Main();
    if (!fitsScreen || (object.Parent() && object.Parent()->HasRect())) return;
    const Vec2 screen = Display::Size();
    const Vec2 pixels{screen.x / reference.x, screen.y / reference.y};  // per canvas unit, if only this side had to fit
    const float unit =
        match < 0 ? std::min(pixels.x, pixels.y) : std::pow(pixels.x, 1 - match) * std::pow(pixels.y, match);
    const bool isNew = !object.HasRect();
    object.SetRect({.size = screen / unit});
    if (isNew) GiveRects(object);
    object.SetScale(2 * (camera ? camera->halfHeight : Camera().halfHeight) * unit / screen.y);
    object.SetWorldPosition(camera ? camera->Object().WorldPosition() : Vec2{});
}

std::vector<Canvas*> Canvas::FrontToBack() {
    std::vector<Canvas*> sorted = canvases;
    std::ranges::sort(sorted, [](const Canvas* a, const Canvas* b) { return b->IsBehind(*a); });
    return sorted;
}

void Canvas::Draw(Painter& painter) {
    float alpha = 1;
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (const auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->alpha;
    DrawTree(Object(), painter, alpha);
}

}  // namespace engine
