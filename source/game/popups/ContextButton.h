#pragma once

#include <functional>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// A bubble with one button that appears beside something and leaves with the next tap anywhere. Its object must be
// active in the scene: it hides itself.
class ContextButton : public Component {
public:
    // At a point of the world; the bubble's tail follows the half of the screen.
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
