#pragma once

#include "game/LevelDifficulty.h"
#include "level_screens/before_level/LevelEntryPopup.h"

namespace brisklane {

class GoalList;

class LevelGoalsPopup : public LevelEntryPopup {
public:
    static void Open(LevelDifficulty difficulty);
    static void OpenLeague();

    LevelGoalsPopup();
    void Start() override;
    void OnPlay();

    WeakRef<GoalList> goals;
    // Has a child for each tier of the Power Rush.
    WeakRef<SceneObject> powerRushIcon;

private:
    void UpdatePowerRushTier();

    bool started = false;
};
BOOST_DESCRIBE_STRUCT(LevelGoalsPopup, (LevelEntryPopup), (goals, powerRushIcon, OnPlay))

}  // namespace brisklane
