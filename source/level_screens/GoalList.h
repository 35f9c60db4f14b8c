#pragma once

#include "board/level_text/LevelConfig.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

using namespace engine;

// Shows the goals of a level in a row, with their full or remaining numbers.
class GoalList : public Component {
public:
    enum class Numbers { Count, Left };
    void Show(const LevelConfig& level, Numbers numbers);

    Template goal;
    // The row is enlarged up to this scale, but it never gets wider than `widest`.
    float largest = 1.25f;
    float widest = 780;
};
BOOST_DESCRIBE_STRUCT(GoalList, (Component), (goal, largest, widest))

}  // namespace brisklane
