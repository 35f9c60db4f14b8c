#include "sdk/BannerView.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(BannerView);

WeakRef<BannerView> BannerView::Open(const BannerSize& size, BannerPosition position) {
    const WeakRef<SceneObject> made = CreateFromTemplate("phone/banner");
    BannerView& view = made->Need<BannerView>();
    view.aspectRatio = size.AspectRatio;
    view.position = position;
    view.text->text = "BANNER " + size.Name;
    made->SetActive(false);
    return &view;
}

// Update the height every frame, because the window may be resized at any time.
void BannerView::LateUpdate() {
    const float edge = position == BannerPosition::Top ? 1 : 0;
    const float height = Object().LocalRect().size.x / aspectRatio;
    strip->SetRect({.anchorMin{0, edge}, .anchorMax{1, edge}, .pivot{0.5f, edge}, .size{0, height}});
}

}  // namespace brisklane
