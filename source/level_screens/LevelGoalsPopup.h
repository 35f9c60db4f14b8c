#pragma once

#include "game/BoardKinds.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class GoalList;
class TextBrisklane;

// Shows what the next level asks for, and leads into it.
class LevelGoalsPopup : public BasePopup {
public:
    static void Open(LevelDifficulty difficulty);

    void Start() override;
    void OnPlay();

    Ref<TextBrisklane> LevelId;
    Ref<GoalList> goals;

private:
    Routine LoadGame();
};
BOOST_DESCRIBE_STRUCT(LevelGoalsPopup, (BasePopup), (LevelId, goals, OnPlay))

}  // namespace brisklane
