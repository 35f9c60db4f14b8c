#pragma once

#include <functional>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// A bubble with one button. It appears next to an object and closes at the next tap anywhere. Leave its object active
// in the scene: the component hides it at the start.
class ContextButton : public Component {
public:
    // `position` is in world coordinates. The side of the bubble's tail depends on whether it's in the upper or lower
    // half of the screen.
    void Show(Vec2 position, std::function<void()> callback);
    void BtnDelegate();
    void Close();

    WeakRef<SceneObject> topNodePanel, bottomNodePanel;

    void Wake() override { Close(); }
    void Update() override;

private:
    std::function<void()> callback;
};
BOOST_DESCRIBE_STRUCT(ContextButton, (Component), (topNodePanel, bottomNodePanel, BtnDelegate, Close))

}  // namespace brisklane
