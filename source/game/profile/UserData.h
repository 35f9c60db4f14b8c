#pragma once

#include <boost/describe/enum.hpp>

#include "engine/core/Event.h"
#include "game/BoostType.h"
#include "game/profile/UserRecords.h"

namespace brisklane {

struct BoostersCountData;

// The groups for A/B tests.
BOOST_DEFINE_ENUM_CLASS(eUserSegment, NONE, SEGMENT_A, SEGMENT_B, SEGMENT_C)

// The player's state. You can read every value directly. To change a value, use its function if there is one, because
// it applies the rules of the game.
class UserData {
public:
    UserData();
    ~UserData();

    static constexpr int DEF_COINS = 2000;
    static constexpr int DEF_SUPPLIES = 1;
    static constexpr int DEF_PREGAME_BOOSTERS = 2;
    static constexpr int DEF_INGAME_BOOSTERS = 3;
    static constexpr float DEF_AVG_PLAYTIME_SECS = 1200;
    static constexpr float DEF_AVG_SESSION_LEN_SECS = 900;

    // The valid ranges of saved levels and stars. No player gets this far, and calculations with these numbers don't
    // overflow.
    static constexpr SavedRange levels{1, 1'000'000};
    static constexpr SavedRange stars{0, 1'000'000};

    Saved<std::string> PlayerName{"PlayerName"};
    Saved<int> CurrentMatchThreeLevel{"CurrentMatchThreeLevel", 1, levels};  // the next normal level
    Saved<int> StarsCollected{"StarsCollected", 0, stars};                   // towards the next star box
    Saved<int> StackedStarBoxes{"StackedStarBoxes", 0, stars};               // full, but not opened yet
    Saved<int> CoinsCount{"CoinsCount", DEF_COINS};
    Saved<int> SuppliesCount{"SuppliesCount", DEF_SUPPLIES};
    LivesSaveData Lives;
    Saved<int> FtueStagesCompleted{"FtueStagesCompleted"};      // tutorial on the home screens
    Saved<int> APFtueStagesCompleted{"APFtueStagesCompleted"};  // tutorial in levels
    brisklane::UserDataBooleans UserDataBooleans;
    UnforcedFtueSaveData FtueUnforced;
    brisklane::AdWatchData AdWatchData;
    SavedPastTime LastDailyCoinRewardTimeStamp{"LastDailyCoinRewardTimeStamp"};
    Saved<eUserSegment> UserSegment{"UserSegment", eUserSegment::NONE};
    Saved<std::int64_t> TotalScore{"TotalScore"};
    Saved<int> TotalStars{"TotalStars"};
    std::string PlayerCountry;  // two letters, or "ZZ" if unknown; not stored
    Saved<float> TotalIAPAmount{"TotalIAPAmount"};
    Saved<int> TotalIAPCount{"TotalIAPCount"};
    Saved<std::string> StarterPackInitTimestamp{"StarterPackInitTimestamp"};
    brisklane::AdBoosterData AdBoosterData;
    Saved<int> RewardedVideoSeen{"RewardedVideoSeen"};
    Saved<int> InterstitialSeen{"InterstitialSeen"};
    DailyLoginSaveData DailyBonusData;
    Saved<float> AvgDailyPlayTime{"AvgDailyPlayTime", DEF_AVG_PLAYTIME_SECS};     // seconds
    Saved<float> AvgSessionLength{"AvgSessionLength", DEF_AVG_SESSION_LEN_SECS};  // seconds
    Saved<std::string> GoogleUserId{"GoogleUserId"};
    Saved<std::string> AppleUserId{"AppleUserId"};
    brisklane::FreeAdRewards FreeAdRewards;
    Saved<std::string> QuvoUserID{"QuvoUserID"};  // the account that owns this profile
    Saved<std::string> IDFA{"IDFA"};              // the advertising id of the device
    Saved<std::string> LastPlayedLevelDifficulty{"LastPlayedLevelDifficulty"};
    Saved<int> CurrentLeagueStage{"CurrentLeagueStage", 1, levels};
    Saved<int> LeagueTrophiesCount{"LeagueTrophiesCount"};
    Saved<int> UserAge{"PlayerSelectedAge"};  // 0 until it is entered
    bool GDPRConsent() const;
    void SetGDPRConsent(bool given);

