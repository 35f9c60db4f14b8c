#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneSingleton.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

// What the player sees of a simulated banner: a strip as wide as the screen, above the game but below other sheets. It
// stays while scenes change below it.
class BannerSheet : public SceneSingleton<BannerSheet> {
public:
    // Hidden at first.
    static WeakRef<BannerSheet> Open(const BannerSize& size, BannerPosition position);

    Event<> Pressed;

    WeakRef<SceneObject> strip;
    WeakRef<Label> text;

    void LateUpdate() override;
    void Press() { Pressed(); }

private:
    float aspectRatio = 1;
    BannerPosition position = BannerPosition::Bottom;
};
BOOST_DESCRIBE_STRUCT(BannerSheet, (Component), (strip, text, Press))

}  // namespace brisklane
