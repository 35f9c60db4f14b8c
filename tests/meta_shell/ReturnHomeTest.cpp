/*
 * Checks the round of popups and gifts that starts when the player comes home from a level, a
 * pause or a fresh start. Tests set up the profile, the stored end of the session and the bridge,
 * call ComeHome and compare the complete list from PopupsInOrder, its first entry or the coins.
 * Fake features with fixed turns show where the real popups fit in. What one arrival uses up must
 * not come back on the next, so many tests come home twice.
 */
#include "board/level_flow/GiveWonLevel.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/World.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/profile/FileTime.h"
#include "game/reminders/NotificationManager.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/ReturnHome.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum eGamePopups;

// A feature that opens a popup when its turn comes.
template <HomeTurn turn>
struct Feature : HomePopups<turn> {
    // Set to NONE, the feature is still asked in its turn but adds nothing to the list.
    eGamePopups popup;
    // The answer of OpenDue. When true, the features and gifts that come later in the round must
    // wait for another arrival.
    bool keepsOthersBack = false;
    // Keeps what the feature was told, so that a test can tell a launch from a return after a win.
    HomeArrival heard;
    explicit Feature(eGamePopups popup) : popup(popup) {}
    // The fixture owns all fakes, but one that never calls this stays out of the round.
    void TakePlace() { this->Register(); }
    bool OpenDue(const HomeArrival& arrival) override {
        heard = arrival;
        if (popup != NONE) PopupManager::Open(popup);
        return keepsOthersBack;
    }
};

// Stands in for advertising campaigns. It opens no popup, so its appearances are visible in shown
// and not in the list of popups.
struct OtherGames : Campaigns {
    int shown = 0;
    void TakePlace() { Register(); }
    bool Find(const std::string& placement) override { return placement == "SessionStart"; }
    void Open(const std::string&) override { ++shown; }
};

class ReturnHomeTest : public HomeTest {
protected:
    // Prepares a win as the level would: next level reached, won level queued for its reward,
    // bridge informed. ReturnFrom(13) therefore arrives at level 14. The queue is added to and not
    // replaced, so older rewards survive.
    void ReturnFrom(int wonLevel) {
        player.CurrentMatchThreeLevel = wonLevel + 1;
        LevelsToReward.Add(std::to_string(wonLevel));
        MetaIngameDataBridge::Instance().LevelCompleted = true;
        MetaIngameDataBridge::Instance().LoadingMetaFromGame = true;
        ComeHome();
    }
    // The campaigns always take part and the offers depend on their own flag, which is why both
    // come before the early return.
    void TakePlaces() override {
        otherGames.TakePlace();
        if (hasOffers) offers.TakePlace();
        if (!hasFeatures) return;
        pass.TakePlace();
        quests.TakePlace();
    }
    // Moves the stored end of the session and not the clock. A negative time gives an end that is
    // still to come.
    void HaveBeenAwayFor(Ticks time) {
        Preferences::SetText("SessionEndTimeStamp", ToFileTime(Clock::UtcNow() - time));
    }

    // Set this and hasOffers before the first ComeHome, since TakePlaces reads them.
    bool hasFeatures = false;
    bool hasOffers = false;
    OtherGames otherGames;
    Feature<HomeTurn::SeasonPass> pass{HELP_POPUP};
    Feature<HomeTurn::Quests> quests{CORE_LOOP_POPUP};
    Feature<HomeTurn::Offers> offers{LANG_POPUP};
};

TEST_F(ReturnHomeTest, DuePopupsOpenInTheirOrder) {
    hasFeatures = true;
    HaveBeenAwayFor(24h * 4);
    ComeHome();
    // The second popup is the gift for four days away. The last one belongs to the quests, whose
    // turn comes after the daily bonus.
    EXPECT_EQ(PopupsInOrder(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));
    EXPECT_TRUE(quests.heard.isLaunch);

    // Level 11 brings infinite lives. At level 14, the game asks for a rating.
    ReturnFrom(11);
    EXPECT_EQ(PopupsInOrder(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));
    EXPECT_TRUE(quests.heard.levelWon);
    EXPECT_FALSE(quests.heard.isLaunch);
    // Winning 13 leads to level 14, where the rating popup takes the place that the gift had
    // before.
    ReturnFrom(13);
    EXPECT_EQ(PopupsInOrder(), (std::vector{HELP_POPUP, RATE_APP, DAILY_BONUS, CORE_LOOP_POPUP}));

    // A tutorial about the pass postpones everything else.
    pass.keepsOthersBack = true;
    ComeHome();
    // The pass opens its own popup first and then stops the round, so even the daily bonus is
    // missing.
    EXPECT_EQ(PopupsInOrder(), std::vector{HELP_POPUP});
}

