/*
 * Checks how popups pay coins, wait for one another and pass their reward to the coin counter.
 * GrantReward puts the coins into the player's data before a popup shows them, so the tests follow
 * two numbers: Coins for what is stored and the counter's label for what the player sees. Popups
 * opened together wait in PopupManager; Run gives them time to appear or fly away, and Press or
 * Tap moves the top one on. Ads and sign-ins are simulated by objects that register themselves and
 * must exist before the popup that uses them.
 */
#include "engine/device/Notifications.h"
#include "engine/draw/Label.h"
#include "engine/ui/Button.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/HomeScreens.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/rewards/RewardTooltipPanel.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/dialogs/RateAppPopup.h"
#include "meta_shell/home/SignInRewards.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "sdk/SystemDialog.h"
#include "social/league/LeagueRewardPopup.h"
#include "tests/kit/Edit.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum eGamePopups;

// Simulated ad service that keeps the callback instead of finishing the ad, so a test decides when
// the ad ends and with which result.
struct Ads : RewardedAds {
    bool ready = true;
    // Holds nothing until the game asks for an ad; a later request replaces it.
    Callback answer;
    Ads() { Register(); }
    bool IsRewardedVideoAvailable(const std::string&) override { return ready; }
    void ShowRewardedAd(Callback callback, const std::string&, const std::string&, bool) override {
        answer = std::move(callback);
    }
};

class RewardPopupsTest : public HomePopupsTest {
protected:
    // Counts from the coins of a new player, so expectations read as amounts earned: one gift of
    // 50 gives 50.
    int Coins() const { return player.CoinsCount - UserData::DEF_COINS; }
    // Presses any button that continues in the popup on top.
    void PressAnything() {
        // The dialog is reached through its own instance and not through the popup stack, so it
        // must be handled before the search below.
        if (SystemDialog::Instance()) return PressBack();  // the simulated store
        // The order is a priority. WatchAd comes before Next, so an offered bonus is taken first;
        // once its button is hidden, the next call gets to Next.
        for (const char* way :
             {"WatchAd", "Next", "Tap", "Claim", "Frame/Claim", "Frame/Collect", "Frame/Action", "Frame/Rate"}) {
            const BasePopup* top = PopupManager::Instance()->TopPopup();
            const SceneObject* button = top ? top->Object().Find(way) : nullptr;
            // At most one button is tapped per call. If none can be touched yet, nothing happens
            // and the caller has to try again later.
            if (button && button->IsActive() && button->Get<Button>()->CanBeTouched()) return Tap(*button);
        }
    }
    const GenericRewardData fifty{.CoinReward = 50};
};

TEST_F(RewardPopupsTest, TwoRewardsInOneFrameAreBothGivenAndShown) {
    int closed = 0;
    // No frame passes between the two calls, so the second popup has to wait for the first instead
    // of replacing it.
    for (int chest = 0; chest < 2; ++chest)
        GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(fifty), [&] { ++closed; }});
    // Both gifts are stored before either popup has been tapped.
    EXPECT_EQ(Coins(), 100);
    // Each tap may close exactly one popup and run its callback once, hence 1 and then 2.
    for (const int shown : {1, 2}) {
        Run(3);
        Press("Tap");
        Run(2);
        EXPECT_EQ(closed, shown);
    }
    EXPECT_EQ(Top(), NONE);
    // Still 2 * 50: showing and closing the popups must not pay again.
    EXPECT_EQ(Coins(), 100);
}

TEST_F(RewardPopupsTest, RewardIsCountedWhenItFliesAndNotWhileItWaits) {
    // The counter read below is part of this bar, so the bar has to exist first.
    CreateFromTemplate("home/top_bar", &PopupManager::Instance()->Object());
    for (int chest = 0; chest < 3; ++chest) GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(fifty)});
    const Label& counter = *TopHudManager::Instance()->Counter(RewardKind::Coins).count;
    for (int taken = 0; taken < 3; ++taken) {
        Run(3);
        // The player already owns all 150 coins here, but the label must show 0, 50 and 100 of
        // them in turn, because the remaining gifts are still waiting.
        EXPECT_EQ(kit::ShownNumber(counter.text), UserData::DEF_COINS + 50 * taken);
        Press("Tap");
        Run(2);
    }
    EXPECT_EQ(kit::ShownNumber(counter.text), player.CoinsCount);
}

