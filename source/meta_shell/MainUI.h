#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"

namespace engine {
class Image;
}

namespace brisklane {

using namespace engine;

// The root of the home scene.
class MainUI : public SceneInstance<MainUI, Second::LeavesAlone> {
public:
    // The home scene stands, entered from the start-up and not from a level.
    static Event<> OnStartUpOver;

    // Whether all touches are kept from the screen.
    void ActivateFadeLayer();
    void DeactivateFadeLayer();

    Ref<Image> fadeLayer;
    Ref<SceneObject> LoadingPanel;

    void Start() override;

private:
    void Initialize() override;
    Routine Arrive();
};
BOOST_DESCRIBE_STRUCT(MainUI, (Component), (fadeLayer, LoadingPanel))

}  // namespace brisklane
