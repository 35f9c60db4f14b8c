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
    std::string RewardType;  // "Coin" or the name of a booster
    int Quantity = 0;
};

// An event in which the members of a team collect stars for a chest. Each member can open the full chest once.
class ClanChestEventInfo {
public:
    // Loads the event that is saved in the profile. If there is none, no event is running.
    ClanChestEventInfo();

    // Uses the server's time and updates `TimeLeft`. An event that has ended stays over, even if the clock is set back.
    bool IsEventRunning();
    bool IsTargetAchieved() const { return TargetStars > 0 && CurrentStars >= TargetStars; }
    bool IsRewardCollected() const;
    void SetRewardCollected();
    bool CanBeOpened() const { return IsTargetAchieved() && !IsRewardCollected(); }
    GenericRewardData Reward() const;

    std::optional<UtcTime> EventEndDateTime;
    std::string EventWeekId;
    std::string EventId;  // never set, because the backend doesn't support team chests yet
    std::string ClanId;   // empty if the player has no team
    std::string ClanName;
    int CurrentStars = 0;
    int TargetStars = 0;
    std::vector<ClanChestRewardItem> RewardList;
    std::vector<ClanMemberInfo> Members;  // `TotalStars` counts only the stars for the chest
    bool HideIcon = false;
    std::int64_t TimeLeft = 0;  // seconds, as of the last call of `IsEventRunning`
};

}  // namespace brisklane