// Opens every kind of reward popup in the table, presses its way through and watches the counter
// in each frame. The number may stay or grow but must not fall, and in the end it must match the
// player's coins.
TEST_F(RewardPopupsTest, CounterNeverFallsForAnyReward) {
    using Generic = GenericRewardPopup;
    const RewardBonus bonus{{.CoinReward = 20}, "Place"};
    struct {
        const char* name;
        std::function<void()> open;
    } const kinds[] = {
        {"shown", [&] { Generic::Open({.reward = GrantReward(fifty), .title = "Yes!", .bonus = bonus}); }},
        {"quest", [&] { Generic::Open({.reward = GrantReward(fifty), .title = "Yes!", .popup = QUEST_REWARD_POPUP}); }},
        {"league", [&] { LeagueRewardPopup::Open(GrantReward(fifty), 1); }},
        {"chest",
         [&] {
             GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(fifty), {}, bonus});
         }},
        {"coins", [&] { GenericPremiumRewardPopup::Open(GrantReward(fifty)); }},
        {"news", [&] { AppAnnouncementPopup::Open({.Rewards = fifty}); }},
        {"daily", [] { DailyLoginPopup::Open(); }},
        {"rating", [] { RateAppPopup::Open(); }},
    };
    Ads ads;
    // The rating popup takes its reward from the configuration. It needs 50 coins to satisfy the
    // same minimum as the other kinds below.
    kit::Edit(LoadedGameConfigurations::Instance().rewardConfig).RewardedRateAppCoins = 50;
    CreateFromTemplate("home/top_bar", &PopupManager::Instance()->Object());
    RunFrames(2);
    const auto counter = [] {
        return kit::ShownNumber(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text);
    };
    for (const auto& [name, open] : kinds) {
        const int before = player.CoinsCount;
        open();
        int shown = before;
        // Runs at least 30 frames, so that a popup has time to appear, then goes on while a popup
        // is open or the counter lags behind. The limit of 900 frames ends the loop if a popup
        // gets stuck.
        for (int frame = 0;
             frame < 900 && (frame < 30 || PopupManager::Instance()->CountAll() > 0 || shown < player.CoinsCount);
             ++frame) {
            // Requests a refresh of the main UI in every frame, even while coins are flying, to
            // show that it neither reveals waiting coins early nor takes shown ones back.
            player.MainUIUpdateCallback();
            // Presses in frames 19, 39, 59 and so on, which leaves the check in frame 10
            // undisturbed.
            if (frame % 20 == 19) PressAnything();
            // The callback is taken out before it runs, so it is called once, and an ad requested
            // from inside it would not be erased.
            if (ads.answer) std::exchange(ads.answer, {})(AdResult::Watched);
            RunFrame();
            // Stops at the first fall, since later frames would compare with a wrong number.
            ASSERT_GE(counter(), shown) << name << ", frame " << frame;
            shown = counter();
            if (frame == 10) EXPECT_EQ(shown, before) << name << " has not come yet";
        }
        EXPECT_EQ(Top(), NONE) << name;
        // A minimum and not an exact sum, because some kinds pay more: those with the bonus give
        // 50 + 20 for the watched ad.
        EXPECT_GE(player.CoinsCount, before + 50) << name;
        EXPECT_EQ(shown, player.CoinsCount) << name;
    }
}

TEST_F(RewardPopupsTest, BonusIsGrantedOnceAndOnlyForAWatchedAd) {
    // The coins add up over the cases: 50, then 50 + 50 = 100, then 100 + 50 + 20 = 170, as only
    // the last ad was watched.
    struct {
        AdResult result;
        int coins;
    } const cases[] = {{AdResult::Closed, 50}, {AdResult::Failed, 100}, {AdResult::Watched, 170}};
    Ads ads;
    for (const auto& [result, coins] : cases) {
        GenericRewardPopup::Open(
            {.reward = GrantReward(fifty), .title = "Yes!", .bonus = {{.CoinReward = 20}, "Place"}});
        Run(2);
        Press("WatchAd");
        ads.answer(result);
        Run(1);
        EXPECT_EQ(Coins(), coins);
        // After a closed or failed ad the player may try again, so the button stays; after a
        // watched one it must go, or the bonus could be taken twice.
        EXPECT_EQ(Part("WatchAd").IsActive(), result != AdResult::Watched);
        Press("Next");
        Run(1);
        EXPECT_EQ(Top(), NONE);
        EXPECT_EQ(Coins(), coins);
    }
}

