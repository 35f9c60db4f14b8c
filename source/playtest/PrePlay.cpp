/*
 * Fills the goal list from the loaded level each time the object is enabled, then gives each
 * counter the index of its goal.
 */
#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "level_screens/Counter_.h"
#include "level_screens/GoalList.h"

namespace brisklane {

// Lists the goals of the next level, each with a short description.
class PrePlay : public GoalList {
public:
    void InitTargets();
    void Enabled() override { InitTargets(); }
};
BOOST_DESCRIBE_STRUCT(PrePlay, (GoalList), ())

DESCRIBE_COMPONENT(PrePlay);

void PrePlay::InitTargets() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level || !level->levelLoaded) return;
    Show(level->LC, Numbers::Count);
    std::vector<Counter_*> descriptions;
    Object().CollectInChildren(descriptions);
    // This relies on the counters being collected in the order of the goals: the first gets 0, the
    // second 1.
    for (int place = 0; Counter_ * description : descriptions) description->targetIndx = place++;
}

}  // namespace brisklane
