/*
 * Checks that timed events end on time, pay what was earned exactly once and start their next
 * round afresh. A table describes each event by functions that earn progress, open its popup and
 * put the running round into words, and EndOfRound combines each row with four ways of meeting the
 * end. Two more tests watch the hub while the clock moves and replay whole rounds over several
 * weeks. The managers are shared singletons, so progress must be earned before the clock passes
 * the end of the round.
 */
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "game/MetaIngameDataBridge.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/lives/LivesManager.h"
#include "game/timers/CountDownTimer.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LivesRefillPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/power_rush/PowerRushPopup.h"
#include "progression/quests/QuestConfigData.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassConfigData.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "store/street_sale/StreetSaleIcon.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePopup.h"
#include "tests/kit/Edit.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum eGamePopups;

// Valid only after PowerRushEventManager::Init, which the fixture calls.
PowerRushEventManager& Rush() { return *PowerRushEventManager::Instance(); }

// Plays one level. The multiplier of 3 becomes the 3 pending points of the season pass, and the 10
// propellers or 10 destroyed items become the 10 of the running quest.
void Win() {
    MetaIngameDataBridge::Instance().DifficultyMultipler = 3;
    MetaIngameDataBridge::Instance().PowerupGenerated = {{ItemsTypes::PROPELLER, 10}};
    MetaIngameDataBridge::Instance().ColorItemsDestroyed = {{0, 10}};
    Player().OnLevelComplete();
}

// `now` puts the round's id and its progress into one text, so a single comparison finds both a
// round that did not change and progress that was carried over.
struct TestedEvent {
    const char* name;
    std::function<void()> earn;        // makes progress in the round that is ending
    int owed;                          // coins that the player must get for `earn`
    std::function<void()> openPopup;   // opens the event's popup
    std::function<std::string()> now;  // describes the running round
    const char* last;                  // returned by `now` after a win in the last second
    const char* next;                  // returned by `now` after a win in the next round
    Ticks pause = 0s;                  // between the two rounds
    bool staysOpen = false;            // the popup continues with the next round
};

// The tests start on Sunday, 1 March, the last day of all tested events.
constexpr UtcTime midnight = std::chrono::sys_days(std::chrono::year(2026) / 3 / 2) + 8h;
// Sleeps for the difference, so `then` must still lie ahead.
void WaitUntil(UtcTime then) { Clock::SimulateSleep(then - Clock::UtcNow()); }
int SecondsLeft() {
    // Rounds down, so that lives or boosters granted for this time cannot outlast the round.
    return static_cast<int>(std::chrono::floor<std::chrono::seconds>(midnight - Clock::UtcNow()).count());
}

// Filled by the StreetSale row and used in each EndOfRound case. It is not cleared between cases.
PurchaseOrder ordered;  // from the street sale

// Gives an empty text when nothing is on sale; otherwise the sale's id and the first tier still
// offered.
std::string FirstOnSale() {
    const std::vector<StreetSaleData> tiers = StreetSales().SaleDataItems();
    return tiers.empty() ? "" : fmt::format("{} {}", StreetSales().RunningSaleId(), tiers.front().Tier);
}

// In the SeasonPass row the progress is 3 in both texts: the win in the next round must start from
// zero, as 6 would mean that the old points had moved along.
const TestedEvent events[] = {
    {"SeasonPass", Win, 100, [] { BattlePassPopup::Open(); },
     [] { return fmt::format("{} {}", Pass().EventId(), Pass().PendingCollectedTarget.Get()); }, "qzp_2026_03_01_1 3",
     "qzp_2026_03_02_1 3"},
    {"WeeklyQuest", Win, 30, [] { PopupManager::Open(QUEST_MILESTONES_POPUP); },
     [] {
         // Without a valid event there may be no data to read. The empty text matches neither
         // expected value, so the test fails instead of crashing.
         if (!Quests().IsEventValid()) return std::string();
         return fmt::format("{} {}", Quests().EventData()->Id, Quests().PendingCollectedTarget.Get());
     },
     "propeller_race 10", "fruit_basket 10"},
    {"PowerRush", [] { Rush().ChangeTier(2); }, 0, [] { PowerRushPopup::Open(false); },
     [] { return fmt::format("{} {}", Rush().UpdateRound() ? Rush().EventData()->EventId : "", Rush().CurrentTier()); },
     "power_rush_weekend 2", "power_rush_week 0", 0s, true},
    {"StreetSale",
     [] {
         // Must be stored before the update, which moves the sale on to tier 2. The order then
         // belongs to an offer that is already gone.
         ordered = {.SaleId = StreetSales().RunningSaleId(), .Round = StreetSales().Round()};
         StreetSales().UpdateStreetSaleData();
     },
     0, [] { StreetSalePopup::Open(); }, FirstOnSale, "street_sale_non_spender_2 2", "street_sale_non_spender_1 1",
     24h * 4},
    {"InfiniteLives", [] { Lives().AddInfinityLives(SecondsLeft()); }, 0, [] { LivesRefillPopup::Open(); },
     [] { return std::string(Lives().IsInfiniteActive() ? "lasts" : "over"); }, "lasts", "over", 0s, true},
    {"InfiniteBooster", [] { InfiniteBoosterManager::AddBooster(BoostType::Stripes, SecondsLeft()); }, 0,
     [] { LevelGoalsPopup::Open(LevelDifficulty::EASY); },
     [] { return std::string(InfiniteBoosterManager::IsActive(BoostType::Stripes) ? "lasts" : "over"); }, "lasts",
     "over", 0s, true},
    {"DailyGift", [] { Player().DailyLoginClaimed(Clock::UtcNow()); }, 0, [] { DailyLoginPopup::Open(); },
     [] { return std::string(DailyLoginPopup::IsDue() ? "due" : "taken"); }, "taken", "due", 0s, true},
};

