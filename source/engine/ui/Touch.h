#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

class SceneObject;

// Passes touches on to the controls, before Update. Other code that reads the pointer must check here whether it is
// over the interface.
class Touch {
public:
    // Returns the topmost image or control that catches touches at this point, or `nullptr` if there is none.
    static SceneObject* At(Vec2 worldPoint);
    static bool IsOnInterface();
    // The position of the pointer in the world, as seen by the main camera.
    static Vec2 WorldPoint();
    // The object of the control that was pressed last.
    static SceneObject* Selected();
};

// A readable text or a control that can be pressed, and where to tap it.
struct VisibleElement {
    std::string path;
    std::string text;  // for a control, all texts on it
    bool isControl = false;
    bool outOfReach = false;  // the text is on a control that is covered or disabled
    Vec2 screenPoint;
};

// True if a name stands for this path. The name may leave out any parts of the path before the last one. "Goals/Play"
// is Play anywhere below Goals. "Goals/" is everything below Goals.
bool IsNamed(std::string_view path, std::string_view name);

// Returns all texts and controls that the player can see, topmost first. Leaves out controls that are covered or
// disabled.
std::vector<VisibleElement> FindVisibleElements();

}  // namespace engine
