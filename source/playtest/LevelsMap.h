#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Leads from the level that is tried to those beside it in its folder. Stands on the play screen, which then shows the
// chosen one.
class LevelsMap : public Component {
public:
    static Event<int> LevelSelected;
    // Goes so many levels on, or back if below 0.
    void Select(int step);

    WeakRef<SceneObject> previous;
    WeakRef<SceneObject> next;

    void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(LevelsMap, (Component), (previous, next, Select))

}  // namespace brisklane
