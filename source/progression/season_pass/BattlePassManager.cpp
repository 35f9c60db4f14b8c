#include "progression/season_pass/BattlePassManager.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "game_data/AssetBundleManager.h"
#include "progression/MergeRewards.h"
#include "progression/StepProgress.h"
#include "progression/season_pass/PiggyBank.h"
#include "progression/season_pass/SeasonWindow.h"

namespace brisklane {

namespace {

// A season that ended before was begun by a clock that nobody had set yet.
constexpr LocalMoment firstSeason = std::chrono::local_days(std::chrono::year(2020) / 1 / 1);

const std::string PENDING_IAP_KEY = "BattlePassIAPPendingId";

UserData& Player() { return LocalDataManager::Instance().UserData; }

// The tier that a saved text means; none when the document has no such tier any more.
const BattlePassTierData* FindTier(const std::vector<BattlePassTierData>& tiers, const std::string& text) {
    for (int tier = 0; const BattlePassTierData& data : tiers)
        if (std::to_string(tier++) == text) return &data;
    return nullptr;
}

}  // namespace

const BattlePassConfigData& BattlePassManager::ConfigData() const {
    static const BattlePassConfigData none;
    const auto& config = LoadedGameConfigurations::Instance().corvanePassConfig;
    return config ? *config : none;
}

const std::vector<BattlePassTierData>& BattlePassManager::Tiers() const {
    static const std::vector<BattlePassTierData> none;
    const std::vector<BattlePassData>& sets = ConfigData().BattlePassData;
    if (sets.empty()) return none;
    const int last = static_cast<int>(sets.size()) - 1;
    return sets[static_cast<std::size_t>(std::clamp(dataTargetIndex.Get(), 0, last))].Data;
}

// --- the bundle

std::string BattlePassManager::BundleAddress() const {
    const std::vector<std::string>& addresses = ConfigData().AndroidAssetURLs;
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(Utility::PstNow()));
    const std::size_t month = static_cast<unsigned>(today.month()) - 1;
    return month < addresses.size() && !addresses[month].empty() ? addresses[month]
                                                                 : ConfigData().DefaultAndroidAssetURL;
}

Task<> BattlePassManager::LoadBundle() {
    const std::string address = BundleAddress();
    const bool isSame = address == std::exchange(bundleAddress, address);
    if (isSame && Bundle()) return FinishedTask();
    if (!isSame || !loading || loading->IsDone()) {
        ticketIcon = {};
        loading = AssetBundleManager::Instance().LoadBattlePassAssetBundle(address);
    }
    return *loading;
}

const Ref<Bundle>& BattlePassManager::Bundle() const { return AssetBundleManager::Instance().BattlePassBundle(); }

const Sprite& BattlePassManager::TicketIcon() {
    if (!ticketIcon && Bundle())
        if (const std::string* picture = Bundle()->File("icon_ticket.png")) ticketIcon = Sprite::FromImage(*picture);
    return ticketIcon;
}

// --- from its start to its end

SeasonWindow BattlePassManager::SeasonOfNow() const {
    return SeasonWindow::At(Utility::PstNow(), ConfigData().Duration);
}

std::string BattlePassManager::EventId() const {
    if (wasStarted) return eventId;
    const SeasonWindow season = SeasonOfNow();
    return season.id == previousEventId.Get() && !window.WasLeft(season.end) ? "" : season.id;
}

bool BattlePassManager::IsTimeUp() const { return Utility::PstNow() > EndTime() && !GoesOnIn(SeasonOfNow()); }

bool BattlePassManager::CheckActivePass() {
    if (Player().CurrentMatchThreeLevel < ConfigData().UnlockLevel || EventId().empty() || !Bundle()) {
        if (isBattlePassActive) ClearData();
        return false;
    }
    wasStarted ? FollowClock() : Start();
    isBattlePassActive = true;
    LivesManager::SetPremiumPass(isPremiumPassActivated);
    return currentTierIndex == 1 && collectedTarget == 0 && PendingCollectedTarget == 0 &&
           PendingRewardToCollect() == 1;
}

void BattlePassManager::Start() {
    const SeasonWindow season = SeasonOfNow();
    if (window.WasLeft(season.end)) return ReturnTo(season);
    const SavedTogether start;
    wasStarted = true;
    eventId = season.id;
    window.MoveEnd(season.end);
    dataTargetIndex = Player().IsPlayerTopTierCountry() ? 0 : 1;
    currentTierIndex = 1;
    collectedTarget = PendingCollectedTarget = bonusPiggyBalance = 0;
    premium.pending.Clear();
    free.pending.Clear();
    free.pending.Add("0");
}

