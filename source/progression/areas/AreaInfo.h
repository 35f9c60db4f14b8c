#pragma once

#include <string>
#include <vector>

#include "engine/core/WeakRef.h"
#include "progression/areas/TaskData.h"

namespace brisklane {

struct DecorationInfo {
    explicit DecorationInfo(const AreaTask& task);

    std::string Name;
    std::string AssetName;  // the name of its object in the mural
    std::string DisplayName;
    std::string ThumbnailPath;
    int Cost;
    int PopularityPoints;
    int BuildReward;
    bool IsThisGaffiti;
    bool IsThisColoring;
    bool IsPlaced = false;
    int Option = 0;  // as saved; 0 if not built
    eTaskType DecorationType;
    eTaskVAlignment VerticalAlighment;
    eTaskHAlignment HorizontalAlignment;

    bool Sparkles() const { return IsThisGaffiti || IsThisColoring; }
};

// An area with its decorations and the player's progress. The profile saves each decoration under the name of the area
// followed by that of the decoration.
class AreaInfo : public engine::WeakRefTarget {
public:
    explicit AreaInfo(const Project& project);

    const std::string& AreaName() const { return areaName; }
    const std::string& DisplayName() const { return displayName; }
    int TotalPopularityPoints() const { return totalPopularityPoints; }
    int CurrentPopularityPoints() const { return currentPopularityPoints; }
    // Such as "3/10".
    std::string Progress() const;
    const std::vector<DecorationInfo>& DecorationList() const { return decorationList; }
    const GenericRewardData& RewardData() const { return rewardData; }
    bool CompletionRewardGivin() const { return completionRewardGivin; }
    // Saves the value only if it is true.
    void SetCompletionRewardGivin(bool given);

    const DecorationInfo* Decoration(std::string_view name) const;
    const DecorationInfo* DecorationOfAsset(std::string_view assetName) const;

    void LoadStatus();
    // Marks a decoration as built and saves it. Each call adds its points again.
    void Place(std::string_view name, int option);
    // `Reset` and `Complete` change only the profile. Call `LoadStatus` to update this object.
    void Reset() { StoreAll(0); }
    void Complete() { StoreAll(1); }

private:
    void LoadDataFromTask(const AreaTask& task) { decorationList.emplace_back(task); }
    void AddPopularity(int points);
    void StoreAll(int option) const;

    std::string areaName;
    std::string displayName;
    int totalPopularityPoints;
    int currentPopularityPoints = 0;
    std::vector<DecorationInfo> decorationList;
    GenericRewardData rewardData;
    bool completionRewardGivin = false;
};

}  // namespace brisklane
