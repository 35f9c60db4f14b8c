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
    // As the profile knows it.
    ClanChestEventInfo();

    // By the game's clock. Once it is over it stays so.
    bool IsEventRunning();
    bool IsTargetAchieved() const { return TargetStars > 0 && CurrentStars >= TargetStars; }
    // By the player, in this profile.
    bool IsRewardCollected() const;
    void SetRewardCollected();
    // What waits for the player.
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