TEST_F(ReturnHomeTest, LivesForAWonLevelComeEvenIfTheGameHasEnded) {
    // Nothing else points to a won level here, so the gift depends on this number alone.
    CustomDataManager::Instance()->SetInt("LevelToReward", 11);  // saved by older versions of the game
    for (const bool isFirst : {true, false}) {
        ComeHome();
        // The stored level is used up by the first arrival. On the second, the daily bonus is
        // first in line.
        EXPECT_EQ(PopupsInOrder().front(), isFirst ? GENERIC_REWARD_POPUP : DAILY_BONUS);
    }
}

TEST_F(ReturnHomeTest, LivesForAWonLevelSurviveATutorialAndTheNextWin) {
    hasFeatures = true;
    pass.popup = NONE;
    pass.keepsOthersBack = true;
    ReturnFrom(11);
    // The pass opens nothing itself and still stops the round. The lives of level 11 stay queued.
    EXPECT_EQ(PopupsInOrder(), std::vector<eGamePopups>());
    pass.keepsOthersBack = false;
    ReturnFrom(12);
    // The queue now holds 11 and 12, and the gift for 11 comes although a later level was won in
    // the meantime.
    EXPECT_EQ(PopupsInOrder().front(), GENERIC_REWARD_POPUP);
    EXPECT_TRUE(LivesManager::Instance()->IsInfiniteActive());
}

TEST_F(ReturnHomeTest, KilledGameGivesTheWelcomeGiftOnlyOnce) {
    HaveBeenAwayFor(24h * 4);
    // Saves the absence, so that Reload returns to a state in which a gift could be due. Without
    // this the second start would prove little.
    Preferences::Save();
    const int before = player.CoinsCount;
    for (int start = 0; start < 2; ++start) {
        ComeHome();
        Run(2);
        EXPECT_GT(player.CoinsCount, before);
        // After Reload just saved values count, so the first arrival must have saved that its gift
        // was given.
        EXPECT_EQ(PopupsInOrder().front(), start == 0 ? GENERIC_REWARD_POPUP : DAILY_BONUS);
        Preferences::Reload();  // discard what was not saved
    }
}

TEST_F(ReturnHomeTest, OtherScreensAlsoCountRewardsThatWaitForTheirPopup) {
    hasFeatures = true;
    HaveBeenAwayFor(24h * 4);
    ComeHome();
    Run(2);
    ASSERT_EQ(Top(), HELP_POPUP);
    const auto shown = [] {
        return kit::ShownNumber(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text);
    };
    // The profile has the gift already, while the counter leaves it out until its popup has had
    // its turn.
    EXPECT_NE(shown(), player.CoinsCount);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
    RunFrame();
    // Away from the hub the popup can't open, so one frame later the counter shows the whole
    // balance.
    EXPECT_EQ(shown(), player.CoinsCount);
}

TEST_F(ReturnHomeTest, AllFeaturesOpenTheirPopupsInOrder) {
    hasFeatures = hasOffers = true;
    HaveBeenAwayFor(24h * 4);
    MetaIngameDataBridge::Instance().PowerRushOpenPopup = true;
    ComeHome();
    // The event comes after the welcome gift and before the daily bonus, and the offers come last.
    EXPECT_EQ(PopupsInOrder(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, POWER_RUSH_EVENT, DAILY_BONUS,
                                            CORE_LOOP_POPUP, LANG_POPUP}));
    EXPECT_FALSE(MetaIngameDataBridge::Instance().PowerRushOpenPopup);
}

TEST_F(ReturnHomeTest, PopupsOfTheHubDoNotOpenOnOtherScreens) {
    hasFeatures = true;
    ComeHome();
    Run(2);
    ASSERT_EQ(Top(), HELP_POPUP);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
    EXPECT_EQ(PopupsInOrder(), std::vector<eGamePopups>());
    MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
    // The round continues where it stopped. HELP_POPUP was already closed and does not open again.
    EXPECT_EQ(PopupsInOrder(), (std::vector{DAILY_BONUS, CORE_LOOP_POPUP}));
}

TEST_F(ReturnHomeTest, CampaignsDoNotCoverOtherPopups) {
    hasFeatures = hasOffers = true;
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    ComeHome();
    Run(3);
    // After three seconds the daily bonus is still open, and the campaign must not cover it.
    EXPECT_EQ(otherGames.shown, 0);
    EXPECT_EQ(PopupsInOrder(), std::vector{DAILY_BONUS});
    Run(1);
    EXPECT_EQ(otherGames.shown, 1);
}

TEST_F(ReturnHomeTest, CampaignWaitsForTheDialogueAtTheHub) {
    hasFeatures = hasOffers = true;
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    // Removes the daily bonus from the round, so that nothing but the fade layer can delay the
    // campaign.
    player.DailyLoginClaimed(Clock::UtcNow());
    ComeHome();
    // The story does the same at this point.
    PopupManager::WhenFree(*MainUI::Instance(), [] { MainUI::Instance()->ActivateFadeLayer(); });
    PopupsInOrder();
    EXPECT_EQ(otherGames.shown, 0);
    MainUI::Instance()->DeactivateFadeLayer();
    PopupsInOrder();
    EXPECT_EQ(otherGames.shown, 1);
}

