#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/data/Bundles.h"
#include "engine/draw/Sprite.h"
#include "game/interfaces/SeasonPass.h"
#include "game/profile/ClockAdjustedTime.h"
#include "game/profile/Saved.h"
#include "game/profile/SavedList.h"
#include "game/rewards/GrantReward.h"
#include "game/rewards/UndeliveredRewards.h"
#include "game/timers/RecurringEvent.h"
#include "game/timers/RoundTerms.h"
#include "progression/season_pass/BattlePassConfigData.h"

namespace brisklane {

using namespace engine;

// One of the two rows of rewards: free or premium.
struct PassTrack {
    const char* name;  // in reports
    GenericRewardData BattlePassTierData::*reward;
    SavedList pending;  // completed tiers whose reward is unclaimed, in order of completion
};

// The season pass. Completed levels give tickets, and tickets complete one tier after the other. Each tier has a reward
// for all players and one for those with the premium pass. After the last tier, the tickets fill a piggy bank. A season
// lasts for a month, a week or a day on the clock of events. It needs the season's bundle, which contains its screens.
//
// Tiers are identified by their index in the document. The first one is complete from the start.
class BattlePassManager : public Singleton<BattlePassManager>, public RecurringEvent, public SeasonPass {
public:
    BattlePassManager();

    // Loads the season's bundle. Never throws. Several callers share one download.
    Task<> LoadBundle();
    const WeakRef<engine::Bundle>& Bundle() const;
    // Images from the season's bundle; empty without it.
    Sprite TicketIcon() override { return Picture(ticketPicture); }
    Sprite ShopPicture() { return Picture(shopPicture); }

    // True if a season is running and its bundle has been loaded.
    bool IsBattlePassActive() { return UpdateRound() && Bundle(); }
    bool IsActive() override { return IsBattlePassActive(); }
    // Call this when the player returns to the hub. Returns true if the running season hasn't been announced, or if
    // nothing has happened in it yet.
    bool CheckActivePass();
    Saved<std::string> AnnouncedSeason{"BattlePassAnnounced"};  // the last season announced to the player
    // Returns the id of the running season, or of the season that may start now. Empty if the season was ended early,
    // until the next one starts.
    std::string EventId();

    const BattlePassConfigData& ConfigData() const;
    // The tiers for the player's group of countries.
    const std::vector<BattlePassTierData>& Tiers() const;

    // --- tickets
    int CurrentTierIndex() const { return currentTierIndex; }
    bool IsBonusTier() const { return currentTierIndex >= std::ssize(Tiers()); }
    int Target() const;
    int CollectedTarget() const { return collectedTarget; }
    Saved<int> PendingCollectedTarget{"BattlePassPendingCollectedTarget"};  // won, but not added yet
    int PendingTickets() override { return IsActive() ? PendingCollectedTarget : 0; }
    void CollectFromLevel();
    // Adds the pending tickets to the tiers. Returns how many tiers were completed, plus the full bars of the piggy
    // bank.
    int UpdateCollectedTarget();

    bool IsTicketDoublerActivated() override { return Clock::UtcNow() < TicketDoublerEndTime(); }
    UtcTime TicketDoublerEndTime() const;
    void ActivateTicketDoubler();
    // Like `ActivateTicketDoubler`, but for an ad after a level, whose tickets are doubled as well.
    void DoubleTickets() override;

    // --- rewards
    PassTrack free{"free", &BattlePassTierData::FreeReward, SavedList("PendingFreeRewardList")};
    PassTrack premium{"premium", &BattlePassTierData::PremiumReward, SavedList("PendingPremiumRewardList")};
    int PendingRewardToCollect() const;
    static bool IsPending(const PassTrack& track, int tier) { return track.pending.Contains(std::to_string(tier)); }
    // Gives the player the reward of a tier. Returns `std::nullopt` if it can't be claimed.
    std::optional<GrantedReward> Claim(PassTrack& track, int tier);

