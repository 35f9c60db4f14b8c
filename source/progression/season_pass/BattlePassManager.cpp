/*
 * Turns tickets into completed tiers and then into coins in a piggy bank, and pays out both.
 * CollectFromLevel() stores tickets as pending; UpdateCollectedTarget() applies them and queues
 * each completed tier by its index until Claim() grants its reward. UpdateCollectedTarget() and
 * TakePiggyBank() run UpdateRound() first, but ApplyPending() and EmptyBank() behind them don't,
 * because they also settle a season that is closing. Close() reads the season's saved fields, so
 * it must come before Clear() erases them and Begin() sets up a season.
 */
#include "progression/season_pass/BattlePassManager.h"

#include <algorithm>

#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "board/LevelManager.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "game/MetaIngameDataBridge.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "game_data/AssetBundleManager.h"
#include "progression/MergeRewards.h"
#include "progression/StepProgress.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"
#include "progression/season_pass/PiggyBank.h"
#include "progression/season_pass/SeasonWindow.h"

namespace brisklane {

namespace {

// Only logs mistakes in the document and rejects nothing, so the code below still has to cope with
// missing sets, tiers and durations.
const DocumentCheck check("CORVANE_PASS_CONFIG", [] {
    if (SeasonWindow::At(Utility::PstNow(), corvanePassConfig->Duration).id.empty())
        LogWarning("a season must last 30, 7 or 1 days, not {}", corvanePassConfig->Duration);
    if (corvanePassConfig->BattlePassData.size() != 2)
        LogWarning("expected two sets of tiers: for top-tier countries and for all others");
    for (const BattlePassData& set : corvanePassConfig->BattlePassData) {
        if (set.Data.empty()) LogWarning("the set \"{}\" has no tiers", set.TargetType);
        for (const BattlePassTierData& tier : set.Data)
            if (tier.Target < 1 && &tier != &set.Data.front()) LogWarning("tier {} has no ticket target", tier.Tier);
    }
});

// The function puts off creating the manager until somebody asks for the event.
const NamedEvent named("SeasonPass", []() -> RecurringEvent& { return BattlePassManager::Instance(); });

// A level gives at least one ticket, even if its multiplier is 0.
int TicketsOfLevel() { return std::max(1, MetaIngameDataBridge::Instance().DifficultyMultipler); }

// Finds a tier by its saved index. Returns `nullptr` if the document no longer has that tier.
const BattlePassTierData* FindTier(const std::vector<BattlePassTierData>& tiers, const std::string& text) {
    // Compares text instead of parsing it, so a damaged entry matches no tier and can't throw.
    for (int tier = 0; const BattlePassTierData& data : tiers)
        if (std::to_string(tier++) == text) return &data;
    return nullptr;
}

// Takes the id by value, because the coroutine may outlive the caller's string.
Task<> ReportPurchase(std::string transactionId) {
    const bool accepted =
        AWAIT(QuvoBattlePassAPIManager::Instance().UpdateBattlePass({.transactionId = transactionId}));
    if (!accepted) LogInfo("UpdateBattlePass failed");
}

}  // namespace

const BattlePassConfigData& BattlePassManager::ConfigData() const {
    // Static, because callers keep references into the result. Until the document is loaded they
    // see the default values.
    static const BattlePassConfigData none;
    const auto& config = corvanePassConfig;
    return config ? *config : none;
}

const std::vector<BattlePassTierData>& BattlePassManager::Tiers() const {
    static const std::vector<BattlePassTierData> none;
    // Set only while HasRound() settles rewards under the old terms. Everything that reads tiers
    // then follows along.
    if (replacedTiers) return *replacedTiers;
    const std::vector<BattlePassData>& sets = ConfigData().BattlePassData;
    if (sets.empty()) return none;
    // The saved index may exceed a shorter document: index 1 with a single set falls back to set
    // 0.
    const int last = static_cast<int>(sets.size()) - 1;
    return sets[static_cast<std::size_t>(std::clamp(dataTargetIndex.Get(), 0, last))].Data;
}

// --- the bundle

std::string BattlePassManager::BundleAddress() const {
    const std::vector<std::string>& addresses = ConfigData().AndroidAssetURLs;
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(Utility::PstNow()));
    // Months count from 1 and the list from 0, so March reads entry 2.
    const std::size_t month = static_cast<unsigned>(today.month()) - 1;
    return month < addresses.size() && !addresses[month].empty() ? addresses[month]
                                                                 : ConfigData().DefaultAndroidAssetURL;
}

