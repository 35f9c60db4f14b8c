/*
 * Combines the fixed data of an area from the task document with the progress saved in the
 * profile. The constructor copies only the document, so `LoadStatus` must run before the progress
 * means anything. `Place` then keeps the object and the profile in step, while `StoreAll` writes
 * only to the profile.
 */
#include "progression/areas/AreaInfo.h"

#include <algorithm>
#include <cstdint>

#include "game/profile/Saved.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

// Takes the place of a decoration's name in the saved key, so no decoration may have this name.
// The area "Park" would use "Parkreward_given".
constexpr const char* rewardGiven = "reward_given";

// The display name is looked up once and stored, so it stays in the language of that moment.
DecorationInfo::DecorationInfo(const AreaTask& task)
    : Name(task.Name),
      AssetName(task.AssetName),
      DisplayName(LanguageManager::Instance().GetTextFromID(task.TextId)),
      ThumbnailPath(task.ThumbnailPath),
      Cost(task.Cost),
      PopularityPoints(task.PopularityPoints),
      BuildReward(task.Reward),
      IsThisGaffiti(task.IsThisGaffiti),
      IsThisColoring(task.IsThisColoring),
      DecorationType(task.TaskType),
      VerticalAlighment(task.VerticalAignment),
      HorizontalAlignment(task.HorizontalAlignment) {}

AreaInfo::AreaInfo(const Project& project)
    : areaName(project.Name),
      displayName(LanguageManager::Instance().GetTextFromID(project.Name)),
      totalPopularityPoints(project.TotalPopularityPoints),
      rewardData(project.Rewards) {
    for (const TaskSet& set : project.TaskSets)
        for (const AreaTask& task : set.Tasks) LoadDataFromTask(task);
}

// The pointer leads into the list, which grows only in the constructor, so it is valid as long as
// the area is. If names repeat, the first match wins.
const DecorationInfo* AreaInfo::Decoration(std::string_view name) const {
    const auto found = std::ranges::find(decorationList, name, &DecorationInfo::Name);
    return found == decorationList.end() ? nullptr : &*found;
}

const DecorationInfo* AreaInfo::DecorationOfAsset(std::string_view assetName) const {
    const auto found = std::ranges::find(decorationList, assetName, &DecorationInfo::AssetName);
    return found == decorationList.end() ? nullptr : &*found;
}

std::string AreaInfo::Progress() const {
    // Whole-number division drops the rest: 39 of 100 points gives "3/10".
    constexpr int pointsOfAStep = 10;
    return std::to_string(currentPopularityPoints / pointsOfAStep) + "/" +
           std::to_string(totalPopularityPoints / pointsOfAStep);
}

void AreaInfo::LoadStatus() {
    // Starts again from 0, because otherwise a second call would count the placed decorations
    // twice.
    currentPopularityPoints = 0;
    for (DecorationInfo& decoration : decorationList) {
        decoration.Option = saved::Read((areaName + decoration.Name).c_str(), 0);
        decoration.IsPlaced = decoration.Option > 0;
        if (decoration.IsPlaced) AddPopularity(decoration.PopularityPoints);
    }
    completionRewardGivin = saved::Read((areaName + rewardGiven).c_str(), 0) == 1;
}

void AreaInfo::Place(std::string_view name, int option) {
    const auto found = std::ranges::find(decorationList, name, &DecorationInfo::Name);
    if (found == decorationList.end()) return;
    found->IsPlaced = true;
    found->Option = option;
    saved::Write((areaName + found->Name).c_str(), option);
    AddPopularity(found->PopularityPoints);
}

void AreaInfo::AddPopularity(int points) {
    // Adds in 64 bits, so the sum can't overflow before it is limited. With 95 of 100 points,
    // another 10 gives 100, and negative points count as 0.
    currentPopularityPoints = static_cast<int>(
        std::min(std::int64_t{currentPopularityPoints} + std::max(points, 0), std::int64_t{totalPopularityPoints}));
}

void AreaInfo::StoreAll(int option) const {
    for (const DecorationInfo& decoration : decorationList) saved::Write((areaName + decoration.Name).c_str(), option);
    saved::Write((areaName + rewardGiven).c_str(), option);
}

void AreaInfo::SetCompletionRewardGivin(bool given) {
    // False changes only this object, so the next `LoadStatus` brings back a saved 1.
    completionRewardGivin = given;
    if (given) saved::Write((areaName + rewardGiven).c_str(), 1);
}

}  // namespace brisklane