void BattlePassManager::EndActivePass() {
    if (!wasStarted) return;
    const SavedTogether end;
    previousEventId = eventId;
    if (IsTimeUp())
        window.Leave();
    else
        window.MoveEnd({});
    eventId = "";
    wasStarted = isPremiumPassActivated = isPiggyCollected = false;
    currentTierIndex = collectedTarget = PendingCollectedTarget = bonusPiggyBalance = 0;
    ticketDoublerEndTime = std::nullopt;
    claimedTeamRewards.Clear();
    movedFrom.Clear();
    ClearData();
}

void BattlePassManager::EndIn(std::chrono::seconds time) {
    if (wasStarted) window.MoveEnd(Utility::PstNow() + time);
}

// --- when the clock was wrong

bool BattlePassManager::GoesOnIn(const SeasonWindow& season) const {
    return !season.id.empty() && season.id != eventId.Get() &&
           (window.WasLeft(season.end) || movedFrom.Contains(season.id) || EndTime() < firstSeason);
}

void BattlePassManager::FollowClock() {
    const SeasonWindow season = SeasonOfNow();
    if (season.id.empty() || season.id == eventId.Get()) return;
    if (window.WasLeft(season.end))
        ReturnTo(season);
    else if (window.IsYetToCome() || GoesOnIn(season))
        MoveTo(season);
}

// The same tickets, rewards and purchase, at another time.
void BattlePassManager::MoveTo(const SeasonWindow& season) {
    const SavedTogether move;
    movedFrom.Remove(season.id);
    if (!movedFrom.Contains(eventId)) movedFrom.Add(eventId);
    eventId = season.id;
    window.MoveEnd(season.end);
}

// The season had ended too early. What was won and bought in the one that took its place is the player's, too.
void BattlePassManager::ReturnTo(const SeasonWindow& season) {
    const SavedTogether back;
    const bool isPaid = isPremiumPassActivated;
    GrantReward(MergeRewards(TakeAllPendingRewards()));
    window.Enter(season.end);
    // Its end has emptied the bank, which goes on unless it was full.
    if (isPiggyCollected && !IsPiggyFull()) {
        isPiggyCollected = false;
        bonusPiggyBalance = 0;
    }
    if (isPaid) OpenPremiumPass();
}

void BattlePassManager::ClearData() {
    if (std::exchange(isBattlePassActive, false)) LivesManager::SetPremiumPass(false);
}

// --- tickets

int BattlePassManager::Target() const {
    return IsBonusTier() ? ConfigData().BonusTierTarget
                         : Tiers()[static_cast<std::size_t>(std::max(0, currentTierIndex.Get()))].Target;
}

void BattlePassManager::CollectFromLevel() {
    if (!isBattlePassActive) return;
    PendingCollectedTarget =
        std::max(1, MetaIngameDataBridge.DifficultyMultipler) * (IsTicketDoublerActivated() ? 2 : 1);
}

int BattlePassManager::UpdateCollectedTarget() {
    if (PendingCollectedTarget <= 0) return 0;
    std::vector<int> targets;
    for (const BattlePassTierData& tier : Tiers()) targets.push_back(tier.Target);
    const int before = std::max(1, currentTierIndex.Get());
    StepProgress tiers{before, collectedTarget, PendingCollectedTarget};
    tiers.Fill(targets);
    PiggyBank bank{bonusPiggyBalance, tiers.collected, tiers.pending};
    const BattlePassConfigData& config = ConfigData();
    const int bars = bank.Fill({config.BonusTierTarget, config.ConversionRate, config.BonusCoinsTarget});

    const SavedTogether together;
    for (int tier = before; tier < tiers.step; ++tier) {
        free.pending.Add(std::to_string(tier));
        if (isPremiumPassActivated) premium.pending.Add(std::to_string(tier));
    }
    currentTierIndex = tiers.step;
    collectedTarget = bank.collected;
    PendingCollectedTarget = bank.pending;
    bonusPiggyBalance = bank.balance;
    return tiers.step - before + bars;
}