    engine::Event<> MainUIUpdateCallback;  // updates the star box and the task button
    engine::Event<> OnLevelCompletion;
    engine::Event<BoostType, bool> BoosterCountUpdate;  // true: added

    // Sets `PlayerCountry`. All other values come directly from the profile.
    void Init();

    // A negative count spends. Returns false if the player doesn't have enough.
    bool AddCoins(int count, bool dontUpdateMainUI = false, bool forceSync = false);
    bool AddSupplies(int count, bool dontUpdateMainUI = false);

    // Returns the boosters that every player has, followed by the others that this player has ever owned.
    std::vector<BoostersCountData> BoostersOwned() const;
    // Does nothing if BOOSTERS_CONFIG doesn't contain the booster.
    void AddBooster(BoostType boostType, int count, bool forceSync = false);
    void RemoveBooster(BoostType boostType, int count);
    int BoosterQuantity(BoostType boostType) const;
    int AllBoosterQuantity() const;

    void OnLevelComplete();
    void OnStageComplete();
    void AddStars(int count);
    void ConsumeStarBox();
    void AddToTotalStars(int levelId, int stars);
    void AddLevelScore(std::int64_t score);

    // `pricePoint` is a price like "$4.99". Throws FormatException if it's invalid.
    void AddIAPDetails(std::string_view pricePoint);
    std::string_view GetSpenderBracket() const;
    void RewardedVideoCountBump();
    void InterstitialCountBump();
    void UpdatePlayerAtrribute(float avgSession, float avgPlaytime);

    void UpdateFtueStageProgress(int stageIdx);
    void UpdateAPFtueStageProgress(int stageIdx);
    // True until the player has finished the tutorial on the home screens.
    bool IsFtueRunning();
    bool IsUnforcedFtueEventComplete(eUnforcedFtueEvent eventType) const;
    void UnforcedFtueEventComplete(eUnforcedFtueEvent eventType);

    void SetPlayerName(const std::string& name);
    void AssignGoogleUserId(const std::string& userId);
    void AssignAppleUserId(const std::string& userId);
    void AssignCountry(std::string country) { PlayerCountry = std::move(country); }
    bool IsPlayerTopTierCountry() const;
    bool IsFirstTimeUser() const;
    void ExpireStarterPack();

    // These functions only change the numbers. LivesManager also starts the countdowns.
    void DeductLive();
    void AddSingleLife();
    void AddAllLives();
    void AddInfinteLives(int duration);  // seconds
    void InfinteLivesOver();

    void FbLoginRewardGiven() { UserDataBooleans.FbLoginRewardGiven = true; }
    void GoogleLoginRewardGiven() { UserDataBooleans.GoogleLoginRewardGiven = true; }
    void AppleLoginRewardGiven() { UserDataBooleans.AppleLoginRewardGiven = true; }
    void JoinClanPopupShown() { UserDataBooleans.JoinClanPopupShown = true; }
    void JoinClanBonusGiven() { UserDataBooleans.JoinClanBonusGiven = true; }

    using ForcedTime = std::optional<engine::UtcTime>;  // no value: now
    void VideoRewardCoinAdSeen(ForcedTime forceTimeStamp = {});
    void VideoRewardBoxAdSeen(ForcedTime forceTimeStamp = {});
    void DailyDealCoinCollected(ForcedTime forceTimeStamp = {});
    void PlusFiveAdSeen();
    void WatchedAdBooster(int count, engine::UtcTime watched);
    void UpdateFreeCoinsAdWatch() { FreeAdRewards.Coins.CountOne(); }
    void UpdateFreeBoosterAdWatch() { FreeAdRewards.Boosters.CountOne(); }
    bool CanGetFreeCoinsAd() const;
    bool CanGetFreeBoosterAd() const;

    void ResetDailyBonusStreak() { DailyBonusData.StreakDay = 1; }
    void DailyLoginClaimed(engine::UtcTime timeStamp);

private:
    Saved<std::string> gdprConsent{"GDPRConsent", "false"};
    Saved<bool> isFtueCompleted{"IsFtueCompleted"};
};

}  // namespace brisklane
