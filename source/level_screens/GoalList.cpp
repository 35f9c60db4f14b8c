#include "level_screens/GoalList.h"

#include "board/panel/GoalIcon.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(GoalList);

void GoalList::Show(std::span<const TargetData> targets, Numbers numbers) {
    while (Object().ChildCount() > 0) Object().Child(0).Destroy();
    for (const TargetData& target : targets) {
        const Ref<SceneObject> shown = goal.Create(&Object());
        if (!shown) return;
        const int number = numbers == Numbers::Count ? target.count : target.left;
        shown->Find("Icon")->Get<Image>()->sprite = GetTargetSprite(target.type);
        shown->Find("Count")->Get<Label>()->text = std::to_string(number);
        shown->Find("Count")->SetActive(number > 0);
        shown->Find("Tick")->SetActive(number <= 0);
    }
}

}  // namespace brisklane
