/*
 * Applies the game's rules when the player's saved values change, and answers questions that are
 * derived from them. Functions that spend coins or supplies test the balance first and change
 * nothing if it's too low; after a change they may sync the pending data and raise an event for
 * the interface. Booster counts have no members of their own but are reached through a temporary
 * Saved<int> for each type. Limits and brackets are worked out from the saved values on each call,
 * so nothing has to be refreshed after a change.
 */
#include "game/profile/UserData.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <cmath>
#include <limits>
#include <numeric>

#include "engine/scene/ReadText.h"
#include "game/GameReports.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/timers/ServerTime.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

// The enumerator's name is the profile key, so renaming a BoostType would cut players off from
// their saved count.
Saved<int> OwnedCount(BoostType type) {
    return Saved<int>(boost::describe::enum_to_string(type, ""), BoostKindOf(type).StartCount);
}

// Clamps before the cast, so 3,000,000,000 becomes 2,147,483,647 instead of wrapping to a negative
// number.
int ClampToInt(std::int64_t number) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(number, Limits::min(), Limits::max()));
}

// A negative count spends, which is only possible if the player owns enough.
bool CanAdd(int owned, int count) { return count >= 0 || std::int64_t{owned} + count >= 0; }

void SyncPendingData() { CustomDataManager::Instance()->SyncPendingData(); }

}  // namespace

UserData::UserData() = default;
UserData::~UserData() = default;

void UserData::Init() { PlayerCountry = Utility::GetCountryCode(); }

// The comparison ignores case, because the default is "false" while SetGDPRConsent writes "True"
// or "False". Any other text is logged and counts as no consent.
bool UserData::GDPRConsent() const {
    const std::string text = gdprConsent;
    if (boost::iequals(text, "true")) return true;
    if (!boost::iequals(text, "false")) saved::LogUnreadable("GDPRConsent", text);
    return false;
}
void UserData::SetGDPRConsent(bool given) { gdprConsent = given ? "True" : "False"; }

bool UserData::AddCoins(int count, bool dontUpdateMainUI, bool forceSync) {
    // With 100 coins, a count of -100 passes and leaves 0, but -101 returns here before anything
    // is changed or announced.
    if (!CanAdd(CoinsCount, count)) return false;
    CoinsCount.Add(count);
    if (forceSync) SyncPendingData();
    if (!dontUpdateMainUI) MainUIUpdateCallback();
    return true;
}

bool UserData::AddSupplies(int count, bool dontUpdateMainUI) {
    if (!CanAdd(SuppliesCount, count)) return false;
    SuppliesCount.Add(count);
    // Adding 0 leaves nothing to sync, but the interface is still told below.
    if (count != 0) SyncPendingData();
    if (!dontUpdateMainUI) MainUIUpdateCallback();
    return true;
}

std::vector<BoostersCountData> UserData::BoostersOwned() const {
    std::vector<BoostersCountData> owned;
    for (const BoostKind& kind : BoostKinds())
        if (kind.StartCount > 0) owned.push_back({kind.Type, OwnedCount(kind.Type)});
    // Boosters without a start count are listed only if the profile has their key, which is the
    // same name that OwnedCount uses. One that has been used up therefore stays in the list with a
    // count of 0.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<BoostType>>([&](auto type) {
        if (BoostKindOf(type.value).StartCount == 0 && CustomDataManager::Instance()->HasKey(type.name))
            owned.push_back({type.value, OwnedCount(type.value)});
    });
    return owned;
}

void UserData::AddBooster(BoostType boostType, int count, bool forceSync) {
    if (!LoadedGameConfigurations::Instance().boosterConfig->Find(boostType)) return;
    OwnedCount(boostType).Add(count);
    if (forceSync) SyncPendingData();
    // Raised after the count has changed, so a listener that asks for BoosterQuantity gets the new
    // number.
    BoosterCountUpdate(boostType, true);
}

void UserData::RemoveBooster(BoostType boostType, int count) {
    const std::vector<BoostersCountData> owned = BoostersOwned();
    const auto entry = std::ranges::find(owned, boostType, &BoostersCountData::BoosterType);
    if (entry == owned.end()) return;
    // If the player owns fewer than `count`, none are taken, but the event below is still raised.
    // Only a type that isn't in BoostersOwned() ends the call without an event.
    if (entry->Count >= count) {
        OwnedCount(boostType).Add(-count);
        SyncPendingData();
    }
    BoosterCountUpdate(boostType, false);
}

int UserData::BoosterQuantity(BoostType boostType) const { return OwnedCount(boostType); }

