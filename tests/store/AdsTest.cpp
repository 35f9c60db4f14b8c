/*
 * Tests ads as a player meets them: rewarded videos, interstitials and a banner, all played by
 * simulated networks. AdsTest creates the ads manager, starts it on demand and collects results,
 * and InterstitialsTest adds the limits for level, delay and interval. A typical test loads an ad,
 * shows it by placement, closes the view itself, and then checks the result and that the game
 * clock runs again. Time is simulated, so each wait has to cover what it stands for, such as
 * loading or watching long enough for the reward.
 */
#include <gmock/gmock.h>

#include "analytics/mirror/FirebaseApplication.h"
#include "board/LevelManager.h"
#include "engine/core/ScopedPause.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/scene/World.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/Audience.h"
#include "game/timers/SecondsTimer.h"
#include "sdk/AdView.h"
#include "sdk/BannerView.h"
#include "sdk/SimulatedAds.h"
#include "sdk/SystemDialog.h"
#include "store/ads/AdsManager.h"
#include "store/ads/library/AdManager.h"
#include "store/ads/test_suite/AdStartOptions.h"
#include "store/ads/test_suite/AdTestSuite.h"
#include "tests/kit/DimmingScreen.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace {

using namespace brisklane;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr double untilLoaded = 10;  // seconds
// Enough for the reward, whereas closing after 2 seconds gives AdResult::Closed.
constexpr double untilWatched = 6;

class AdsTest : public kit::PlayerTest {
protected:
    // Creates the manager but does not start ads, so a test can still set the answer, the player's
    // age or the start options before it calls Start.
    AdsTest() {
        SecondsTimer::Init();
        AdsManager::CreateObject();
    }

    void Start() {
        Finish(AdsManager::Instance()->StartAds());
        Run(untilLoaded);
    }
    void Show(const std::string& placement) {
        // Results are appended rather than overwritten, so a callback that came twice would show
        // up as a second element.
        RewardedAds::Get().ShowRewardedAd([this](AdResult result) { results.push_back(result); }, placement,
                                          "TestScreen");
    }
    static void Answer(const std::string& answer) { Simulation::SetReply("ads", answer); }
    static int CountShown() {
        return static_cast<int>(std::ranges::count(Simulation::Calls(), "show", &Simulation::Call::name));
    }
    // Gives null if no dialog is open, and also if the open one has no AdView. Tests that close
    // the ad without checking depend on it being on the screen at that moment.
    static AdView* ShownAd() {
        const WeakRef<SystemDialog> dialog = SystemDialog::Instance();
        return dialog ? dialog->Object().Get<AdView>() : nullptr;
    }
    void ExpectGameRuns() {
        EXPECT_EQ(ShownAd(), nullptr);
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_FALSE(screen.IsKeptOn());
    }

    kit::DimmingScreen screen;
    std::vector<AdResult> results;
};

// The constructor registers the object, so declaring a local variable is enough to supply the
// player's age. Keep it in scope while ads start.
struct AgeOf : PlayerAge {
    explicit AgeOf(int age) : age(age) { Register(); }
    Task<int> CalculatedAge() override { return FinishedTask(int(age)); }
    const int age;
};

// Finds the first matching call, not the latest. A test that starts ads several times must
// therefore forget the earlier calls, or it reads the old value.
std::string MetaData(const std::string& key) {
    for (const Simulation::Call& call : Simulation::Calls())
        if (const Value* found = call.arguments.Find("key"); found && *found == Value(key))
            return *call.arguments.Find("value")->As<std::string>();
    return "not set";
}

}  // namespace

