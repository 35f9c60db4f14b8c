#pragma once

#include <optional>

#include "board/BoardTypes.h"
#include "board/neighbours/Neighbour.h"

namespace brisklane {

// What the running weekly quest wants from a level.
struct LevelQuest {
    // The colour it collects; -1 for a quest of power-ups.
    int ColorIndex = -1;
    // The power-up it collects; NONE for a quest of a colour.
    ItemsTypes PowerType = ItemsTypes::NONE;
    // Counted for every move that is left when the level is won.
    int BonusPerMoveLeft = 0;
};

class WeeklyQuest : public Neighbour<WeeklyQuest> {
public:
    virtual std::optional<LevelQuest> Current() { return {}; }
};

}  // namespace brisklane
