#pragma once

#include <boost/describe/enum.hpp>

#include "engine/core/Event.h"
#include "game/BoostType.h"
#include "game/profile/UserRecords.h"

namespace brisklane {

struct BoostersCountData;

// The groups in which variants of the game are tried.
BOOST_DEFINE_ENUM_CLASS(eUserSegment, NONE, SEGMENT_A, SEGMENT_B, SEGMENT_C)

// The player's state. Values can be read everywhere; those that come with rules are changed through the operations.
class UserData {
public:
    static constexpr int DEF_COINS = 2000;
    static constexpr int DEF_SUPPLIES = 1;
    static constexpr int DEF_PREGAME_BOOSTERS = 2;
    static constexpr int DEF_INGAME_BOOSTERS = 3;
    static constexpr float DEF_AVG_PLAYTIME_SECS = 1200;
    static constexpr float DEF_AVG_SESSION_LEN_SECS = 900;

    // What saved numbers of levels and stars can be. Nobody comes so far, and sums and products of them still fit.
    static constexpr SavedRange levels{1, 1'000'000};
    static constexpr SavedRange stars{0, 1'000'000};

    Saved<std::string> PlayerName{"PlayerName"};
    Saved<int> CurrentMatchThreeLevel{"CurrentMatchThreeLevel", 1, levels};  // the next one of the main progression
    Saved<int> StarsCollected{"StarsCollected", 0, stars};                   // towards the next star box
    Saved<int> StackedStarBoxes{"StackedStarBoxes", 0, stars};               // full ones, not yet opened
    Saved<int> CoinsCount{"CoinsCount", DEF_COINS};
    Saved<int> SuppliesCount{"SuppliesCount", DEF_SUPPLIES};
    LivesSaveData Lives;
    Saved<int> FtueStagesCompleted{"FtueStagesCompleted"};      // of the tutorial in the home screens
    Saved<int> APFtueStagesCompleted{"APFtueStagesCompleted"};  // of the one in the levels
    brisklane::UserDataBooleans UserDataBooleans;
    UnforcedFtueSaveData FtueUnforced;
    brisklane::AdWatchData AdWatchData;
    SavedMoment LastDailyCoinRewardTimeStamp{"LastDailyCoinRewardTimeStamp"};
    Saved<eUserSegment> UserSegment{"UserSegment", eUserSegment::NONE};
    Saved<std::int64_t> TotalScore{"TotalScore"};
    Saved<int> TotalStars{"TotalStars"};
    std::string PlayerCountry;  // two letters, "ZZ" for none; not stored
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
    Saved<std::string> QuvoUserID{"QuvoUserID"};  // of the account to which this progress belongs
    Saved<std::string> IDFA{"IDFA"};              // by which adverts know the device
    Saved<std::string> LastPlayedLevelDifficulty{"LastPlayedLevelDifficulty"};
    Saved<int> CurrentLeagueStage{"CurrentLeagueStage", 1, levels};
    Saved<int> LeagueTrophiesCount{"LeagueTrophiesCount"};
    Saved<int> UserAge{"PlayerSelectedAge"};  // 0 until it is entered
    bool GDPRConsent() const;
    void SetGDPRConsent(bool given);

    engine::Event<> MainUIUpdateCallback;  // for the star box and the task button
    engine::Event<> OnLevelCompletion;
    engine::Event<BoostType, bool> BoosterCountUpdate;  // true: added

    // Reads the state. To be called again whenever the profile store has taken over another profile. Listeners stay.
    void Init();

    // A negative count spends; false when there is not enough.
    bool AddCoins(int count, bool dontUpdateMainUI = false, bool forceSync = false);
    bool AddSupplies(int count, bool dontUpdateMainUI = false);

    // The boosters that every player has, then the others that this one ever owned.
    std::vector<BoostersCountData> BoostersOwned() const;
    // Nothing happens for one that the game does not know.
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

    // A price as "$4.99"; throws FormatException for another.
    void AddIAPDetails(std::string_view pricePoint);
    std::string_view GetSpenderBracket() const;
    void RewardedVideoCountBump();
    void InterstitialCountBump();
    void UpdatePlayerAtrribute(float avgSession, float avgPlaytime);

    void UpdateFtueStageProgress(int stageIdx);
    void UpdateAPFtueStageProgress(int stageIdx);
    // Whether the tutorial in the home screens still runs.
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

    // The counts alone: LivesManager adds the countdowns.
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

    using ForcedTime = std::optional<engine::Moment>;  // none: now
    void VideoRewardCoinAdSeen(ForcedTime forceTimeStamp = {});
    void VideoRewardBoxAdSeen(ForcedTime forceTimeStamp = {});
    void DailyDealCoinCollected(ForcedTime forceTimeStamp = {});
    void PlusFiveAdSeen();
    void WatchedAdBooster(int count, engine::Moment watched);
    void UpdateFreeCoinsAdWatch() { FreeAdRewards.Coins.CountOne(); }
    void UpdateFreeBoosterAdWatch() { FreeAdRewards.Boosters.CountOne(); }
    bool CanGetFreeCoinsAd() const;
    bool CanGetFreeBoosterAd() const;

    void ResetDailyBonusStreak() { DailyBonusData.StreakDay = 1; }
    void DailyLoginClaimed(engine::Moment timeStamp);

private:
    Saved<std::string> gdprConsent{"GDPRConsent", "false"};
    Saved<bool> isFtueCompleted{"IsFtueCompleted"};
};

}  // namespace brisklane
