#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

class SceneObject;

// Brings the pointer to the controls, before the components of a frame update. Whoever else reads the pointer asks
// here whether it lies on the interface.
class Touch {
public:
    // What catches a touch at this point of the world: the topmost picture or control. None on the bare board.
    static SceneObject* At(Vec2 worldPoint);
    static bool IsOnInterface();
    // Where the pointer is, seen by the main camera.
    static Vec2 WorldPoint();
    // The object of the control that was pressed last, or whose click runs now.
    static SceneObject* Selected();
};

// A text that can be read or a control that can be pressed, and where to tap it.
struct VisibleElement {
    std::string path;
    std::string text;  // of a control: all that is written on it
    bool isControl = false;
    bool outOfReach = false;  // it is written on a control that is covered or asleep
    Vec2 screenPoint;
};

// Whether a path leads to what is meant by a name: its own, with as much of what it stands in as tells it from others.
// "Goals/Play" is the Play anywhere on the Goals, and "Goals/" whatever stands on them.
bool IsNamed(std::string_view path, std::string_view name);

// What the player sees of the interface, topmost first. Controls that are covered or asleep are not among them.
std::vector<VisibleElement> FindVisibleElements();

}  // namespace engine