Task<> BattlePassManager::LoadBundle() {
    const std::string address = BundleAddress();
    // Remembers the new address and compares it with the old one in one step.
    const bool isSame = address == std::exchange(bundleAddress, address);
    if (isSame && Bundle()) return FinishedTask();
    // A running download of the same address is shared. One that is done without leaving a bundle
    // is started again.
    if (!isSame || !loading || loading->IsDone()) {
        // emplace() never replaces an entry, so pictures of the previous bundle would otherwise
        // stay in use.
        pictures.clear();
        loading = AssetBundleManager::Instance().LoadBattlePassAssetBundle(address);
        loading->WhenDone([this] { DecodePictures(); });
    }
    return *loading;
}

const WeakRef<Bundle>& BattlePassManager::Bundle() const { return AssetBundleManager::Instance().BattlePassBundle(); }

// Decodes the season's images on a worker thread before they are needed, because that takes half a frame.
void BattlePassManager::DecodePictures() {
    for (const char* name : {ticketPicture, shopPicture}) {
        const WeakRef<engine::Bundle> bundle = Bundle();
        const std::string* file = bundle ? bundle->File(name) : nullptr;
        if (!file) continue;
        // The worker gets its own copy of the bytes, because the bundle may be unloaded while it
        // decodes.
        const Task<Sprite> decoding = RunOnWorker([bytes = *file] { return Sprite::FromImage(bytes); });
        decoding.WhenDone([this, decoding, bundle, name] {
            // Drops the result if another bundle has taken over in the meantime. If Picture() was
            // faster, its entry stays.
            if (bundle && bundle == Bundle()) pictures.emplace(name, decoding.Result());
        });
    }
}

// Decodes the image on the spot if the worker hasn't delivered it yet. Without the file, the
// sprite is empty even if an older one is still stored.
Sprite BattlePassManager::Picture(const char* name) {
    const std::string* file = Bundle() ? Bundle()->File(name) : nullptr;
    if (file && !pictures.contains(name)) pictures.emplace(name, Sprite::FromImage(*file));
    return file ? pictures.at(name) : Sprite();
}

// --- changing seasons

BattlePassManager::BattlePassManager()
    : RecurringEvent(
          EventWindow("BattlePassEndTime", std::chrono::days(31),
                      {"IsBattlePassActive", "BattlePassID", "BattlePassDataTargetIndex", "CurrentBattlePassTierIndex",
                       "BattlePassCollectedTarget", "BattlePassPendingCollectedTarget", "BonusPiggyBalance",
                       "IsPiggyCollected", "IsPremiumPassActivated", "ClaimedTeamRewardList"})) {
    Register();
}

bool BattlePassManager::IsOpen() const { return corvanePassConfig && IsUnlocked(ConfigData().UnlockLevel); }

bool BattlePassManager::HasRound() {
    // Compares the tiers once, until Begin() or CheckTiers() resets the flag. Without a started
    // season the flag stays untouched.
    if (!wasStarted || std::exchange(areTiersChecked, true)) return wasStarted;
    terms.Update(Tiers(), [this](const std::vector<BattlePassTierData>& old) {
        // Pending tickets and unclaimed rewards were earned under the old tiers, so both are
        // settled with those before the new ones apply. The guard restores the normal lookup on
        // every way out.
        replacedTiers = &old;
        const Finally replaced([this] { replacedTiers = nullptr; });
        ApplyPending();
        if (PendingRewardToCollect() > 0) Owed.Add(MergeEarned(owedReplaced, TakeAllPendingRewards()));
    });
    return true;
}

bool BattlePassManager::CheckActivePass() {
    if (!IsBattlePassActive()) return false;
    // The second case is an untouched season: no tickets, and the free reward of the first tier
    // still unclaimed.
    return AnnouncedSeason.Get() != eventId.Get() || (currentTierIndex == 1 && collectedTarget == 0 &&
                                                      PendingCollectedTarget == 0 && PendingRewardToCollect() == 1);
}

