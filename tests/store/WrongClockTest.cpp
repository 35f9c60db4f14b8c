/*
 * Checks that a wrong device clock neither costs the player anything nor gives anything extra once
 * it is right again. Each entry of a feature table turns one part of the game into text, and
 * together they form a snapshot. Two tests buy and play, take the snapshot, send the clock to
 * wrong times with hub visits and restarts, put it right and compare. The round number seeds their
 * random choices and decides what the player owns. A third test covers what the snapshot leaves
 * out after a power-off: the time left on timed purchases.
 */
#include <gmock/gmock.h>

#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/GameEventsData.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/quests/QuestConfigData.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassConfigData.h"
#include "progression/season_pass/BattlePassManager.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/WrongClocks.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using std::chrono::days;

// Returns the coins that the player has earned in the season but not collected: on the ladder, in the piggy bank, and
// owed from a finished season. Ignores the gift at the start of each season, which a wrong clock can give as well.
std::string WaitingCoins() {
    int coins = Pass().IsPiggyCollected() ? 0 : Pass().BonusPiggyBalance();
    // The member pointer picks the tier's free or premium reward. Tier 0 is skipped because the
    // gift at the start of the season belongs to it.
    for (const PassTrack* track : {&Pass().free, &Pass().premium})
        for (std::size_t tier = 1; tier < Pass().Tiers().size(); ++tier)
            if (Pass().IsPending(*track, static_cast<int>(tier)))
                coins += (Pass().Tiers()[tier].*track->reward).CoinReward;
    // Take hands out the owed rewards, so each is added back once counted; otherwise the snapshot
    // itself would use them up.
    for (const UndeliveredReward& owed : Pass().Owed.Take()) {
        for (const EarnedReward& one : owed.Earned)
            if (!one.Source.ends_with("_0_free")) coins += one.Reward.CoinReward;
        Pass().Owed.Add(owed);
    }
    return std::to_string(coins);
}

std::string Offer(eOfferType type) {
    const auto& current = OffersManager::Instance().Current(type);
    return current ? current->Data.Id : "none";
}

// Describes an end time in minutes of the device's uptime, which a wrong clock doesn't change.
std::string Ends(UtcTime end) {
    // Uptime plus the time left stays the same as time passes: 10 minutes up with 1440 left gives
    // 1450, and so does 15 with 1435.
    const auto uptime = Clock::Uptime() + (end - Clock::UtcNow());
    return std::to_string(std::chrono::round<std::chrono::minutes>(uptime).count());
}

struct Feature {
    const char* name;
    std::function<std::string()> state;
    bool isTimed = false;  // runs for a fixed time, whatever the date
};
// The season pass must stay first, because a test compares the front of the snapshot with an exact
// text.
const Feature features[] = {
    {"season pass",
     [] {
         return Pass().EventId() + " " + std::to_string(Pass().CurrentTierIndex()) +
                (Pass().IsPremiumPassActivated() ? " paid" : "");
     }},
    {"the pass's coins", WaitingCoins},
    {"ticket doubler", [] { return Pass().IsTicketDoublerActivated() ? Ends(Pass().TicketDoublerEndTime()) : "none"; },
     true},
    {"maximum of lives", [] { return std::to_string(Miscellaneous().MaxLives); }},
    {"quest",
     [] {
         return Quests().IsEventValid() ? Quests().EventData()->Id + " " + std::to_string(Quests().CollectedTarget) +
                                              " " + std::to_string(Quests().MilestoneIndex)
                                        : "none";
     }},
    {"power rush", [] { return std::to_string(PowerRush::Get().CurrentTier()); }},
    {"street sale", [] { return StreetSales().IsSaleActive() ? StreetSales().RunningSaleId() : "none"; }},
    {"universal offer", [] { return Offer(eOfferType::UNIVERSAL); }},
    {"one-time offer", [] { return Offer(eOfferType::ONE_TIME_SURFACE); }},
    {"infinite booster",
     [] {
         return InfiniteBoosterManager::IsActive(BoostType::Rainbow)
                    ? Ends(InfiniteBoosterManager::GetEndTime(BoostType::Rainbow))
                    : "none";
     },
     true},
    {"infinite booster that ran out",
     [] { return std::to_string(InfiniteBoosterManager::IsActive(BoostType::Drill)); }},
    {"infinite lives", [] { return Lives().IsInfiniteActive() ? Ends(Player().Lives.Infinite.End()) : "none"; }, true},
    {"daily gift", [] { return std::to_string(DailyLoginPopup::IsDue()); }},
};