TEST_F(AdsTest, NetworksKnowWhichPlayersToProtect) {
    struct Case {
        int age;
        bool consent;
        std::string appKey, isChild, isRestricted, isNotForSale;
    };
    // Consent does not override age: at 12 and 15 it is given, yet the child's app key and the
    // first two flags stay. Only do_not_sell differs between them. At 20 consent alone decides,
    // and refusing it sets both the opt-out and do_not_sell.
    for (const Case& one : {Case{12, true, "simulated-child", "true", "true", "true"},
                            Case{15, true, "simulated-child", "true", "true", "false"},
                            Case{20, false, "simulated-adult", "false", "true", "true"},
                            Case{20, true, "simulated-adult", "false", "false", "false"}}) {
        SCOPED_TRACE(one.age);
        // MetaData would otherwise return the values of the first case in every later one.
        Simulation::ForgetCalls();
        // Lets StartAds begin anew, so that each case can get its own app key.
        AdManager::Reset();
        const AgeOf age(one.age);
        player.SetGDPRConsent(one.consent);
        Finish(AdsManager::Instance()->StartAds());
        EXPECT_EQ(SimulatedAds::Instance().AppKey(), one.appKey);
        EXPECT_EQ(MetaData("is_child_directed"), one.isChild);
        EXPECT_EQ(MetaData("is_deviceid_optout"), one.isRestricted);
        EXPECT_EQ(MetaData("do_not_sell"), one.isNotForSale);
    }
}

TEST_F(AdsTest, NoAdIsRequestedUntilTheAgeIsKnown) {
    {
        // An age of -1 is outside the accepted range of 0 to 99, so nothing at all may reach the
        // networks.
        const AgeOf unknown(-1);
        Start();
        EXPECT_THAT(Simulation::Calls(), IsEmpty());
        EXPECT_TRUE(log.Has("Age must be between 0 and 99"));
        // Without an ad the caller still gets its answer, and at once: no frame runs between this
        // call and the check.
        Show(AdPlacement::FreeGems);
        EXPECT_THAT(results, ElementsAre(AdResult::Closed));
    }
    // The unknown age has gone out of scope. Starting again with a valid age must work without a
    // reset.
    const AgeOf grown(30);
    Start();
    EXPECT_TRUE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems));
}

TEST_F(AdsTest, GamePausesDuringAnAdAndGetsOneResult) {
    Start();
    struct Case {
        std::string answer;
        double watched;  // seconds until the player closes the ad
        AdResult result;
    };
    for (const Case& one : {Case{"", untilWatched, AdResult::Watched}, Case{"", 2, AdResult::Closed},
                            Case{"closed", 3, AdResult::Closed}, Case{"failed", 0, AdResult::Failed}}) {
        SCOPED_TRACE(one.answer + " " + std::to_string(one.watched));
        // Loading has to succeed in each case. The answer under test is set only afterwards, so it
        // affects showing the ad and not loading it.
        Answer("");
        RewardedAds::Get().LoadRewardedAd(AdPlacement::LivesRefill);
        Run(untilLoaded);
        results.clear();
        Answer(one.answer);
        Show(AdPlacement::LivesRefill);
        RunFrames(2);
        // The failing case has 0 seconds, because no view is expected to appear.
        if (one.watched > 0) {
            ASSERT_TRUE(ShownAd());
            { const ScopedPause pause; }  // as if the player had left a level
            // The pause that has just ended must not restart the clock, since the ad still needs
            // it stopped.
            RunFrame();
            EXPECT_EQ(Clock::TimeScale(), 0);
            EXPECT_TRUE(screen.IsKeptOn());
            Run(one.watched);
        }
        // The ad may already have ended by itself, depending on the answer.
        if (ShownAd()) ShownAd()->Close();
        // The result can come a while after closing, because a late reward is still accepted, as
        // the next test shows.
        Run(3);
        EXPECT_THAT(results, ElementsAre(one.result));
        ExpectGameRuns();
    }
    // Of the four cases only the one that was watched to the end is counted.
    EXPECT_EQ(player.RewardedVideoSeen, 1);
}

