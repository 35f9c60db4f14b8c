#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/TeamRecords.h"
#include "engine/core/Clock.h"
#include "game/rewards/GenericRewardData.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

struct ClanChestRewardItem {
    std::string RewardType;  // "Coin" or the name of a booster
    int Quantity = 0;
};

// A week in which the members of a team collect stars for a chest. Each member can open the full chest once.
class ClanChestEventInfo {
public:
    // Loads the event that is saved in the profile, which lacks the stars. If there is none, no event is running.
    ClanChestEventInfo();
    explicit ClanChestEventInfo(const TeamChestData& chest);

    // Saves what is needed without a connection.
    void Save() const;

    // Uses the server's time if it is known, and updates `TimeLeft`. An event that has ended stays over, even if the
    // clock is set back.
    bool IsEventRunning();
    bool IsTargetAchieved() const { return TargetStars > 0 && CurrentStars >= TargetStars; }
    // True if the player has opened a chest in that week, even with another team.
    bool IsRewardCollected() const;
    void SetRewardCollected();
    bool CanBeOpened() const { return !EventWeekId.empty() && IsTargetAchieved() && !IsRewardCollected(); }
    // True if the week is over without enough stars, and the player doesn't know it yet.
    bool IsFailureNew();
    void SetFailureSeen();
    GenericRewardData Reward() const;
    std::string ProgressText() const;  // for example "101/120"

    std::optional<UtcTime> EventEndDateTime;  // by the server's clock
    std::string EventWeekId;
    std::string EventId;  // the same as `EventWeekId`, or empty if the event was loaded from the profile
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
