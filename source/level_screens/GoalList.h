#pragma once

#include "board/level_text/LevelConfig.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

using namespace engine;

// The goals of a level in a row: what to collect and how much, or what is left of it.
class GoalList : public Component {
public:
    enum class Numbers { Count, Left };
    void Show(const LevelConfig& level, Numbers numbers);

    Template goal;
    // The row grows up to this scale, as far as it stays within the width.
    float largest = 1.25f;
    float widest = 780;
};
BOOST_DESCRIBE_STRUCT(GoalList, (Component), (goal, largest, widest))

}  // namespace brisklane
