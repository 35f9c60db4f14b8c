#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneSingleton.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

// A simulated banner: a strip as wide as the screen, above the game and below system dialogs. It stays when scenes
// change.
class BannerView : public SceneSingleton<BannerView> {
public:
    // The banner is hidden until you activate its object.
    static WeakRef<BannerView> Open(const BannerSize& size, BannerPosition position);

    Event<> Pressed;

    WeakRef<SceneObject> strip;
    WeakRef<Label> text;

    void LateUpdate() override;
    void Press() { Pressed(); }

private:
    float aspectRatio = 1;
    BannerPosition position = BannerPosition::Bottom;
};
BOOST_DESCRIBE_STRUCT(BannerView, (Component), (strip, text, Press))

}  // namespace brisklane