int UserData::AllBoosterQuantity() const {
    const std::vector<BoostersCountData> owned = BoostersOwned();
    // The sum has 64 bits, so that several large counts can't overflow before the result is
    // clamped.
    const auto sum = std::accumulate(owned.begin(), owned.end(), std::int64_t{0},
                                     [](auto sum, const BoostersCountData& entry) { return sum + entry.Count; });
    return ClampToInt(sum);
}

void UserData::OnLevelComplete() {
    CurrentMatchThreeLevel.Add(1);
    // Comes after the increment, so listeners read the next level. OnStageComplete raises the same
    // event, which has no argument to tell the two apart.
    OnLevelCompletion();
}

void UserData::OnStageComplete() {
    CurrentLeagueStage.Add(1);
    OnLevelCompletion();
}

// Adds at most one box per call. The remaining stars count towards the next one.
void UserData::AddStars(int count) {
    const int boxSize = Rewards().StarBoxStarCount;
    // For example, with a box size of 20, 18 collected stars and 5 new ones: 23 >= 20 fills a box,
    // and adding 5 - 20 = -15 leaves 3 stars.
    const bool full = std::int64_t{StarsCollected} + count >= boxSize;
    if (full) {
        StackedStarBoxes.Add(1);
        // At this point the box is counted, but StarsCollected still has its old value. The call
        // at the end follows the new star count.
        MainUIUpdateCallback();
    }
    StarsCollected.Add(full ? count - boxSize : count);
    MainUIUpdateCallback();
}

void UserData::ConsumeStarBox() {
    if (StackedStarBoxes <= 0) return;
    StackedStarBoxes.Add(-1);
    MainUIUpdateCallback();
}

// Older versions didn't count the total. If it's missing, assume three stars for each earlier level.
void UserData::AddToTotalStars(int levelId, int stars) {
    // At level 1, a total of 0 is correct, so nothing is assumed. For level 11 with 2 stars and no
    // total, the result is 3 * 10 + 2 = 32.
    const bool unknown = levelId > 1 && TotalStars == 0;
    TotalStars.Add(unknown ? ClampToInt(3 * std::int64_t{levelId - 1} + stars) : stars);
}

void UserData::AddLevelScore(std::int64_t score) {
    const int level = CurrentMatchThreeLevel;
    // Older versions didn't count the total. If it's missing, assume 1000 points for each earlier level.
    constexpr int afterFirstWin = 2;
    // At level 2, a total of 0 is normal, because no score has been added before the first win. At
    // level 5 without a total, the sum starts at 1000 * 4 = 4000, and `score` is added to that.
    if (level > afterFirstWin && TotalScore == 0) TotalScore = 1000 * std::int64_t{level - 1};
    TotalScore.Add(score);
}

void UserData::AddIAPDetails(std::string_view pricePoint) {
    std::string price(pricePoint);
    // Commas are taken as thousands separators: "$1,299.99" becomes "1299.99". The price must
    // therefore have a decimal point.
    std::erase_if(price, [](char sign) { return sign == '$' || sign == ','; });
    // An invalid price throws here, before the amount or the number of purchases has changed.
    const double amount = std::nearbyint(ReadNumber(price) * 100) / 100;  // rounds halves to the even digit
    TotalIAPAmount = static_cast<float>(TotalIAPAmount + amount);
    TotalIAPCount.Add(1);
}

std::string_view UserData::GetSpenderBracket() const {
    const float amount = TotalIAPAmount;
    // The upper limits belong to the lower bracket: exactly 100 is medium and exactly 10 is low.
    // Amounts below 1 count as not spending.
    if (amount > 100) return "high_spender";
    if (amount > 10) return "medium_spender";
    return amount >= 1 ? "low_spender" : "non_spender";
}

void UserData::RewardedVideoCountBump() { RewardedVideoSeen.Add(1); }
void UserData::InterstitialCountBump() { InterstitialSeen.Add(1); }

void UserData::UpdatePlayerAtrribute(float avgSession, float avgPlaytime) {
    AvgSessionLength = avgSession;
    AvgDailyPlayTime = avgPlaytime;
}

void UserData::UpdateFtueStageProgress(int stageIdx) {
    FtueStagesCompleted = stageIdx;
    SyncPendingData();
}
void UserData::UpdateAPFtueStageProgress(int stageIdx) { APFtueStagesCompleted = stageIdx; }

bool UserData::IsFtueRunning() {
    // Once completion is saved, the answer stays false even if the configuration gets more stages
    // later. This also keeps the event below from being reported again.
    if (isFtueCompleted) return false;
    const auto& stages = LoadedGameConfigurations::Instance().ftueConfig->StagesData;
    if (FtueStagesCompleted < static_cast<int>(stages.size())) return true;
    isFtueCompleted = true;
    GameReports::SocialAppEvent("Tutorial Complete");
    return false;
}