TEST_F(AdsTest, RewardCountsIfItArrivesJustAfterTheEnd) {
    Start();
    Show(AdPlacement::FreeGems);
    RunFrames(2);
    // Closed after two frames, far too early to have earned the reward by watching.
    ShownAd()->Close();
    Run(1);
    // One second after closing, the result is still open, which leaves time for the reward event
    // raised by hand below. That event must turn it into Watched, with no Closed before or after
    // it.
    EXPECT_THAT(results, IsEmpty());
    SimulatedAds::Instance().Events(AdUnitTypes::rewarded_video).Rewarded({});
    RunFrame();
    EXPECT_THAT(results, ElementsAre(AdResult::Watched));
    ExpectGameRuns();
}

TEST_F(AdsTest, BackKeyClosesOnlyTheAd) {
    Start();
    Show(AdPlacement::FreeGems);
    RunFrames(2);
    Input::PressKey(Key::Back);
    RunFrame();
    // The ad has used up the key press, so a screen beneath it cannot react to the same press.
    EXPECT_FALSE(Input::ClaimBackPressed());
    Input::ReleaseKey(Key::Back);
    Run(3);
    EXPECT_THAT(results, ElementsAre(AdResult::Closed));
}

TEST_F(AdsTest, OneAdServesAllPlacementsAndChangesAreReported) {
    std::string events;
    RewardedAds::Get().AvailabilityChanged.Add([&events] {
        // Adds one sign for FreeGems and one for CoinDoubler, then a space. "++ " means that both
        // became available.
        for (const char* placement : {AdPlacement::FreeGems, AdPlacement::CoinDoubler})
            events += RewardedAds::Get().IsRewardedVideoAvailable(placement) ? '+' : '-';
        events += ' ';
    });
    const auto endsWith = [&events](const char* last) { return events.ends_with(last); };
    Answer("empty");
    Start();
    EXPECT_TRUE(endsWith("-- "));
    Show(AdPlacement::CoinDoubler);
    EXPECT_THAT(results, ElementsAre(AdResult::Closed));
    Answer("");
    Run(35);  // the networks repeat the request automatically
    EXPECT_TRUE(endsWith("++ "));
    Show(AdPlacement::CoinDoubler);
    // Both placements share one ad, so while it plays neither of them has any. A second after it
    // closes, the next one is ready for both.
    Run(1);
    EXPECT_TRUE(endsWith("-- "));
    Run(untilWatched);
    ShownAd()->Close();
    Run(1);
    EXPECT_TRUE(endsWith("++ "));
}

TEST_F(AdsTest, CappedPlacementsAreNotLoaded) {
    // Two different caps are tested: the answer makes the network side cap FreeBooster, while the
    // library itself caps LivesRefill through the function below. FreeGems is affected by neither.
    Answer(std::string("capped ") + AdPlacement::FreeBooster);
    AdManager::Instance().Capping.Placements[AdPlacement::LivesRefill] = [] { return true; };
    Start();
    EXPECT_TRUE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems));
    EXPECT_FALSE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeBooster));
    EXPECT_FALSE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::LivesRefill));
}

TEST_F(AdsTest, RequestsWaitForEachOtherAndAreRepeatedLast) {
    Answer("empty");
    Finish(AdsManager::Instance()->StartAds());
    Run(1);
    std::string events;
    const auto request = [&](RequestType type, std::string name) {
        AdRequest asked;
        asked.Placement = name;
        asked.Type = type;
        asked.ResponseCallback = [&events, name](const AdResponse& response) {
            events += name + (response.Status == ResponseStatus::Success ? "+ " : "- ");
        };
        AdManager::Instance().Request(AdUnitTypes::interstitial, asked);
    };
    request(RequestType::Multiple, "again");
    request(RequestType::Single, "once");
    // Neither request reports anything in the first 30 seconds. By 45 the Single one gives up with
    // "once- ", while the Multiple one keeps trying without reporting its failures. It was placed
    // first but answers last, with "again+ ", after ads have become available.
    Run(30);
    EXPECT_EQ(events, "");
    Run(15);
    EXPECT_EQ(events, "once- ");
    Answer("");
    Run(25);
    EXPECT_EQ(events, "once- again+ ");
}

