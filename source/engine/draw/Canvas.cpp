/*
 * Fits canvases to the screen and draws the tree of objects below each one. Enabled canvases are
 * listed in `canvases`, and a frame step calls Fit for all of them, so they follow changes of the
 * screen and the main camera. Draw collects the alpha of the groups above the canvas and hands it
 * to DrawTree, which passes alpha and clipping down from parent to child.
 */
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <cmath>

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

// The variable exists only for its initializer, which registers the frame step when the program
// starts.
const bool followsScreen = (World::OnFrameStep(FrameStep::Canvases,
                                               [] {
                                                   for (Canvas* canvas : canvases) canvas->Fit();
                                               }),
                            true);

// Gives a rectangle to all objects below this one, because everything inside a rectangle needs one.
void GiveRects(SceneObject& object) {
    for (const auto& child : object.Children()) {
        // An object that already has a rectangle is left alone, together with everything below it.
        if (child->HasRect()) continue;
        child->SetRect({.at = child->Position()});
        GiveRects(*child);
    }
}

// Goes through the components twice: a group or mask may come after an image in the list, but must
// affect it too. So the first pass collects alpha and clipping, and only the second one draws.
void DrawTree(const SceneObject& object, Painter& painter, float alpha) {
    bool clipped = false;
    for (const auto& component : object.Components()) {
        const auto* graphic = dynamic_cast<const Graphic*>(component.get());
        if (!graphic || !graphic->IsEnabled() || !graphic->Exists()) continue;
        alpha *= graphic->GroupAlpha();
        clipped = clipped || graphic->ClipsToRect();
    }
    // Returns before the clip is pushed, so each PushClip below still has its PopClip. The
    // children are skipped as well, since they would inherit an alpha of 0.
    if (alpha <= 0) return;
    if (clipped) {
        const auto* fading = object.Get<FadingMask>();
        painter.PushClip(object.LocalRect(), object.WorldTransform(), fading ? fading->above : 0,
                         fading ? fading->below : 0);
    }
    for (const auto& component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component.get());
        if (graphic && graphic->IsEnabled() && graphic->Exists()) graphic->Draw(painter, alpha);
    }
    // Children come last and so cover their parent. One with its own canvas is left out, because
    // that canvas is drawn separately.
    for (const auto& child : object.Children())
        if (child->IsActive() && !child->Get<Canvas>()) DrawTree(*child, painter, alpha);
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
    // Has to be read before SetRect. Only the first fit hands out rectangles to the objects below.
    const bool isNew = !object.HasRect();
    // On a screen of 1080 x 2400, `pixels` is (1, 1.25). A negative match takes the smaller value
    // 1, so the canvas is 1080 x 2400 units. A match of 1 takes 1.25, which gives 864 x 1920
    // units.
    object.SetRect({.size = screen / unit});
    if (isNew) GiveRects(object);
    // World units per canvas unit, so that the canvas is as high as the camera's view. With a half
    // height of 5, a unit of 1 and a screen height of 1920, this is 10 / 1920.
    object.SetScale(2 * (camera ? camera->halfHeight : Camera().halfHeight) * unit / screen.y);
    object.SetWorldPosition(camera ? camera->Object().WorldPosition() : Vec2{});
}

std::vector<Canvas*> Canvas::FrontToBack() {
    std::vector<Canvas*> sorted = canvases;
    // The operands are swapped on purpose: `a` comes first if `b` is behind it.
    std::ranges::sort(sorted, [](const Canvas* a, const Canvas* b) { return b->IsBehind(*a); });
    return sorted;
}

void Canvas::Draw(Painter& painter) {
    // DrawTree starts at this object, so groups further up, which matter for a canvas inside
    // another one, have to be included here.
    float alpha = 1;
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (const auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->alpha;
    DrawTree(Object(), painter, alpha);
}

}  // namespace engine
