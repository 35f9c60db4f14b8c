#pragma once

#include <vector>

#include "game/config/records/TutorialScripts.h"
#include "game/profile/ClockAdjustedTime.h"
#include "game/profile/FreePeriod.h"
#include "game/profile/Saved.h"

// The parts of UserData.
namespace brisklane {

using SavedPastTime = Saved<PastTime>;

struct LivesSaveData {
    ClockAdjustedTime InfiniteStartTime{"InfiniteStartTime"};
    Saved<int> InfiniteDuration{"InfiniteDuration"};               // seconds since InfiniteStartTime; 0 if not active
    FreePeriod Infinite{"InfiniteStartTime", "InfiniteDuration"};  // shares its keys with two other members
    Saved<int> LivesCount{"LivesCount", 5};
    SavedPastTime LivesTimeStamp{"LivesTimeStamp"};  // the start of the current countdown
};

// Things that happen only once per player.
struct UserDataBooleans {
    Saved<bool> FbLoginRewardGiven{"FbLoginRewardGiven"};
    Saved<bool> GoogleLoginRewardGiven{"GoogleLoginRewardGiven"};
    Saved<bool> AppleLoginRewardGiven{"AppleLoginRewardGiven"};
    Saved<bool> JoinClanPopupShown{"JoinClanPopupShown"};
    Saved<bool> JoinClanBonusGiven{"JoinClanBonusGiven"};
    Saved<bool> RateAppRewardGiven{"RateAppRewardGiven"};
};

// The optional tutorials that the player has seen, oldest first.
class UnforcedFtueSaveData {
public:
    std::vector<eUnforcedFtueEvent> UnforcedFtueData() const;
    void Add(eUnforcedFtueEvent event);

private:
    Saved<std::string> names{"UnforcedFtueData"};
};

struct AdWatchData {
    SavedPastTime LastVideoRewardCoinTimestamp{"LastVideoRewardCoinTimestamp"};
    SavedPastTime LastVideoRewardBoxTimestamp{"LastVideoRewardBoxTimestamp"};
    SavedPastTime LastPlusFiveTimestamp{"LastPlusFiveTimestamp"};
};

struct AdBoosterData {
    SavedPastTime LastWatchTime{"LastWatchTime"};
    Saved<int> WatchCount{"WatchCount"};
};

struct DailyLoginSaveData {
    SavedPastTime LastCollectedTime{"LastCollectedTime"};
    Saved<int> StreakDay{"StreakDay", 1};  // 1 to 7
};

// The number of ads that the player has watched today (local time) for one kind of reward.
struct FreeAdCount {
    FreeAdCount(const char* countKey, const char* timeKey) : Count(countKey), TimeStamp(timeKey) {}

    Saved<int> Count;
    Saved<std::optional<engine::UtcTime>> TimeStamp;  // a time in the future counts as another day

    int Today() const;
    void CountOne();
};

struct FreeAdRewards {
    FreeAdCount Coins{"FreeCoinAdCount", "FreeCoinAdTimeStamp"};
    FreeAdCount Boosters{"FreeBoostAdCount", "FreeBoostAdTimeStamp"};
};

// The player's progress in a campaign that promotes other games.
class PromoData {
    Saved<std::string> rewarded{"GamesInstallRewarded"};  // declared first, because it fills the list below

public:
    Saved<std::string> PromoId{"PromoId"};
    Saved<std::string> PromoStartTimeStamp{"PromoStartTimeStamp"};
    std::vector<std::string> GamesInstallRewarded;

    PromoData();
    void SaveGamesInstallRewarded();
};

}  // namespace brisklane