TEST_F(AdsTest, BannerPausesTheGameOnlyWhileItsPageIsOpen) {
    Start();
    AdTestSuite& suite = AdTestSuite::Instance();
    suite.banner = "SMART top";
    suite.Do("Load", "Banner");
    Run(4);
    ASSERT_TRUE(BannerView::Instance());
    // Loading creates the view but keeps it hidden until Show.
    EXPECT_FALSE(BannerView::Instance()->Object().IsActive());
    suite.Do("Show", "Banner");
    RunFrame();
    EXPECT_TRUE(BannerView::Instance()->Object().IsActive());
    ExpectGameRuns();
    // A visible banner leaves the game running; only the page that a press opens stops the clock,
    // until that page is closed.
    BannerView::Instance()->Press();
    RunFrame();
    EXPECT_EQ(Clock::TimeScale(), 0);
    ShownAd()->Close();
    RunFrame();
    ExpectGameRuns();
    suite.Do("Destroy", "Banner");
    EXPECT_FALSE(BannerView::Instance());
    suite.Do("Show", "Banner");
    EXPECT_EQ(suite.RecentEvents().back(), "The is no banner loaded. Please call LoadBanner API.");
}

TEST_F(AdsTest, DevelopersCanChooseATestPlayerAndLoadAdsManually) {
    // Has to be saved before StartAds, which takes the player from it. No AgeOf is needed here:
    // the "Child" player alone leads to the child's app key.
    AdStartOptions{.player = "Child", .isLoadedManually = true}.Save();
    Finish(AdsManager::Instance()->StartAds());
    EXPECT_EQ(SimulatedAds::Instance().AppKey(), "simulated-child");
    Run(untilLoaded);
    EXPECT_TRUE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems));
    Show(AdPlacement::FreeGems);
    Run(1);
    ShownAd()->Close();
    Run(untilLoaded);  // the placement requests the next ad
    EXPECT_TRUE(RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems));
    // One load for the first ad and one after it was closed. More would mean that ads are also
    // being loaded automatically.
    EXPECT_EQ(std::ranges::count(Simulation::Calls(), "load", &Simulation::Call::name), 2);
}

TEST_F(AdsTest, TestPlayerKeepsItsData) {
    const AdStartOptions options{.player = "Payer"};
    const AdUserData payer = options.Player().value();
    // Player() is called again to make sure that it describes the same player each time. The user
    // id is not fixed in this test, so the next check takes it from the object.
    EXPECT_EQ(payer.ToString(), options.Player()->ToString());
    EXPECT_EQ(payer.ToString(), "[ Ad User Id (Profile Id): " + payer.UserId +
                                    ", Level: 200, ConsentGiven: True, Age: 45, NumberofIAPS: 8, UserCreationDate: "
                                    "2026-03-01 12:00:00, CustomParameters: [spenderBracket : high,consentGiven : "
                                    "true] ]");
}

// Prepares a player who may see an interstitial right away, with one already loaded. Each test
// then changes a single condition.
class InterstitialsTest : public AdsTest {
protected:
    InterstitialsTest() {
        // The values are set before OnConfigsLoaded announces them and before ads start.
        config.InterstitialStartLevel = 5;
        config.InterstitialDelayTimeOnSessionStart = 0;
        config.InterstitialTimeInterval = 240;
        player.CurrentMatchThreeLevel = 6;
        AdsManager::Instance()->OnConfigsLoaded();
        Start();
        Interstitials::Get().LoadInterstitial(AdPlacement::LevelEndInterstitial);
        Run(untilLoaded);
    }
    // Returns true if the player saw an interstitial.
    bool Offer(int deductLevel = 1) {
        Interstitials::Get().ShowInterstitial(AdPlacement::LevelEndInterstitial, deductLevel);
        RunFrames(2);
        const bool isShown = ShownAd();
        if (isShown) ShownAd()->Close();
        // Gives the game two frames to resume. The check that follows also runs when no ad was
        // shown, so a refused offer must not leave the game paused.
        RunFrames(2);
        ExpectGameRuns();
        return isShown;
    }