// The values are used as indices into `ends`, so both lists must keep the same order.
enum class Ends { Asleep, InALevel, BehindItsPopup, OnTheSecond };
constexpr const char* ends[] = {"Asleep", "InALevel", "BehindItsPopup", "OnTheSecond"};

class EventRounds : public HomeTest {
protected:
    EventRounds() {
        // At -8 hours, `midnight`, which is 08:00 UTC on 2 March, is 00:00 for the player.
        Clock::SetZone(-8h);  // the player's day ends when the events' day ends
        player.CurrentMatchThreeLevel = 30;
        player.AssignCountry("ZZ");
        for (const auto tutorial : {eUnforcedFtueEvent::OnBattlePassIntro1, eUnforcedFtueEvent::OnBattlePassIntro2})
            player.UnforcedFtueEventComplete(tutorial);
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        PowerRushEventManager::Init();
        Finish(Pass().LoadBundle());
    }
    // Goes to the hub and closes all popups.
    void Visit() {
        LoadHome();
        CloseAllPopups();
    }
    void LeaveHome() {
        Scenes::Unload("mainui");
        // Lets the unloading take effect before a test moves the clock.
        RunFrames(2);
    }
    int Coins() const { return player.CoinsCount - UserData::DEF_COINS; }
};

class EndOfRound : public EventRounds, public testing::WithParamInterface<std::tuple<TestedEvent, Ends>> {};

}  // namespace