std::string BattlePassManager::EventId() {
    if (UpdateRound()) return eventId;
    const std::optional<EventRound> next = RoundAt(Utility::PstNow());
    return next ? next->id : "";
}

std::optional<EventRound> BattlePassManager::RoundAt(LocalTime now) {
    const SeasonWindow season = SeasonWindow::At(now, ConfigData().Duration);
    // A season that was closed before its time must not start again under the same id, unless its
    // state was saved for a return.
    const bool hasEnded = season.id == previousEventId.Get() && !window.HasSavedState(season.end);
    if (season.id.empty() || hasEnded) return {};
    return EventRound{season.id, season.end};
}

bool BattlePassManager::ContinueAsNextRound() {
    // Tickets first, because they may still add coins to the bank. Unclaimed tier rewards stay in
    // their lists, unlike in Close().
    ApplyPending();
    if (const auto coins = EmptyBank()) Owed.Add(*coins);
    return true;
}

void BattlePassManager::Close(bool isMisdated) {
    // The order matters: pending tickets may complete tiers and fill the bank, so they are applied
    // before either is paid out.
    ApplyPending();
    // Added even if there are no rewards, because the entry itself tells the player that the
    // season is over.
    Owed.Add(MergeEarned(owedTiers, TakeAllPendingRewards()));
    if (const auto coins = EmptyBank()) Owed.Add(*coins);
    previousEventId = eventId;
    if (DoublerOutlivesSeason()) ticketDoublerEndTime.Set({});
    // Clear() erases the pass, so this flag carries it over to Begin() if only a wrong clock has
    // ended the season.
    isPaidForNext = isMisdated && isPremiumPassActivated;
}

// The doubler ends with the season in which it started. If only a wrong clock has ended the season, its end is in the
// future or before the start of the doubler.
bool BattlePassManager::DoublerOutlivesSeason() const {
    const UtcTime begun = TicketDoublerEndTime() - DoublerDuration();
    const Ticks sinceEnd = Utility::PstNow() - ExpiresAt();
    // Compares ages, because the two times come from different clocks. If the season ended 10
    // minutes ago, a doubler begun 25 minutes ago gives true and one begun 5 minutes ago gives
    // false.
    return sinceEnd >= Ticks(0) && sinceEnd < Clock::UtcNow() - begun;
}

// Leaves the lists of pending and unpaid tiers alone. Begin() empties them for a new season but
// needs them for one that is back.
void BattlePassManager::Clear() {
    terms.Clear();
    eventId = "";
    wasStarted = isPremiumPassActivated = isPiggyCollected = false;
    currentTierIndex = collectedTarget = PendingCollectedTarget = bonusPiggyBalance = 0;
    claimedTeamRewards.Clear();
}

void BattlePassManager::Begin(const EventRound& season, bool isBack) {
    eventId = season.id;
    if (isBack) {
        // The end of the season has paid out the bank. Let it fill again from 0, unless it was full.
        if (isPiggyCollected && !IsPiggyFull()) {
            isPiggyCollected = false;
            bonusPiggyBalance = 0;
        }
        if (std::exchange(isPaidForNext, false)) OpenPremiumPass();
    } else {
        // Fixed for the whole season, so that a change of country can't swap the tiers halfway. A
        // pass bought between seasons is still active here and counts for this one.
        dataTargetIndex = Player().IsPlayerTopTierCountry() ? 0 : 1;
        currentTierIndex = 1;
        premium.pending.Clear();
        unpaidTiers.Clear();
        free.pending.Clear();
        // The first tier is complete from the start, so its free reward is waiting at once.
        free.pending.Add("0");
    }
    wasStarted = true;
    areTiersChecked = false;
}

void BattlePassManager::UpdateTier(int index) {
    // An index equal to the number of tiers is valid and means that the piggy bank is filling.
    currentTierIndex = std::clamp(index, 0, static_cast<int>(Tiers().size()));
}

