/*
 * Shows a shrunken mural of an area inside the component's own frame. `Show` starts a routine that
 * replaces the previous view, waits for the mural, optionally finishes it and then freezes its
 * animations.
 */
#include "progression/areas/AreaPreview.h"

#include "engine/core/Task.h"
#include "engine/motion/AnimatedComponent.h"
#include "engine/scene/Describe.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/MuralManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaPreview);

constexpr float shownWidth = 1600;  // of the mural
constexpr float top = 715;          // above the middle of the mural

void AreaPreview::Show(std::string areaName, AreaLook look) { StartRoutine(Load(std::move(areaName), look)); }

Routine AreaPreview::Load(std::string areaName, AreaLook look) {
    if (view) view->Destroy();
    view = &SceneObject::Create("View", &Object());
    const Vec2 frameSize = Object().LocalRect().size;
    // A frame 400 wide gives a scale of 0.25. The view is then made 1600 wide, and scaling brings
    // it back to 400. With a height of 300 it moves by 150 - 178.75 = -28.75, which puts the
    // chosen top of the mural at the frame's upper edge.
    const float scale = frameSize.x / shownWidth;
    view->SetRect({.at = {0, frameSize.y / 2 - top * scale}, .size = frameSize / scale});
    view->SetScale(scale);
    const WeakRef<SceneObject> mural = AWAIT(CreateMural(areaName, view));
    if (!mural) co_return;
    if (auto* area = mural->Get<AreaController>(); area && look == AreaLook::Finished) area->ShowFinished();
    // Stop all animations, so that the picture is drawn only once.
    std::vector<AnimatedComponent*> moving;
    mural->CollectInChildren(moving, true);
    for (AnimatedComponent* one : moving) one->SetEnabled(false);
}

}  // namespace brisklane
