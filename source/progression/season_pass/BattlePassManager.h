#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/data/Bundles.h"
#include "engine/draw/Sprite.h"
#include "game/config/records/BattlePassConfigData.h"
#include "game/profile/Saved.h"
#include "game/profile/SavedList.h"
#include "game/timers/EventWindow.h"

namespace brisklane {

using namespace engine;

struct SeasonWindow;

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
class BattlePassManager : public Singleton<BattlePassManager> {
public:
    // The bundle of this month. Never fails; several callers share one download.
    Task<> LoadBundle();
    const Ref<engine::Bundle>& Bundle() const;
    // From the bundle; none without it.
    const Sprite& TicketIcon();

    // Starts the pass, or goes on with one that was started, also when its time is up. Answers whether nothing has
    // happened in it yet.
    bool CheckActivePass();
    bool IsBattlePassActive() const { return isBattlePassActive; }
    // Of the pass that runs, else of the one that may start now. Empty behind one that has ended, until the next
    // begins.
    std::string EventId() const;
    LocalMoment EndTime() const { return window.End(); }
    bool IsTimeUp() const;

    const BattlePassConfigData& ConfigData() const;
    // For players of this country group.
    const std::vector<BattlePassTierData>& Tiers() const;

    // --- tickets
    int CurrentTierIndex() const { return currentTierIndex; }
    // All tiers are completed.
    bool IsBonusTier() const { return currentTierIndex >= std::ssize(Tiers()); }
    int Target() const;
    int CollectedTarget() const { return collectedTarget; }
    Saved<int> PendingCollectedTarget{"BattlePassPendingCollectedTarget"};  // won, and not yet in the bar
    // After a win.
    void CollectFromLevel();
    // Puts what is pending into the tiers. Answers how many were completed, full bars of the bank included.
    int UpdateCollectedTarget();

    bool IsTicketDoublerActivated() const;
    Moment TicketDoublerEndTime() const { return ticketDoublerEndTime.Get().value_or(Moment()); }
    void ActivateTicketDoubler();
    // The same for an advert behind a won level, whose tickets count double, too.
    void DoubleTickets();

    // --- rewards
    PassTrack free{"free", &BattlePassTierData::FreeReward, SavedList("PendingFreeRewardList")};
    PassTrack premium{"premium", &BattlePassTierData::PremiumReward, SavedList("PendingPremiumRewardList")};
    int PendingRewardToCollect() const;
    static bool IsPending(const PassTrack& track, int tier) { return track.pending.Contains(std::to_string(tier)); }
    // Gives it to the player; false when it isn't due.
    bool Claim(PassTrack& track, int tier);

    int BonusPiggyBalance() const { return bonusPiggyBalance; }
    bool IsPiggyFull() const { return bonusPiggyBalance >= ConfigData().BonusCoinsTarget; }
    bool IsPiggyCollected() const { return isPiggyCollected; }
    // What the bank pays to those with the premium pass, once. The caller gives it to the player.
    std::optional<GenericRewardData> TakePiggyBank();

    // Ends the pass and hands out all that was not claimed; the caller gives it to the player.
    std::vector<GenericRewardData> TakeAllPendingRewards();
    void EndActivePass();
    // For tools.
    void UpdateTier(int index) { currentTierIndex = index; }
    void EndIn(std::chrono::seconds time);
    // Forgets the player; the profile is left alone.
    void ClearData();

    // --- the premium pass
    bool IsPremiumPassActivated() const { return isPremiumPassActivated; }
    std::string IAPProductId() const;
    // The transaction is the store's.
    void ActivatePremiumPass(const std::string& transactionId);
    // A purchase that was begun: the store asks when one arrives that nobody waits for.
    static void StorePendingPurchase(const std::string& productId);
    static bool CheckPendingPurchase(const std::string& productId);
    static void DeletePendingPurchase(const std::string& productId);

    // --- gifts of team mates who bought the pass
    bool CheckClaimedTeamReward(const std::string& id) const { return claimedTeamRewards.Contains(id); }
    void AddClaimedTeamRewardId(const std::string& id);

private:
    void Start();
    SeasonWindow SeasonOfNow() const;
    void FollowClock();
    void MoveTo(const SeasonWindow& season);
    void ReturnTo(const SeasonWindow& season);
    bool GoesOnIn(const SeasonWindow& season) const;
    void OpenPremiumPass();
    void ReportReward(const PassTrack& track, int tier) const;
    std::string BundleAddress() const;

    bool isBattlePassActive = false;  // in this run, with its bundle
    Saved<bool> wasStarted{"IsBattlePassActive"};
    Saved<std::string> eventId{"BattlePassID"};
    Saved<std::string> previousEventId{"PreviousBattlePassEventId"};
    Saved<int> dataTargetIndex{"BattlePassDataTargetIndex"};
    Saved<int> currentTierIndex{"CurrentBattlePassTierIndex", 1};
    Saved<int> collectedTarget{"BattlePassCollectedTarget"};
    Saved<int> bonusPiggyBalance{"BonusPiggyBalance"};
    Saved<bool> isPiggyCollected{"IsPiggyCollected"};
    Saved<bool> isPremiumPassActivated{"IsPremiumPassActivated"};
    Saved<std::optional<Moment>> ticketDoublerEndTime{"TicketDoublerEndTime"};
    SavedList claimedTeamRewards{"ClaimedTeamRewardList"};
    // Seasons from which the running one was moved, by a clock that was behind.
    SavedList movedFrom{"BattlePassMovedFrom"};
    EventWindow window{"BattlePassEndTime",
                       std::chrono::days(31),
                       {"IsBattlePassActive", "BattlePassID", "BattlePassDataTargetIndex", "CurrentBattlePassTierIndex",
                        "BattlePassCollectedTarget", "BattlePassPendingCollectedTarget", "BonusPiggyBalance",
                        "IsPiggyCollected", "IsPremiumPassActivated", "ClaimedTeamRewardList"}};

    std::string bundleAddress;
    std::optional<Task<>> loading;
    Sprite ticketIcon;
};

}  // namespace brisklane