TEST_F(RewardPopupsTest, AdPaysEvenIfItsPopupIsGone) {
    Ads ads;
    GenericRewardPopup::Open({.reward = GrantReward(fifty), .title = "Yes!", .bonus = {{.CoinReward = 20}, "Place"}});
    Run(2);
    Press("WatchAd");
    // Removes the popup while its ad is still running. The callback must therefore work without
    // the popup: 50 for the gift and 20 for the ad make 70.
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    ads.answer(AdResult::Watched);
    EXPECT_EQ(Coins(), 70);
}

// Simulates a player who is signed in everywhere. Facebook and Google are asked through the
// interface, while Apple's sign-in is recognized by the user id in the player's data.
struct EverySignIn : SignIns {
    EverySignIn() {
        Register();
        Player().AssignAppleUserId("ann");
    }
    bool IsLinkedWithFacebook() override { return true; }
    bool IsLinkedWithGoogle() override { return true; }
};

TEST_F(RewardPopupsTest, CoinsForSigningInComeBeforeTheNextPopup) {
    EverySignIn signIns;
    // Puts the player past the first tutorials, during which no sign-in gift is shown.
    player.FtueStagesCompleted = 100;
    CreateFromTemplate("home/top_bar", &PopupManager::Instance()->Object());
    ShowAppleConnectRewardPopup();
    DailyLoginPopup::Open();
    Run(1);
    Press("Frame/Action");
    Run(1);
    // The coins opened by the button must overtake the calendar, which was already waiting.
    EXPECT_EQ(Top(), GENERIC_PREMIUM_REWARD);
    Run(2);
    // The coin popup leaves without a tap, and then the calendar gets its turn.
    EXPECT_EQ(Top(), DAILY_BONUS);
}

TEST_F(RewardPopupsTest, FirstSignInPaysOnceHoweverItsGiftIsClosed) {
    EverySignIn signIns;
    ShowFacebookConnectRewardPopup();
    // This early call must not mark the gift as paid either, because the loop below expects the
    // 500 coins for Facebook.
    EXPECT_EQ(Coins(), 0) << "nothing may interrupt the first tutorials";
    player.FtueStagesCompleted = 100;
    int coins = 0;
    for (const auto show :
         {ShowFacebookConnectRewardPopup, ShowGoogleConnectRewardPopup, ShowAppleConnectRewardPopup}) {
        // Each service pays separately, so the sum grows to 500, 1000 and 1500.
        coins += 500;
        // The first round pays and opens the popup; the second must do neither.
        for (int time = 0; time < 2; ++time) {
            show();
            // Checked before the popup appears: the coins don't depend on its button, so a scene
            // change can't lose them.
            EXPECT_EQ(Coins(), coins);
            Run(1);
            EXPECT_EQ(Top(), time == 0 ? ONE_ACTION_POPUP : NONE);
            PopupManager::Instance()->PopAllFromStack();  // as if the scene had changed
            Run(1);
        }
    }
}

TEST_F(RewardPopupsTest, DailyGiftIsClaimedOnceADayAndItsChestOpensFirst) {
    LocalNotificationManager::Init();
    EXPECT_TRUE(DailyLoginPopup::IsDue());
    DailyLoginPopup::Open();
    Run(1);
    PopupManager::Open(CORE_LOOP_POPUP);  // waits for the others
    Tap(Part("Frame/Claim"));
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(player.DailyBonusData.StreakDay, 2);
    EXPECT_FALSE(DailyLoginPopup::IsDue());
    Run(3);
    // The chest was requested after the core loop popup but must still come before it.
    EXPECT_EQ(Top(), BRONZE_CHEST_BOX_REWARD);
    Press("Tap");
    Run(2);
    EXPECT_EQ(Top(), CORE_LOOP_POPUP);
    // The gift was claimed at noon, so the reminder comes at ten in the morning of the day after tomorrow.
    const auto reminder = [] { return Notifications::Status(static_cast<int>(eLocalNotification::DAILY_BONUS)); };
    // Noon plus 45 hours is nine in the morning two days later, one hour too early; the next step
    // reaches ten.
    Clock::MoveWallClock(45h);
    EXPECT_EQ(reminder(), NotificationStatus::Scheduled);
    Clock::MoveWallClock(1h);
    EXPECT_EQ(reminder(), NotificationStatus::Delivered);
    EXPECT_TRUE(DailyLoginPopup::IsDue());
}