// The tests start on Sunday, 1 March 2026, at noon.
class WrongClock : public kit::PlayerTest, public testing::WithParamInterface<int> {
protected:
    WrongClock() {
        player.CurrentMatchThreeLevel = 60;
        player.UpdateFtueStageProgress(1000);
        // Inside the class, Offer means the static member, which hides the free function of the
        // same name. Only the first universal offer is due at the start; the other begins nine
        // days later, so a clock that is ahead can bring it up too early.
        kit::Edit(offersConfig).OffersList = {Offer("spring", "UNIVERSAL"), Offer("starter", "ONE_TIME_SURFACE"),
                                              Offer("easter", "UNIVERSAL", std::chrono::days(9))};
        // This is 24 hours, like the booster and the lives in Buy, so one test can expect the same
        // end time for all three.
        kit::Edit(corvanePassConfig).TicketDoublerAdDuration = 86400;
        Open();
    }
    void Open() {
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        SceneObject::Create("Lives").Add<LivesManager>();
        Finish(Pass().LoadBundle());
    }
    // Creates an offer for the first week of March. `later` moves that week.
    static OfferConfigData Offer(const std::string& id, const std::string& type, std::chrono::milliseconds later = {}) {
        OfferConfigData offer{.Id = id, .OfferType = type, .PopupLayout = "Single"};
        // Without a delay the offer runs from 28 February to 7 March 2026, midnight UTC, which is
        // 604800000 ms or seven days.
        offer.StartTime = std::to_string(1772236800000 + later.count());
        offer.EndTime = std::to_string(1772841600000 + later.count());
        offer.UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
        offer.OfferPacks.push_back({.PackItems = {.CoinReward = 100}, .ProductIDAndroid = "brisklane.offer.starter"});
        return offer;
    }
    // Shows the hub, as after a start.
    void LoadHome() {
        Finish(Pass().LoadBundle());
        Pass().CheckActivePass();
        Quests().CheckNewQuest();
        PowerRushEventManager::Init();
        StreetSales().IsSaleActive();
        OffersManager::Instance().GetOffersDetails();
        for (const BoostType booster : {BoostType::Rainbow, BoostType::Drill})
            InfiniteBoosterManager::IsActive(booster);
        Lives().AddInfinityLives();
        for (int second = 0; second < 2; ++second) RunFrame(1);
    }
    // Starts the device after its battery was empty, so that only the clock shows how long it was off. The time must
    // differ from the last one, or the game thinks that the device stayed on.
    void StartDevice(UtcTime now) {
        Restart();
        Clock::UseManualTime(now + 1min);
        RestartGame();
    }
    // The managers are reset after the restart so that they have to load what was saved. Open then
    // creates the scene objects and loads the pass again.
    void RestartGame() {
        Restart();
        BattlePassManager::Reset();
        QuestManager::Reset();
        StreetSaleManager::Reset();
        Open();
    }
    // Rounds 0, 3, 6 and so on play without the paid pass. As the points in Play depend on odd and
    // even, rounds 0 to 3 already cover all four combinations.
    static bool HasPass() { return GetParam() % 3 > 0; }
    // Buys everything that lasts for a fixed time, whatever the clock shows.
    void Buy() {
        if (HasPass()) Pass().ActivatePremiumPass("GPA.1");
        Pass().ActivateTicketDoubler();
        InfiniteBoosterManager::AddBooster(BoostType::Rainbow, 86400);
        Lives().AddInfinityLives(86400);
        InfiniteBoosterManager::AddBooster(BoostType::Drill, 1);
        // Two seconds outlast the one-second booster, so the snapshot has one that ran out and
        // that no clock change may revive.
        Run(2);
    }
    void Play() {
        Pass().PendingCollectedTarget = GetParam() % 2 ? 400 : 1000;  // fills the piggy bank only in some tests
        Pass().UpdateCollectedTarget();
        Quests().PendingCollectedTarget = 1;
        Quests().UpdateCollectedTarget();
        PowerRush::Get().ChangeTier(2);
        StreetSales().UpdateStreetSaleData();
        player.DailyLoginClaimed(Clock::UtcNow());
    }
    static std::vector<std::string> State(bool includeTimed = true) {
        std::vector<std::string> state;
        for (const Feature& feature : features)
            if (includeTimed || !feature.isTimed) state.push_back(fmt::format("{}: {}", feature.name, feature.state()));
        return state;
    }
};

}  // namespace

