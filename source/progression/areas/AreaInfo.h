#pragma once

#include <string>
#include <vector>

#include "engine/core/WeakRef.h"
#include "progression/areas/TaskData.h"

namespace brisklane {

// One decoration of an area, and whether the player has built it.
struct DecorationInfo {
    explicit DecorationInfo(const AreaTask& task);

    std::string Name;
    std::string AssetName;  // its object in the mural
    std::string DisplayName;
    std::string ThumbnailPath;
    int Cost;
    int PopularityPoints;
    int BuildReward;
    bool IsThisGaffiti;
    bool IsThisColoring;
    bool IsPlaced = false;
    int Option = 0;  // as stored; 0 is not built
    eTaskType DecorationType;
    eTaskVAlignment VerticalAlighment;
    eTaskHAlignment HorizontalAlignment;

    // Sparkles once it is built.
    bool Sparkles() const { return IsThisGaffiti || IsThisColoring; }
};

// One area: what can be built there, and how far the player has come. The profile keeps each decoration under the
// area's name followed by the decoration's.
class AreaInfo : public engine::WeakRefTarget {
public:
    explicit AreaInfo(const Project& project);

    const std::string& AreaName() const { return areaName; }
    const std::string& DisplayName() const { return displayName; }
    int TotalPopularityPoints() const { return totalPopularityPoints; }
    int CurrentPopularityPoints() const { return currentPopularityPoints; }
    // As players read it, such as "3/10".
    std::string Progress() const;
    const std::vector<DecorationInfo>& DecorationList() const { return decorationList; }
    const GenericRewardData& RewardData() const { return rewardData; }
    bool CompletionRewardGivin() const { return completionRewardGivin; }
    // Only a reward that was given is stored.
    void SetCompletionRewardGivin(bool given);

    // None for an unknown name.
    const DecorationInfo* Decoration(std::string_view name) const;
    const DecorationInfo* DecorationOfAsset(std::string_view assetName) const;

    void LoadStatus();
    // Marks a decoration as built and stores that. Its points count again each time.
    void Place(std::string_view name, int option);
    // These change what is stored; LoadStatus shows it.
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