TEST_P(EndOfRound, RewardsArriveOnceAndTheNextRoundStarts) {
    const auto& [event, end] = GetParam();
    // Count only one event's coins at a time.
    if (event.name == std::string("SeasonPass")) {
        BattlePassConfigData& pass = kit::Edit(corvanePassConfig);
        // A season of one day ends at the same midnight as the other events, and the next one has
        // the id of the following day.
        pass.Duration = 1;
        for (BattlePassData& tiers : pass.BattlePassData) tiers.Data[2].Target = 100;  // only one tier is won
    }
    // Every case calls Win, so the quests would otherwise add their coins to the other rows.
    if (event.name != std::string("WeeklyQuest")) kit::Edit(questConfig).Quests.clear();
    Visit();
    // Taken after the first visit, so that coins given merely for arriving do not count.
    const int before = Coins();
    event.earn();
    switch (end) {
        case Ends::Asleep:
            LeaveHome();
            // Dropping the managers stands for closing the game. What was earned must survive in
            // the player's data, not just in memory.
            BattlePassManager::Reset();
            QuestManager::Reset();
            StreetSaleManager::Reset();
            WaitUntil(midnight + 1h);
            Visit();
            break;
        case Ends::InALevel:
            // The managers live on here, but the hub is not loaded when the round ends, and the
            // next level is won before the player sees it again.
            LeaveHome();
            WaitUntil(midnight + 1h);
            break;
        case Ends::BehindItsPopup: {
            event.openPopup();
            Run(1);
            // Remembers which popup was opened, to see whether it is still on top after the round
            // has ended.
            const eGamePopups popup = Top();
            EXPECT_NE(popup, NONE);
            WaitUntil(midnight + 1h);
            Run(3);
            if (!event.staysOpen) EXPECT_NE(Top(), popup) << "the popup still shows the finished round";
            CloseAllPopups();
            break;
        }
        case Ends::OnTheSecond:
            // This visit collects what was earned so far. A win one second before the end still
            // belongs to the old round, and a win exactly at midnight already belongs to the new
            // one.
            Visit();
            WaitUntil(midnight - 1s);
            Win();
            EXPECT_EQ(event.now(), event.last);
            WaitUntil(midnight);
            break;
    }
    // Most rows go on at once. The next street sale is not open yet on Monday, and four days lead
    // to Friday.
    Clock::SimulateSleep(event.pause);
    Win();
    // The late payment is for the finished sale, so it must not move the new one beyond its first
    // tier.
    StreetSales().OnPurchased(ordered);  // as if a parent had paid late
    EXPECT_EQ(event.now(), event.next);
    // The second visit would pay again if the first had not marked the reward as taken.
    Visit();
    Visit();
    EXPECT_EQ(Coins() - before, event.owed);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

// Seven events with four endings each make 28 cases, with names such as SeasonPassAsleep.
INSTANTIATE_TEST_SUITE_P(All, EndOfRound,
                         testing::Combine(testing::ValuesIn(events),
                                          testing::Values(Ends::Asleep, Ends::InALevel, Ends::BehindItsPopup,
                                                          Ends::OnTheSecond)),
                         [](const auto& test) {
                             return std::string(std::get<0>(test.param).name) +
                                    ends[static_cast<int>(std::get<1>(test.param))];
                         });

namespace {

// Does everything that a player can do in one round of each event, and describes the results.
std::string PlayRound() {
    UserData& player = Player();
    const int coins = player.CoinsCount;
    Pass().CheckActivePass();
    // Recorded before anything is played, so a premium pass or tier left over from the round
    // before would change the text.
    std::string round = fmt::format("pass {} {}", Pass().IsPremiumPassActivated(), Pass().CurrentTierIndex());
    // A large amount, meant to complete all tiers so that the loop can claim both rewards of each.
    Pass().PendingCollectedTarget = 1000;
    Pass().UpdateCollectedTarget();
    Pass().ActivatePremiumPass("GPA.1");
    for (int tier = 0; tier < std::ssize(Pass().Tiers()); ++tier) {
        Pass().Claim(Pass().free, tier);
        Pass().Claim(Pass().premium, tier);
    }
    round += fmt::format(", paid {} bank {}", player.CoinsCount - coins, Pass().TakePiggyBank()->Reward.CoinReward);

    const bool hasQuest = Quests().IsEventValid();
    Quests().PendingCollectedTarget = 10000;
    Quests().UpdateCollectedTarget();
    // Counts the rewards before they are taken. Any that remained unpaid would raise the number in
    // the next round.
    round += fmt::format(", quest {} {}", hasQuest, Quests().UnpaidRewards().size());
    Quests().TakeRewards();

    // The tier is noted first and then raised to 3, so the next round shows whether it was set
    // back.
    round += fmt::format(", rush {}", PowerRush::Get().CurrentTier());
    PowerRush::Get().ChangeTier(3);

    round += ", " + FirstOnSale();
    for (int tier = 0; tier < 3; ++tier) StreetSales().UpdateStreetSaleData();
    return round + " to " + FirstOnSale();
}

}  // namespace

// The game stays open from Thursday to Saturday. Then the clock is a year ahead for a moment.
TEST_F(EventRounds, IconsAppearAndDisappearWhileThePlayerIsWatching) {
    Clock::SimulateSleep(24h * 4);
    Visit();
    EXPECT_FALSE(Scenes::FindFirst<StreetSaleIcon>(true)->IsActive());
    Clock::SimulateSleep(24h * 2);
    // Just over a second has to be enough for the icon to appear, without loading the hub again.
    Run(1.1);
    EXPECT_TRUE(Scenes::FindFirst<StreetSaleIcon>(true)->IsActive());
    // The two moves cancel out. The timers get 2.5 seconds after each, so they also update while
    // the date is wrong.
    for (const Ticks by : {24h * 365, -24h * 365}) {
        Clock::MoveWallClock(by);
        Run(2.5);
    }
    std::vector<CountDownTimer*> timers;
    home->content->Object().CollectInChildren(timers);
    // Makes sure that the loop below has timers to check.
    EXPECT_GE(timers.size(), 4u);
    // The 'd' may stand at index 2 at most, as in "12d". A text such as "365d" has it at index 3
    // and fails, and so does a text without any 'd', because npos is larger than 2.
    for (const CountDownTimer* timer : timers) EXPECT_LE(timer->timerTxt->text.find('d'), 2u) << timer->timerTxt->text;
}

TEST_F(EventRounds, EachRoundStartsLikeTheFirst) {
    kit::Edit(corvanePassConfig).Duration = 7;
    RunFrame();
    const std::string first = PlayRound();
    // Equal texts would prove little if no round had offered anything, so the first must contain a
    // quest with five rewards.
    EXPECT_NE(first.find("quest true 5"), std::string::npos) << first;
    for (int week = 1; week <= 3; ++week) {
        // Exactly one week later, each event should be at the same point of its next round.
        Clock::SimulateSleep(24h * 7);
        EXPECT_EQ(PlayRound(), first) << "week " << week;
    }
}

}  // namespace brisklane