TEST_F(ReturnHomeTest, CampaignDoesNotFollowThePlayerIntoALevel) {
    hasFeatures = hasOffers = true;
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    player.DailyLoginClaimed(Clock::UtcNow());
    ComeHome();
    // The campaign has not opened yet at this moment. Going into a level now must drop it, even
    // after five more seconds.
    Run(0.9);
    LoadingScreen::Instance()->LoadingAction(false, false);
    Run(5);
    EXPECT_EQ(otherGames.shown, 0);
}

TEST_F(ReturnHomeTest, LongestReachedAbsenceIsRewardedOnce) {
    struct {
        Ticks away;
        int coins;
    } const cases[] = {{24h * 2, 0}, {24h * 3, 100}, {24h * 20, 250}, {24h * 400, 500}, {-24h * 5, 0}};
    for (const auto& [away, coins] : cases) {
        HaveBeenAwayFor(away);
        const int before = player.CoinsCount;
        ComeHome();
        Run(2);
        EXPECT_EQ(player.CoinsCount, before + coins);
        // A second arrival without a new absence must add nothing.
        ComeHome();
        Run(2);
        EXPECT_EQ(player.CoinsCount, before + coins);
    }
    // A stamp that is no number must not count as an endless absence, so just the daily bonus
    // opens.
    Preferences::SetText("SessionEndTimeStamp", "yesterday");
    ComeHome();
    EXPECT_EQ(PopupsInOrder(), std::vector{DAILY_BONUS});
}

TEST_F(ReturnHomeTest, AbsenceDuringALevelIsRewardedAfterIt) {
    // The absence is not written by hand here. This component is in the scene so that the pauses
    // are noticed.
    SceneObject::Create("Reminders").Add<NotificationManager>();
    for (const Ticks away : {Ticks(24h * 8), Ticks(30s)}) {  // the second pause stands for an ad
        World::SendPaused(true);
        Clock::MoveWallClock(away);
        World::SendPaused(false);
    }
    const int before = player.CoinsCount;
    ReturnFrom(12);
    Run(2);
    // The eight days must still count, although a pause of 30 seconds followed them.
    EXPECT_GT(player.CoinsCount, before);
}

TEST_F(ReturnHomeTest, TwoGiftsAtOnceAreBothShown) {
    HaveBeenAwayFor(24h * 4);
    ReturnFrom(11);
    // One gift is for the days away and the other for level 11. Both come before the daily bonus.
    EXPECT_EQ(PopupsInOrder(), (std::vector{GENERIC_REWARD_POPUP, GENERIC_REWARD_POPUP, DAILY_BONUS}));
}

TEST_F(ReturnHomeTest, PlayerWithBoostersButNoLivesGetsSomeOnceAWeek) {
    player.AddBooster(BoostType::Hand, 100);
    ComeHome();
    EXPECT_EQ(PopupsInOrder(), std::vector{DAILY_BONUS}) << "the player still has lives";
    while (LivesManager::Instance()->LivesCount() > 0) LivesManager::Instance()->DeductLife();
    ComeHome();
    // Without lives but with a hundred boosters, the player is given infinite lives, as the next
    // check shows.
    EXPECT_EQ(PopupsInOrder(), (std::vector{GENERIC_REWARD_POPUP, DAILY_BONUS}));
    EXPECT_TRUE(LivesManager::Instance()->IsInfiniteActive());
    Clock::SimulateSleep(24h);
    Run(2);
    // The lives of the first gift must have run out, or the next arrival would not test the weekly
    // limit.
    ASSERT_FALSE(LivesManager::Instance()->IsInfiniteActive());
    while (LivesManager::Instance()->LivesCount() > 0) LivesManager::Instance()->DeductLife();
    ComeHome();
    // 1 March was a Sunday, so a new week has started.
    EXPECT_EQ(PopupsInOrder().front(), GENERIC_REWARD_POPUP);
    ComeHome();
    EXPECT_EQ(PopupsInOrder().front(), DAILY_BONUS);
    // Twenty days in seconds, so 13 days are left after the sleep of seven. The new week alone
    // must not bring another gift.
    LivesManager::Instance()->AddInfinityLives(3600 * 24 * 20);
    Clock::SimulateSleep(24h * 7);
    ComeHome();
    EXPECT_EQ(PopupsInOrder().front(), DAILY_BONUS) << "infinite lives are still active";
}

TEST_F(ReturnHomeTest, GameAsksForARatingOnlyAtCertainLevels) {
    struct {
        int level, timesShown, rated;
        bool asks;
    } const cases[] = {{13, 0, 0, false}, {14, 0, 0, true},  {15, 0, 0, false},
                       {34, 2, 0, true},  {34, 3, 0, false}, {34, 0, 1, false}};
    for (const auto& [level, timesShown, rated, asks] : cases) {
        player.CurrentMatchThreeLevel = level;
        Preferences::SetInt("AppRatedShown", timesShown);
        Preferences::SetInt("AppRated", rated);
        EXPECT_EQ(CanShowRateApp(), asks) << level;
    }
}

}  // namespace
}  // namespace brisklane
