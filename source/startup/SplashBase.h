#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// An overlay that covers the screen during the start-up, until the home screen is ready.
class SplashBase : public SceneInstance<SplashBase> {
public:
    // From 0 to 1. The bar follows at its own speed, and the start-up doesn't wait for it.
    void SetProgress(float part) { progress = part; }

    void SplashBaseOut();

    // Shown while the home scenes load.
    WeakRef<SceneObject> loadingPanel;
    WeakRef<Image> bar;

    void Update() override;

private:
    void Initialize() override;
    Routine UnloadSplashBase(float delay);
    float progress = 0;
};
BOOST_DESCRIBE_STRUCT(SplashBase, (Component), (loadingPanel, bar))

}  // namespace brisklane