    int BonusPiggyBalance() const { return bonusPiggyBalance; }
    bool IsPiggyFull() override { return bonusPiggyBalance >= ConfigData().BonusCoinsTarget; }
    bool IsPiggyCollected() const { return isPiggyCollected; }
    // Returns the coins in the piggy bank, only once and only with the premium pass. The caller must give them to the
    // player.
    std::optional<UndeliveredReward> TakePiggyBank();
    // Rewards of finished seasons. Each season leaves an entry, even an empty one, so that the player is told about its
    // end. Also contains unclaimed rewards of the running season if a changed document has replaced its tiers.
    UndeliveredRewards Owed{"BattlePassRewardsOwed"};
    static constexpr const char* owedTiers = "tiers";
    static constexpr const char* owedBank = "bank";
    static constexpr const char* owedReplaced = "replaced";

    // Compares the season's tiers with the document again. Call this when documents or the profile have been loaded.
    void CheckTiers() { areTiersChecked = false; }

    // --- for developers
    void UpdateTier(int index);
    void EndIn(std::chrono::seconds time);

    // --- the premium pass
    bool IsPremiumPassActivated() override;
    std::string IAPProductId() const;
    // Activates the pass for the running season, or for the next one. `transactionId` comes from the store.
    void ActivatePremiumPass(const std::string& transactionId);
    // Activates the pass again for a buyer who has left this progress to somebody else. Only pays the rewards that
    // nobody has received.
    void RestorePremiumPass();
    void OfferInLevel(SceneObject& frame) override;

    // --- gifts from team members who have bought the pass
    bool CheckClaimedTeamReward(const std::string& id) const { return claimedTeamRewards.Contains(id); }
    void AddClaimedTeamRewardId(const std::string& id);

private:
    bool IsOpen() const override;
    bool HasRound() override;
    std::optional<EventRound> RoundAt(LocalTime now) override;
    bool ContinueAsNextRound() override;
    void Close(bool isMisdated) override;
    std::chrono::seconds DoublerDuration() const;
    bool DoublerOutlivesSeason() const;
    void Clear() override;
    void Begin(const EventRound& season, bool isBack) override;
    int ApplyPending();
    std::vector<EarnedReward> TakeAllPendingRewards();
    std::optional<UndeliveredReward> EmptyBank();
    void OpenPremiumPass();
    EarnedReward RewardOf(const PassTrack& track, int tier) const;
    std::string BundleAddress() const;
    void DecodePictures();
    Sprite Picture(const char* name);

    Saved<bool> wasStarted{"IsBattlePassActive"};
    Saved<std::string> eventId{"BattlePassID"};
    Saved<std::string> previousEventId{"PreviousBattlePassEventId"};
    Saved<int> dataTargetIndex{"BattlePassDataTargetIndex"};
    Saved<int> currentTierIndex{"CurrentBattlePassTierIndex", 1};
    Saved<int> collectedTarget{"BattlePassCollectedTarget"};
    Saved<int> bonusPiggyBalance{"BonusPiggyBalance"};
    Saved<bool> isPiggyCollected{"IsPiggyCollected"};
    Saved<bool> isPremiumPassActivated{"IsPremiumPassActivated"};
    ClockAdjustedTime ticketDoublerEndTime{"TicketDoublerEndTime"};
    SavedList claimedTeamRewards{"ClaimedTeamRewardList"};
    SavedList unpaidTiers{"UnpaidPremiumRewardList"};  // completed without the premium pass, or unclaimed when it left
    bool isPaidForNext = false;

    RoundTerms<std::vector<BattlePassTierData>> terms{"BattlePassTerms"};
    const std::vector<BattlePassTierData>* replacedTiers = nullptr;  // while their rewards are being paid
    bool areTiersChecked = false;

    std::string bundleAddress;
    std::optional<Task<>> loading;
    static constexpr const char *ticketPicture = "icon_ticket.png", *shopPicture = "special1_corvanepass.png";
    std::map<std::string, Sprite, std::less<>> pictures;  // those that have been decoded, by file
};

inline BattlePassManager& Pass() { return BattlePassManager::Instance(); }

}  // namespace brisklane