void BattlePassManager::EndIn(std::chrono::seconds time) {
    if (!UpdateRound()) return;
    window.MoveEnd(Utility::PstNow() + time);
    // Tells listeners such as the hub icon, which then loads the bundle again.
    RoundChanged();
}

// --- tickets

int BattlePassManager::Target() const {
    return IsBonusTier() ? ConfigData().BonusTierTarget
                         : Tiers()[static_cast<std::size_t>(std::max(0, currentTierIndex.Get()))].Target;
}

void BattlePassManager::CollectFromLevel() {
    // The level that unlocks the pass doesn't count, because the pass is only announced after it.
    if (Player().CurrentMatchThreeLevel <= ConfigData().UnlockLevel) return;
    // Replaces earlier pending tickets instead of adding to them, so those must have been applied
    // before. A multiplier of 3 gives 3 tickets, or 6 with the doubler.
    if (UpdateRound()) PendingCollectedTarget = TicketsOfLevel() * (IsTicketDoublerActivated() ? 2 : 1);
}

int BattlePassManager::UpdateCollectedTarget() { return UpdateRound() ? ApplyPending() : 0; }

int BattlePassManager::ApplyPending() {
    if (PendingCollectedTarget <= 0) return 0;
    std::vector<int> targets;
    for (const BattlePassTierData& tier : Tiers()) targets.push_back(tier.Target);
    // Tier 0 is never in progress, so a saved index of 0 counts as 1.
    const int before = std::max(1, currentTierIndex.Get());
    StepProgress tiers{before, collectedTarget, PendingCollectedTarget};
    tiers.Fill(targets);
    // The bank takes over the tickets that the tiers have left.
    PiggyBank bank{bonusPiggyBalance, tiers.collected, tiers.pending};
    const BattlePassConfigData& config = ConfigData();
    const int bars = bank.Fill({config.BonusTierTarget, config.ConversionRate, config.BonusCoinsTarget});

    // Keeps the writes together. If rewards were saved without the new progress, the same tickets
    // could complete their tiers twice.
    const SaveTransaction together;
    // If the step goes from 3 to 5, tiers 3 and 4 are queued and count as 2 in the result. Without
    // the pass, their premium rewards wait in the unpaid list.
    for (int tier = before; tier < tiers.step; ++tier) {
        free.pending.Add(std::to_string(tier));
        (isPremiumPassActivated ? premium.pending : unpaidTiers).Add(std::to_string(tier));
    }
    currentTierIndex = tiers.step;
    collectedTarget = bank.collected;
    PendingCollectedTarget = bank.pending;
    bonusPiggyBalance = bank.balance;
    return tiers.step - before + bars;
}

std::chrono::seconds BattlePassManager::DoublerDuration() const {
    return std::chrono::seconds(ConfigData().TicketDoublerAdDuration);
}

UtcTime BattlePassManager::TicketDoublerEndTime() const {
    // Without a doubler this is the epoch, which is long past, so the doubler counts as inactive.
    return ticketDoublerEndTime.Get(DoublerDuration()).value_or(UtcTime());
}

void BattlePassManager::ActivateTicketDoubler() { ticketDoublerEndTime.Set(Clock::UtcNow() + DoublerDuration()); }

// After a level with multiplier 3 this adds 3 more tickets, which makes 6 in total whether the
// first 3 are still pending or already applied.
void BattlePassManager::DoubleTickets() {
    if (!UpdateRound()) return;
    const SaveTransaction together;
    ActivateTicketDoubler();
    // Don't double the pending tickets: the season in which the level was won may have paid them already.
    PendingCollectedTarget.Add(TicketsOfLevel());
}

// --- rewards

int BattlePassManager::PendingRewardToCollect() const {
    return static_cast<int>(free.pending.Items().size() + premium.pending.Items().size());
}

// `tier` must be a valid index. Both callers look it up with FindTier() first.
EarnedReward BattlePassManager::RewardOf(const PassTrack& track, int tier) const {
    return {fmt::format("{}_{}_{}", eventId.Get(), tier, track.name),
            Tiers()[static_cast<std::size_t>(tier)].*track.reward};
}

