#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/data/Bundles.h"
#include "engine/draw/Sprite.h"
#include "game/interfaces/SeasonPass.h"
#include "game/profile/LastingMoment.h"
#include "game/profile/Saved.h"
#include "game/profile/SavedList.h"
#include "game/rewards/GrantReward.h"
#include "game/rewards/OwedRewards.h"
#include "game/timers/RecurringEvent.h"
#include "progression/season_pass/BattlePassConfigData.h"

namespace brisklane {

using namespace engine;

// One of the two rows of rewards along the tiers.
struct PassTrack {
    const char* name;  // in reports
    GenericRewardData BattlePassTierData::*reward;
    SavedList pending;  // tiers that were completed and not yet claimed, in that order
};

// The season pass: won levels give tickets, tickets complete one tier after the other, and each tier has a reward for
// everyone and one for those who bought the premium pass. Behind the last tier they fill a piggy bank. It runs for a
// month, a week or a day on the clock of events, and needs the season's bundle, which holds its screens.
//
// A tier is meant by its place in the document. The first is given at the start.
class BattlePassManager : public Singleton<BattlePassManager>, public RecurringEvent, public SeasonPass {
public:
    BattlePassManager();

    // Loads the bundle of the season. Never fails; several callers share one download.
    Task<> LoadBundle();
    const WeakRef<engine::Bundle>& Bundle() const;
    // From the bundle; none without it.
    Sprite TicketIcon() override;

    // Runs, and its screens are there.
    bool IsBattlePassActive() { return UpdateRound() && Bundle(); }
    bool IsActive() override { return IsBattlePassActive(); }
    // The player has come home. Answers whether the running season wasn't announced yet, or nothing has happened in it.
    bool CheckActivePass();
    Saved<std::string> AnnouncedSeason{"BattlePassAnnounced"};  // the last whose beginning the player was told
    // Of the season that runs, else of the one that may start now. Empty behind one that was ended early, until the
    // next begins.
    std::string EventId();

    const BattlePassConfigData& ConfigData() const;
    // The tiers for players of this player's country group.
    const std::vector<BattlePassTierData>& Tiers() const;

    // --- tickets
    int CurrentTierIndex() const { return currentTierIndex; }
    bool IsBonusTier() const { return currentTierIndex >= std::ssize(Tiers()); }
    int Target() const;
    int CollectedTarget() const { return collectedTarget; }
    Saved<int> PendingCollectedTarget{"BattlePassPendingCollectedTarget"};  // won, and not yet in the bar
    int PendingTickets() override { return IsActive() ? PendingCollectedTarget : 0; }
    void CollectFromLevel();
    // Puts what is pending into the tiers. Answers how many were completed, full bars of the bank included.
    int UpdateCollectedTarget();

    bool IsTicketDoublerActivated() override { return Clock::UtcNow() < TicketDoublerEndTime(); }
    Moment TicketDoublerEndTime() const;
    void ActivateTicketDoubler();
    // The same for an advert behind a won level, whose tickets count double, too.
    void DoubleTickets() override;

    // --- rewards
    PassTrack free{"free", &BattlePassTierData::FreeReward, SavedList("PendingFreeRewardList")};
    PassTrack premium{"premium", &BattlePassTierData::PremiumReward, SavedList("PendingPremiumRewardList")};
    int PendingRewardToCollect() const;
    static bool IsPending(const PassTrack& track, int tier) { return track.pending.Contains(std::to_string(tier)); }
    // Gives a tier's reward to the player; none when it isn't due.
    std::optional<GrantedReward> Claim(PassTrack& track, int tier);

    int BonusPiggyBalance() const { return bonusPiggyBalance; }
    bool IsPiggyFull() override { return bonusPiggyBalance >= ConfigData().BonusCoinsTarget; }
    bool IsPiggyCollected() const { return isPiggyCollected; }
    // What the bank pays to those with the premium pass, once. The caller gives it to the player.
    std::optional<OwedReward> TakePiggyBank();
    // Of seasons that are over. Each left an entry, even one that owes nothing: the player is told of its end.
    OwedRewards Owed{"BattlePassRewardsOwed"};
    static constexpr const char* owedTiers = "tiers";
    static constexpr const char* owedBank = "bank";

    // --- for developers
    void UpdateTier(int index);
    void EndIn(std::chrono::seconds time);

    // --- the premium pass
    bool IsPremiumPassActivated() override;
    std::string IAPProductId() const;
    // It is for the season that runs now, or for the next. The transaction is the store's.
    void ActivatePremiumPass(const std::string& transactionId);
    void OfferInLevel(SceneObject& popup) override;

    // --- gifts of team mates who bought the pass
    bool CheckClaimedTeamReward(const std::string& id) const { return claimedTeamRewards.Contains(id); }
    void AddClaimedTeamRewardId(const std::string& id);

private:
    bool IsOpen() const override;
    bool HasRound() override { return wasStarted; }
    std::optional<EventRound> RoundAt(LocalMoment now) override;
    bool GoesAlong() override;
    void Close(bool isMisdated) override;
    std::chrono::seconds DoublerLasts() const;
    bool DoublerOutlivesSeason() const;
    void Clear() override;
    void Begin(const EventRound& season, bool isBack) override;
    int Fold();
    std::vector<EarnedReward> TakeAllPendingRewards();
    std::optional<OwedReward> EmptyBank();
    void OpenPremiumPass();
    EarnedReward RewardOf(const PassTrack& track, int tier) const;
    std::string BundleAddress() const;

    Saved<bool> wasStarted{"IsBattlePassActive"};
    Saved<std::string> eventId{"BattlePassID"};
    Saved<std::string> previousEventId{"PreviousBattlePassEventId"};
    Saved<int> dataTargetIndex{"BattlePassDataTargetIndex"};
    Saved<int> currentTierIndex{"CurrentBattlePassTierIndex", 1};
    Saved<int> collectedTarget{"BattlePassCollectedTarget"};
    Saved<int> bonusPiggyBalance{"BonusPiggyBalance"};
    Saved<bool> isPiggyCollected{"IsPiggyCollected"};
    Saved<bool> isPremiumPassActivated{"IsPremiumPassActivated"};
    LastingMoment ticketDoublerEndTime{"TicketDoublerEndTime"};
    SavedList claimedTeamRewards{"ClaimedTeamRewardList"};
    bool isPaidForNext = false;

    std::string bundleAddress;
    std::optional<Task<>> loading;
    Sprite ticketIcon;
};

}  // namespace brisklane
