/*
 * Fills the row with one copy of the goal template per target of the level, then scales the row to
 * the summed width of the copies. If a copy can't be created, it stops there and leaves the scale
 * unchanged.
 */
#include "level_screens/GoalList.h"

#include "board/panel/GoalIcon.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Layout.h"

namespace brisklane {

DESCRIBE_COMPONENT(GoalList);

void GoalList::Show(const LevelConfig& level, Numbers numbers) {
    const auto* layout = Object().Get<HorizontalLayout>();
    float width = 0;
    while (Object().ChildCount() > 0) Object().Child(0).Destroy();
    for (const TargetData& target : level.targets) {
        const WeakRef<SceneObject> shown = goal.Create(&Object());
        if (!shown) return;
        const int number = numbers == Numbers::Count ? target.count : target.left;
        shown->Need("Icon").Need<Image>().sprite = GetTargetSprite(target.type, level);
        shown->Need("Count").Need<Label>().text = std::to_string(number);
        shown->Need("Count").SetActive(number > 0);
        shown->Need("Tick").SetActive(number <= 0);
        width += shown->GetRect().size.x + (layout ? layout->spacing : 0);
    }
    // With the default limits, a width of 400 gives min(1.25, 1.95) = 1.25, and 1000 gives 0.78.
    // The check avoids dividing by zero for an empty row.
    if (width > 0) Object().SetScale(std::min(largest, widest / width));
}

}  // namespace brisklane
