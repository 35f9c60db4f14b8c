#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "backend/wire/TeamChestRecords.h"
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
    // As the profile knows it from the last answer: enough to go on counting stars without a connection.
    ClanChestEventInfo();
    // Also keeps in the profile what is needed for that.
    static ClanChestEventInfo From(const TeamChestData& chest);

    // By the game's clock. Once it is over it stays so.
    bool IsEventRunning();
    bool IsTargetAchieved() const { return TargetStars > 0 && CurrentStars >= TargetStars; }
    // By the player, in this profile.
    bool IsRewardCollected() const;
    void SetRewardCollected();
    // What waits for the player.
    bool CanBeOpened() const { return IsTargetAchieved() && !IsRewardCollected(); }
    GenericRewardData Reward() const;

    Moment EventEndDateTime;
    std::string EventWeekId;
    std::string EventId;  // empty until the backend has told of it in this run
    std::string ClanId;   // empty without a team
    std::string ClanName;
    int CurrentStars = 0;
    int TargetStars = 0;
    std::vector<ClanChestRewardItem> RewardList;
    std::vector<ClanMemberInfo> Members;  // with their stars for the chest
    bool HideIcon = false;
    std::int64_t TimeLeft = 0;  // seconds, when IsEventRunning was last asked

private:
    bool isEventRunning = false;
};

}  // namespace brisklane
