#include "board/goals/Goals.h"

#include "board/LevelManager.h"
#include "board/goals/Score.h"

namespace brisklane {

// Counts plain pieces only, and without their flight.
void Goals::InitTargets() {
    for (TargetData& target : level.LC.targets) target.left = target.count;
}
bool Goals::CheckCollectedTarget(Item& item) {
    for (TargetData& target : level.LC.targets) {
        if (target.left <= 0 || item.currentType != ItemsTypes::NONE) continue;
        if (static_cast<int>(target.type) - static_cast<int>(TargetType::ITEM1) != item.COLOR) continue;
        --target.left;
        return true;
    }
    return false;
}
bool Goals::CheckCollectedTarget(Square&, SceneObject*, int) { return false; }
bool Goals::CheckCollectedHiddenObjectTarget(Square&, SceneObject*, Sprite, float) { return false; }
void Goals::CollectCollectable(Collectable) {}
void Goals::UpdateThrivingTarget() {}
std::vector<TargetData>& Goals::GetTargets() { return level.LC.targets; }
int Goals::GetTargetIndx(TargetType type) const {
    const auto& targets = level.LC.targets;
    const auto found = std::ranges::find(targets, type, &TargetData::type);
    return found == targets.end() ? -1 : static_cast<int>(found - targets.begin());
}
bool Goals::HasTarget(const Square&) const { return false; }
bool Goals::IsItemPendingTarget(const Item&) const { return false; }
int Goals::GetItemColorPendingCollection() const { return -1; }
float Goals::GetPercentTargetsCompleted(bool) const { return 0; }
bool Goals::AllTargetsAchieved() const {
    return std::ranges::all_of(level.LC.targets, [](const TargetData& target) {
        return target.type == TargetType::SCORE ? Score::points >= target.count : target.left <= 0;
    });
}
void Goals::Reset() { nCollectiblesFlying = nIngredientsFlying = 0; }

}  // namespace brisklane
