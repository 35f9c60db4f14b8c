#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace brisklane {

using namespace engine;

// The root of the home scene.
class MainUI : public Component {
public:
    static Ref<MainUI> Instance;
    // The home scene stands, entered from the start-up and not from a level.
    static Event<> OnStartUpOver;

    // Whether all touches are kept from the screen.
    void ActivateFadeLayer();
    void DeactivateFadeLayer();

    Ref<Image> fadeLayer;
    Ref<SceneObject> LoadingPanel;

    void Wake() override;
    void Start() override;
    void Destroyed() override;

private:
    Routine Arrive();
};
BOOST_DESCRIBE_STRUCT(MainUI, (Component), (fadeLayer, LoadingPanel))

}  // namespace brisklane