bool UserData::IsUnforcedFtueEventComplete(eUnforcedFtueEvent eventType) const {
    const std::vector<eUnforcedFtueEvent> seen = FtueUnforced.UnforcedFtueData();
    return std::ranges::find(seen, eventType) != seen.end();
}
void UserData::UnforcedFtueEventComplete(eUnforcedFtueEvent eventType) {
    // FtueUnforced.Add appends without looking for duplicates, so this check keeps each event in
    // the list once.
    if (!IsUnforcedFtueEventComplete(eventType)) FtueUnforced.Add(eventType);
}

void UserData::SetPlayerName(const std::string& name) {
    PlayerName = name;
    SyncPendingData();  // the player may close the game right after this
    ProfileBackend::Get().UpdatePlayerName(name, PlayerCountry);
}

void UserData::AssignGoogleUserId(const std::string& userId) {
    // An empty id is ignored, so it can't erase one that is already saved.
    if (userId.empty()) return;
    GoogleUserId = userId;
    SyncPendingData();
}
void UserData::AssignAppleUserId(const std::string& userId) {
    if (userId.empty()) return;
    AppleUserId = userId;
    SyncPendingData();
}

bool UserData::IsPlayerTopTierCountry() const { return Miscellaneous().IsTopTierCountry(PlayerCountry); }
bool UserData::IsFirstTimeUser() const {
    // Judged by the values alone: a new player who has spent or earned coins no longer counts,
    // even at level 1.
    return CoinsCount == DEF_COINS && CurrentMatchThreeLevel == 1 && FtueStagesCompleted == 0;
}
void UserData::ExpireStarterPack() {
    if (!StarterPackInitTimestamp.Get().empty()) StarterPackInitTimestamp = "";
}

void UserData::DeductLive() {
    if (Lives.LivesCount <= 0) return;
    Lives.LivesCount.Add(-1);
    // Starts the countdown only if none is running. Otherwise each further lost life would restart
    // the wait for the next one.
    if (!Lives.LivesTimeStamp.Get()) Lives.LivesTimeStamp = Clock::UtcNow();
}
void UserData::AddSingleLife() { Lives.LivesCount.Add(1); }
void UserData::AddAllLives() {
    Lives.LivesCount = LivesManager::MaxLives();
    // With all lives restored there is nothing to wait for. If the old time stayed, DeductLive
    // wouldn't start a new countdown.
    Lives.LivesTimeStamp = std::nullopt;
}
void UserData::AddInfinteLives(int duration) { Lives.Infinite.Add(duration); }
void UserData::InfinteLivesOver() { Lives.Infinite.Finish(); }

void UserData::VideoRewardCoinAdSeen(ForcedTime forceTimeStamp) {
    // The argument of value_or is evaluated first, so the server time is requested even if a time
    // was passed.
    AdWatchData.LastVideoRewardCoinTimestamp = forceTimeStamp.value_or(ServerTime::GetServerUTCTime());
}
void UserData::VideoRewardBoxAdSeen(ForcedTime forceTimeStamp) {
    AdWatchData.LastVideoRewardBoxTimestamp = forceTimeStamp.value_or(ServerTime::GetServerUTCTime());
}
void UserData::DailyDealCoinCollected(ForcedTime forceTimeStamp) {
    LastDailyCoinRewardTimeStamp = forceTimeStamp.value_or(ServerTime::GetServerUTCTime());
}
void UserData::PlusFiveAdSeen() { AdWatchData.LastPlusFiveTimestamp = ServerTime::GetServerUTCTime(); }
void UserData::WatchedAdBooster(int count, UtcTime watched) {
    AdBoosterData.LastWatchTime = watched;
    AdBoosterData.WatchCount = count;
}

bool UserData::CanGetFreeCoinsAd() const {
    const RewardsData& rewards = Rewards();
    // Today() counts the ads already watched, so a cap of 3 allows another one at 0, 1 or 2.
    return FreeAdRewards.Coins.Today() <
           (IsPlayerTopTierCountry() ? rewards.TopTAdWatchFreeCoinsCap : rewards.AdWatchFreeCoinsCap);
}
bool UserData::CanGetFreeBoosterAd() const {
    const RewardsData& rewards = Rewards();
    return FreeAdRewards.Boosters.Today() <
           (IsPlayerTopTierCountry() ? rewards.TopTFreeBoosterCap : rewards.FreeBoosterCap);
}

void UserData::DailyLoginClaimed(UtcTime timeStamp) {
    const int day = DailyBonusData.StreakDay;
    // Day 6 leads to 7, and day 7 back to 1. Missed days aren't checked here;
    // ResetDailyBonusStreak is the function that restarts the streak.
    DailyBonusData.StreakDay = day >= 7 ? 1 : day + 1;
    DailyBonusData.LastCollectedTime = timeStamp;
}

}  // namespace brisklane
