#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Switches a playtest to other levels in the same folder. It is part of the play screen, which then shows the chosen
// level.
class LevelsMap : public Component {
public:
    static Event<int> LevelSelected;
    // Goes forward by this many levels, or back if the number is negative.
    void Select(int step);

    WeakRef<SceneObject> previous;
    WeakRef<SceneObject> next;

    void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(LevelsMap, (Component), (previous, next, Select))

}  // namespace brisklane