// A wrong clock may have put its end far ahead.
bool BattlePassManager::IsTicketDoublerActivated() const {
    const Moment now = Clock::UtcNow(), end = TicketDoublerEndTime();
    return now < end && end <= now + std::chrono::seconds(ConfigData().TicketDoublerAdDuration);
}

void BattlePassManager::ActivateTicketDoubler() {
    const SavedTogether watched;
    ticketDoublerEndTime = Clock::UtcNow() + std::chrono::seconds(ConfigData().TicketDoublerAdDuration);
}

void BattlePassManager::DoubleTickets() {
    const SavedTogether together;
    ActivateTicketDoubler();
    PendingCollectedTarget.Add(PendingCollectedTarget);
}

// --- rewards

int BattlePassManager::PendingRewardToCollect() const {
    return static_cast<int>(free.pending.Items().size() + premium.pending.Items().size());
}

void BattlePassManager::ReportReward(const PassTrack& track, int tier) const {
    CustomAnalyticsEvent::LogFreeItemAnalytics(Tiers()[static_cast<std::size_t>(tier)].*track.reward,
                                               Format("{0}_{1}_{2}", EventId(), tier, track.name), 0);
}

bool BattlePassManager::Claim(PassTrack& track, int tier) {
    const BattlePassTierData* data = FindTier(Tiers(), std::to_string(tier));
    if (!data) return false;
    {
        const SavedTogether claim;
        if (!track.pending.Remove(std::to_string(tier))) return false;
        GrantReward(MergeRewards({data->*track.reward}));
    }
    ReportReward(track, tier);
    return true;
}

std::vector<GenericRewardData> BattlePassManager::TakeAllPendingRewards() {
    std::vector<GenericRewardData> rewards;
    for (PassTrack* track : {&free, &premium}) {
        for (const std::string& tier : track->pending.Items()) {
            const BattlePassTierData* data = FindTier(Tiers(), tier);
            if (!data) continue;
            rewards.push_back(data->*track->reward);
            ReportReward(*track, static_cast<int>(data - Tiers().data()));
        }
        track->pending.Clear();
    }
    return rewards;
}

std::optional<GenericRewardData> BattlePassManager::TakePiggyBank() {
    if (!isPremiumPassActivated || isPiggyCollected || bonusPiggyBalance <= 0) return std::nullopt;
    isPiggyCollected = true;
    const GenericRewardData coins{.CoinReward = bonusPiggyBalance};
    CustomAnalyticsEvent::LogFreeItemAnalytics(coins, EventId() + "_piggy", 0);
    return coins;
}

// --- the premium pass

std::string BattlePassManager::IAPProductId() const {
    return dataTargetIndex == 0 ? ConfigData().TopTierIAPAndroid : ConfigData().RestTierIAPAndroid;
}

void BattlePassManager::ActivatePremiumPass(const std::string& transactionId) {
    QuvoBattlePassAPIManager::Instance().UpdateBattlePass({.transactionId = transactionId}, [](bool accepted) {
        if (!accepted) LogInfo("UpdateBattlePass failed");
    });
    if (isPremiumPassActivated) return;

    const SavedTogether together;
    OpenPremiumPass();
    LivesManager::SetPremiumPass(true);
    if (LivesManager::Instance())
        LivesManager::Instance()->CompleteLives();
    else
        Player().AddAllLives();
}

void BattlePassManager::OpenPremiumPass() {
    if (isPremiumPassActivated) return;
    isPremiumPassActivated = true;
    // What was completed until now; the first tier has nothing for sale.
    const int completed = std::min<int>(currentTierIndex, static_cast<int>(std::ssize(Tiers())));
    for (int tier = 1; tier < completed; ++tier) premium.pending.Add(std::to_string(tier));
}

void BattlePassManager::StorePendingPurchase(const std::string& productId) {
    Preferences::SetInt(PENDING_IAP_KEY + productId, 1);
    Preferences::Save();
}
bool BattlePassManager::CheckPendingPurchase(const std::string& productId) {
    return Preferences::Has(PENDING_IAP_KEY + productId);
}
void BattlePassManager::DeletePendingPurchase(const std::string& productId) {
    Preferences::Delete(PENDING_IAP_KEY + productId);
}

void BattlePassManager::AddClaimedTeamRewardId(const std::string& id) {
    if (!CheckClaimedTeamReward(id)) claimedTeamRewards.Add(id);
}

}  // namespace brisklane