TEST_F(RewardPopupsTest, SecondCalendarOfTheSameDayGivesNothing) {
    DailyLoginPopup::Open();
    Run(1);
    // Both calendars are opened while the gift is due, so the second has to check again when its
    // button is pressed.
    DailyLoginPopup::Open();
    Tap(Part("Frame/Claim"));
    Run(3);
    Press("Tap");
    Run(2);
    ASSERT_EQ(Top(), DAILY_BONUS);
    // The button just closes this calendar: coins and streak keep the values from the first claim.
    Press("Frame/Claim");
    EXPECT_EQ(Top(), NONE);
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(player.DailyBonusData.StreakDay, 2);
}

TEST_F(RewardPopupsTest, ClosingTheCalendarDoesNotBlockOtherPopups) {
    player.DailyBonusData.StreakDay = 12;  // from a version with a longer calendar
    DailyLoginPopup::Open();
    Run(1);
    PopupManager::Open(CORE_LOOP_POPUP);
    PressBack();
    EXPECT_EQ(Top(), CORE_LOOP_POPUP);
    // Closing is not claiming. No coins are paid and the gift stays due, so the player can come
    // back for it.
    EXPECT_EQ(Coins(), 0);
    EXPECT_TRUE(DailyLoginPopup::IsDue());
}

TEST_F(RewardPopupsTest, GardenerOfTheBackgroundLeavesWhileThePopupShowsHer) {
    // Registers itself as the scene's background, through which the popup finds the gardener to
    // hide.
    struct Background : Murals {
        SceneObject& gardener = SceneObject::Create("Gardener");
        Background() { Register(); }
        SceneObject* Gardener() override { return &gardener; }
    } background;
    GenericRewardPopup::Open({.reward = GrantReward(fifty), .title = "Yes!"});
    Run(3);
    EXPECT_FALSE(background.gardener.IsActive());
    Press("Next");
    // She must return as soon as the popup is dismissed, or the scene would stay without her.
    EXPECT_TRUE(background.gardener.IsActive());
}

TEST_F(RewardPopupsTest, RowsFillLinesAroundTheCentre) {
    // Includes zero rewards, which must give an empty list.
    for (int count = 0; count <= 9; ++count) {
        const std::vector<Vec2> places = RewardPositions(count);
        ASSERT_EQ(static_cast<int>(places.size()), count);
        Vec2 sum;
        for (const Vec2 place : places) sum += place;
        // Places to the left and right cancel out, so a sum of zero means that the lines are
        // centred.
        EXPECT_NEAR(sum.x, 0, 0.1f);
    }
    // Five rewards fill a line of three and a second one of two: places 0 and 2 share a height,
    // and place 3 has a smaller y.
    EXPECT_EQ(RewardPositions(5)[2].y, RewardPositions(5)[0].y);
    EXPECT_LT(RewardPositions(5)[3].y, RewardPositions(5)[0].y);
}

TEST_F(RewardPopupsTest, TooltipSurvivesTheTapThatOpensIt) {
    SceneObject& canvas = Build(R"xml(
        <object><Canvas/>
          <object name="Chest" size="200 200" at="0 -500"><Button/></object>
          <object name="Tip" size="400 300"><RewardTooltipPanel messageText="Text" rewardParent="Rows" row="rewards/row"/>
            <object name="Text" rect="stretch"><Label/></object><object name="Rows" rect="stretch"/></object>
        </object>)xml");
    auto& tip = *canvas.Find("Tip")->Get<RewardTooltipPanel>();
    EXPECT_FALSE(tip.IsActive());
    // The panel opens while the tap is still being handled. As it closes on a tap elsewhere, it
    // must not take this same tap for one.
    canvas.Find("Chest")->Get<Button>()->pressed.Add(
        [&] { tip.Show(GenericRewardData{.CoinReward = 5, .SuppliesReward = 2}); });
    // The second round shows that the old row is replaced: there must again be one row and not
    // two.
    for (int time = 0; time < 2; ++time) {
        Tap(*canvas.Find("Chest"));
        EXPECT_TRUE(tip.IsActive());
        EXPECT_EQ(tip.rewardParent->ChildCount(), 1u);
        Tap(Vec2{5, 5});
        EXPECT_FALSE(tip.IsActive());
    }
}

}  // namespace
}  // namespace brisklane