TEST_P(WrongClock, ChangesNothingOnceItIsRightAgain) {
    Random dice(static_cast<std::uint32_t>(GetParam()));
    std::string story;
    Ticks off{};
    // Takes the offset from the right time, while the clock moves by a difference: from 3 hours
    // ahead to 1 hour behind is a move of -4 hours. A zero offset puts the clock right.
    const auto set = [&](Ticks to) {
        story += fmt::format(" {}min", std::chrono::round<std::chrono::minutes>(to).count());
        Clock::MoveWallClock(to - off);
        off = to;
    };
    const auto visit = [&] {
        switch (dice.Range(0, 3)) {
            case 0:
                story += " restart";
                RestartGame();
                break;
            case 1:
                story += " sleep";
                Clock::SimulateSleep(1min);
                break;
            default:
                break;
        }
        LoadHome();
    };
    // No event starts or ends in the following hours.
    Clock::SimulateSleep(days(dice.Range(0, 5)) + std::chrono::hours(dice.Range(0, 18)));
    // In some rounds the first start and the purchases happen under a wrong clock. It is put right
    // before Play, so the snapshot below is taken with a correct clock either way.
    if (dice.Range(0, 2) == 0) {
        set(kit::DrawWrongClock(dice));
        story += " at the first start";
        LoadHome();
        Buy();
        visit();
        set({});
        visit();
    } else {
        LoadHome();
        Buy();
    }
    Play();
    const std::vector<std::string> before = State();
    EXPECT_EQ(before.front(),
              HasPass() ? "season pass: qzp_2026_03_01_30 15 paid" : "season pass: qzp_2026_03_01_30 15")
        << story;
    // If more were missing, the later comparison would prove little. The sale may be over by now
    // because of the sleep above.
    EXPECT_LE(std::ranges::count_if(before, [](const std::string& one) { return one.ends_with("none"); }), 1)
        << "everything except the sale runs every day";

    for (int trip = dice.Range(1, 5); trip > 0; --trip) {
        set(kit::DrawWrongClock(dice));
        visit();
    }
    set({});
    visit();
    LoadHome();
    EXPECT_EQ(State(), before) << story;
}

TEST_P(WrongClock, ChangesNothingWithADateEvenIfTheDeviceWasOff) {
    Random dice(static_cast<std::uint32_t>(GetParam()));
    LoadHome();
    Buy();
    Play();
    // Timed features are left out, since after a power-off a clock that is ahead looks the same as
    // time that has really passed.
    const std::vector<std::string> before = State(false);
    std::string story;
    const UtcTime now = Clock::UtcNow();
    for (int trip = dice.Range(1, 5); trip > 0; --trip) {
        const Ticks off = kit::DrawWrongClock(dice);
        story += fmt::format(" {}min", std::chrono::round<std::chrono::minutes>(off).count());
        StartDevice(now + off);
        LoadHome();
    }
    StartDevice(now);
    LoadHome();
    EXPECT_EQ(State(false), before) << story;
}

TEST_P(WrongClock, DoesNotDelayTimedBoostersAfterTheDeviceWasOff) {
    const UtcTime now = Clock::UtcNow();
    // In round 5 the clock is 6 hours ahead, so a purchase for 24 hours seems to end 30 hours from
    // the real time. After the start at the right time, only 24 may be left.
    Clock::MoveWallClock(std::chrono::hours(1 + GetParam()));
    LoadHome();
    Buy();
    StartDevice(now);
    LoadHome();
    for (const Feature& feature : features)
        if (feature.isTimed) EXPECT_EQ(feature.state(), Ends(Clock::UtcNow() + 24h)) << feature.name;
}

// The range leaves out its end: if Rounds returned 40, each test would run with 0 to 39.
INSTANTIATE_TEST_SUITE_P(Trips, WrongClock, testing::Range(0, kit::Rounds(40)));

}  // namespace brisklane
