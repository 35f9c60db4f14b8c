#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "game/rewards/GenericRewardData.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

struct ClanChestRewardItem {
    std::string RewardType;  // "Coin" or a booster's name
    int Quantity = 0;
};

// The event in which the members of a team win stars for a chest, which then opens for each of them once.
class ClanChestEventInfo {
public:
    // The event that the profile names; without one, none runs.
    ClanChestEventInfo();

    // Judged by the game's clock. An event that is over stays over.
    bool IsEventRunning();
    bool IsTargetAchieved() const { return TargetStars > 0 && CurrentStars >= TargetStars; }
    // Whether the player has opened the chest, as this profile knows.
    bool IsRewardCollected() const;
    void SetRewardCollected();
    // The chest is full and waits for the player.
    bool CanBeOpened() const { return IsTargetAchieved() && !IsRewardCollected(); }
    GenericRewardData Reward() const;

    std::optional<Moment> EventEndDateTime;  // none while no event runs
    std::string EventWeekId;
    std::string EventId;  // empty while none is known
    std::string ClanId;   // empty without a team
    std::string ClanName;
    int CurrentStars = 0;
    int TargetStars = 0;
    std::vector<ClanChestRewardItem> RewardList;
    std::vector<ClanMemberInfo> Members;  // with their stars for the chest
    bool HideIcon = false;
    std::int64_t TimeLeft = 0;  // seconds, when IsEventRunning was last asked
};

}  // namespace brisklane
