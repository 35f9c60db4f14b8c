#pragma once

#include <vector>

#include "game/config/records/TutorialScripts.h"
#include "game/profile/FreePeriod.h"
#include "game/profile/LastingMoment.h"
#include "game/profile/Saved.h"

// The groups of the player's state.
namespace brisklane {

using SavedMoment = Saved<PastMoment>;

struct LivesSaveData {
    LastingMoment InfiniteStartTime{"InfiniteStartTime"};
    Saved<int> InfiniteDuration{"InfiniteDuration"};  // seconds since that start; 0 when no infinite lives run
    FreePeriod Infinite{"InfiniteStartTime", "InfiniteDuration"};  // reads and writes these two
    Saved<int> LivesCount{"LivesCount", 5};
    SavedMoment LivesTimeStamp{"LivesTimeStamp"};  // when the running regeneration began
};

// What happens once in a player's life.
struct UserDataBooleans {
    Saved<bool> FbLoginRewardGiven{"FbLoginRewardGiven"};
    Saved<bool> GoogleLoginRewardGiven{"GoogleLoginRewardGiven"};
    Saved<bool> AppleLoginRewardGiven{"AppleLoginRewardGiven"};
    Saved<bool> JoinClanPopupShown{"JoinClanPopupShown"};
    Saved<bool> JoinClanBonusGiven{"JoinClanBonusGiven"};
    Saved<bool> RateAppRewardGiven{"RateAppRewardGiven"};
};

// The optional tutorials that the player has seen, in that order.
class UnforcedFtueSaveData {
public:
    std::vector<eUnforcedFtueEvent> UnforcedFtueData() const;
    void Add(eUnforcedFtueEvent event);

private:
    Saved<std::string> names{"UnforcedFtueData"};
};

struct AdWatchData {
    SavedMoment LastVideoRewardCoinTimestamp{"LastVideoRewardCoinTimestamp"};
    SavedMoment LastVideoRewardBoxTimestamp{"LastVideoRewardBoxTimestamp"};
    SavedMoment LastPlusFiveTimestamp{"LastPlusFiveTimestamp"};
};

struct AdBoosterData {
    SavedMoment LastWatchTime{"LastWatchTime"};
    Saved<int> WatchCount{"WatchCount"};
};

struct DailyLoginSaveData {
    SavedMoment LastCollectedTime{"LastCollectedTime"};
    Saved<int> StreakDay{"StreakDay", 1};  // 1 to 7
};

// One kind of free advert: how many were watched on the local day of the stamp.
struct FreeAdCount {
    FreeAdCount(const char* countKey, const char* timeKey) : Count(countKey), TimeStamp(timeKey) {}

    Saved<int> Count;
    Saved<std::optional<engine::Moment>> TimeStamp;  // one that lies ahead is of another day, too

    int Today() const;
    void CountOne();
};

struct FreeAdRewards {
    FreeAdCount Coins{"FreeCoinAdCount", "FreeCoinAdTimeStamp"};
    FreeAdCount Boosters{"FreeBoostAdCount", "FreeBoostAdTimeStamp"};
};

// What the player did about a promotion of other games.
class PromoData {
    Saved<std::string> rewarded{"GamesInstallRewarded"};  // fills the list below

public:
    Saved<std::string> PromoId{"PromoId"};
    Saved<std::string> PromoStartTimeStamp{"PromoStartTimeStamp"};
    std::vector<std::string> GamesInstallRewarded;

    PromoData();
    void SaveGamesInstallRewarded();
};

}  // namespace brisklane