std::optional<GrantedReward> BattlePassManager::Claim(PassTrack& track, int tier) {
    if (!UpdateRound() || !FindTier(Tiers(), std::to_string(tier))) return {};
    const UndeliveredReward reward = MergeEarned(owedTiers, {RewardOf(track, tier)});
    const SaveTransaction claim;
    // Fails if the reward isn't pending, so a second tap on the same tier grants nothing.
    if (!track.pending.Remove(std::to_string(tier))) return {};
    const GrantedReward given = GrantReward(reward.Reward);
    ReportPaid(reward);
    return given;
}

std::vector<EarnedReward> BattlePassManager::TakeAllPendingRewards() {
    std::vector<EarnedReward> rewards;
    for (PassTrack* track : {&free, &premium}) {
        for (const std::string& tier : track->pending.Items()) {
            // A tier that the document no longer has is skipped, and its entry is cleared with the
            // rest.
            if (const BattlePassTierData* data = FindTier(Tiers(), tier))
                rewards.push_back(RewardOf(*track, static_cast<int>(data - Tiers().data())));
        }
        track->pending.Clear();
    }
    return rewards;
}

std::optional<UndeliveredReward> BattlePassManager::TakePiggyBank() {
    return UpdateRound() ? EmptyBank() : std::nullopt;
}

std::optional<UndeliveredReward> BattlePassManager::EmptyBank() {
    // The balance is kept after payment and only the flag changes, so a full bank still counts as
    // full and Begin() can tell whether to refill it.
    if (!isPremiumPassActivated || isPiggyCollected || bonusPiggyBalance <= 0) return std::nullopt;
    isPiggyCollected = true;
    return MergeEarned(owedBank, {{eventId.Get() + "_piggy", {.CoinReward = bonusPiggyBalance}}});
}

// --- the premium pass

bool BattlePassManager::IsPremiumPassActivated() {
    // Lets a finished season close first, so that its pass isn't reported for the next one.
    UpdateRound();
    return isPremiumPassActivated;  // also true for a pass that waits for the next season
}

std::string BattlePassManager::IAPProductId() const {
    return dataTargetIndex == 0 ? ConfigData().TopTierIAPAndroid : ConfigData().RestTierIAPAndroid;
}

void BattlePassManager::ActivatePremiumPass(const std::string& transactionId) {
    // Nobody waits for this report. If it fails, that is only logged and the player still gets the
    // pass.
    ReportPurchase(transactionId);
    const SaveTransaction together;
    // Must come before the pass is opened, or the closing of an old season would erase the new
    // purchase.
    UpdateRound();
    if (isPremiumPassActivated) return;
    OpenPremiumPass();
    if (LivesManager::Instance())
        Lives().CompleteLives();
    else
        Player().AddAllLives();
}

void BattlePassManager::RestorePremiumPass() {
    UpdateRound();
    isPremiumPassActivated = true;
    // Only the unpaid tiers are added. OpenPremiumPass() would queue every completed tier,
    // including those already claimed.
    for (const std::string& tier : unpaidTiers.Items()) premium.pending.Add(tier);
    unpaidTiers.Clear();
}

void BattlePassManager::OfferInLevel(SceneObject& frame) {
    if (IsActive() && !IsPremiumPassActivated() && CreateFromPassBundle("BattlePassPrefailedPanel", frame))
        PassSale::Instance().level = LevelManager::Instance();
}

void BattlePassManager::OpenPremiumPass() {
    if (isPremiumPassActivated) return;
    isPremiumPassActivated = true;
    // Add the rewards of all tiers completed so far. The first tier has no premium reward.
    const int completed = std::min<int>(currentTierIndex, static_cast<int>(std::ssize(Tiers())));
    // With tier 4 in progress, this queues tiers 1, 2 and 3. They include the unpaid ones, so that
    // list can go.
    for (int tier = 1; tier < completed; ++tier) premium.pending.Add(std::to_string(tier));
    unpaidTiers.Clear();
}

void BattlePassManager::AddClaimedTeamRewardId(const std::string& id) {
    // Keeps each id in the list once.
    if (!CheckClaimedTeamReward(id)) claimedTeamRewards.Add(id);
}

}  // namespace brisklane