    // A reference to the live configuration, so a test can change a limit after the setup.
    AdsConfigs& config = kit::Edit(configs.miscellaneousConfigs).AdsConfig;
};

TEST_F(InterstitialsTest, PayersAndBeginnersSeeNoInterstitials) {
    // With one level deducted, level 5 counts as 4 and stays below the start level of 5, while
    // level 6 counts as 5 and just reaches it.
    player.CurrentMatchThreeLevel = 5;
    EXPECT_FALSE(Offer());
    player.CurrentMatchThreeLevel = 6;
    // Even a single small purchase spares the player interstitials.
    player.TotalIAPAmount = 0.99f;
    EXPECT_FALSE(Offer());
    player.TotalIAPAmount = 0;
    EXPECT_TRUE(Offer());
    EXPECT_EQ(player.InterstitialSeen, 1);
}

TEST_F(InterstitialsTest, CooldownAppliesEvenIfNoAdWasReady) {
    // This offer shows nothing but still starts the interval of 240 seconds. The next offer is
    // refused after 235 and accepted after 235 + 12 = 247. The second round repeats this after an
    // ad that was really shown.
    Answer("empty");
    EXPECT_FALSE(Offer());
    Answer("");
    for (int time = 0; time < 2; ++time) {
        Interstitials::Get().LoadInterstitial(AdPlacement::LevelEndInterstitial);  // as each level does
        Run(235);
        EXPECT_FALSE(Offer());
        Run(12);
        EXPECT_TRUE(Offer());
    }
}

TEST_F(InterstitialsTest, LongAbsenceStartsANewSession) {
    config.InterstitialDelayTimeOnSessionStart = 60;
    // Moves the wall clock while the game is paused, as if the player had been away.
    const auto leaveFor = [](int seconds) {
        World::SendPaused(true);
        Clock::MoveWallClock(std::chrono::seconds(seconds));
        World::SendPaused(false);
    };
    // An absence of 1801 seconds starts a new session, so the delay of 60 applies and 62 seconds
    // pass before the next try. Exactly 1800 does not, and the offer succeeds immediately.
    leaveFor(1801);
    EXPECT_FALSE(Offer());
    Run(62);
    leaveFor(1800);
    EXPECT_TRUE(Offer());

    Interstitials::Get().LoadInterstitial(AdPlacement::LevelEndInterstitial);
    // Only time spent in the game counts towards the interval: despite the long absence, the offer
    // is refused after 235 seconds and accepted after 247.
    leaveFor(1801);
    Run(235);
    EXPECT_FALSE(Offer()) << "the new session has shortened the time since the last ad";
    Run(12);
    EXPECT_TRUE(Offer());
}

TEST_F(InterstitialsTest, AdEndsIfTheNextOneFailsToLoad) {
    Interstitials::Get().ShowInterstitial(AdPlacement::LevelEndInterstitial, 1);
    RunFrames(2);
    EXPECT_EQ(Clock::TimeScale(), 0);
    // Raised while an ad is on the screen. For the game the ad is over: the clock runs again and
    // nothing is counted as seen. The simulated view is still open, so the test closes it at the
    // end.
    SimulatedAds::Instance().Events(AdUnitTypes::interstitial).LoadFailed({509, "No ads to show"});
    RunFrames(2);
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(player.InterstitialSeen, 0);
    ShownAd()->Close();
}

TEST_F(AdsTest, AdEventsAreReported) {
    FirebaseApplication::Init();
    Start();
    Show(AdPlacement::FreeGems);
    Run(untilWatched);
    ShownAd()->Close();
    // The result is not checked here, because the loop below names each event that is missing.
    Await([this] { return log.Has("ad_impression") && log.Has("rewarded_ad_served"); });
    for (const char* event :
         {"ad_loaded", "rewarded_ad_clicked", "ad_will_play", "ad_impression", "rewarded_ad_served"})
        EXPECT_TRUE(log.Has(event)) << event;
    EXPECT_FALSE(log.Has("ad_request"));  // rewarded ads are loaded without a request
}
