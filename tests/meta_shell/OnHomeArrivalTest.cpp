/*
 * Checks which popups open when the player arrives at the home screen, in which order, and which
 * gifts come with them. A test prepares the profile, the preferences and the bridge from the
 * level, then calls LoadHome and compares what CloseAllPopups returns or how the balance has
 * changed. Fake features take their turns among the real popups and record the arrival they were
 * told about. Profile and preferences persist between arrivals within a test, so later
 * expectations often depend on earlier ones.
 */
#include <gmock/gmock.h>

#include "board/level_flow/SaveWonLevel.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/World.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/lives/LivesManager.h"
#include "game/profile/FileTime.h"
#include "game/reminders/NotificationManager.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/OnHomeArrival.h"
#include "sdk/Simulation.h"
#include "tests/kit/Edit.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum eGamePopups;
using testing::Contains;
using testing::Not;

// A feature that opens a popup when its turn comes.
template <HomeTurn turn>
struct Feature : HomePopups<turn> {
    // With NONE the feature still gets its turn but opens nothing, so a test can look at the other
    // popups alone.
    eGamePopups popup;
    // Returned from OpenPending. True ends the round, and features with later turns open nothing
    // on this arrival.
    bool skipsOthers = false;
    // A copy of the latest arrival, kept so that a test can check isLaunch and levelWon after the
    // popups are closed.
    HomeArrival lastArrival;
    explicit Feature(eGamePopups popup) : popup(popup) {}
    // Registration is separate from construction, so the fixture can own a fake that takes no part
    // in a test. The base depends on the template parameter, hence this->.
    void Install() { this->Register(); }
    bool OpenPending(const HomeArrival& arrival) override {
        lastArrival = arrival;
        if (popup != NONE) PopupManager::Open(popup);
        return skipsOthers;
    }
};

// Has something to show for the placement "SessionStart" alone. Open just counts and puts no popup
// on the screen, so tests read shown instead of the popup list.
struct OtherGames : Campaigns {
    int shown = 0;
    void Install() { Register(); }
    bool Find(const std::string& placement) override { return placement == "SessionStart"; }
    void Open(const std::string&) override { ++shown; }
};

class HomeArrivalTest : public HomeTest {
protected:
    // Leaves the state that a won level leaves and then loads the home screen. After
    // ReturnFrom(12) the player stands at level 13, and "12" has been added to LevelsToReward next
    // to levels still waiting there. LoadHome must come last because it reads all this.
    void ReturnFrom(int wonLevel) {
        player.CurrentMatchThreeLevel = wonLevel + 1;
        LevelsToReward.Add(std::to_string(wonLevel));
        MetaIngameDataBridge::Instance().LevelCompleted = true;
        MetaIngameDataBridge::Instance().LoadingMetaFromGame = true;
        LoadHome();
    }
    // Offers are handled before the early return, so hasOffers works without hasFeatures. The
    // campaigns take part in every test.
    void InstallFakes() override {
        otherGames.Install();
        if (hasOffers) offers.Install();
        if (!hasFeatures) return;
        pass.Install();
        quests.Install();
    }
    // Stores the end of the last session as a moment before now. A negative time puts that end
    // into the future.
    void SetAbsence(Ticks time) { Preferences::SetText("SessionEndTimeStamp", ToFileTime(Clock::UtcNow() - time)); }

    // Both flags are read in InstallFakes, so a test sets them before its first LoadHome.
    bool hasFeatures = false;
    bool hasOffers = false;
    OtherGames otherGames;
    // The popup types merely tell the fakes apart in the expected lists: HELP_POPUP stands for the
    // pass, CORE_LOOP_POPUP for the quests and LANG_POPUP for the offers.
    Feature<HomeTurn::SeasonPass> pass{HELP_POPUP};
    Feature<HomeTurn::Quests> quests{CORE_LOOP_POPUP};
    Feature<HomeTurn::Offers> offers{LANG_POPUP};
};

// The player has begun a level before the progress was saved.
TEST_F(HomeArrivalTest, PlayerIsThankedForSigningInAfterTheLevel) {
    // Registers itself on construction and reports each save as successful at once, so the arrival
    // does not wait for a server.
    struct Online : ProfileBackend {
        Online() { Register(); }
        Task<bool> SaveOnline() override { co_return true; }
    } online;
    player.AssignAppleUserId("ann");
    ReturnFrom(10);
    EXPECT_THAT(CloseAllPopups(), Contains(ONE_ACTION_POPUP));
}

TEST_F(HomeArrivalTest, DuePopupsOpenInTheirOrder) {
    hasFeatures = true;
    SetAbsence(24h * 4);
    LoadHome();
    // The four days away bring the GENERIC_REWARD_POPUP here. It comes after the pass and before
    // the daily bonus.
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));
    EXPECT_TRUE(quests.lastArrival.isLaunch);

    // Level 10 brings infinite lives. At level 13, the game asks for a rating.
    ReturnFrom(10);
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));
    EXPECT_TRUE(quests.lastArrival.levelWon);
    EXPECT_FALSE(quests.lastArrival.isLaunch);
    // Winning level 12 puts the player at 13, the level at which the rating is due.
    ReturnFrom(12);
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, RATE_APP, DAILY_BONUS, CORE_LOOP_POPUP}));

    // Brings the unlocking of teams to level 20, so that the next win reaches it.
    kit::Edit(LoadedGameConfigurations::Instance().miscellaneousConfigs).ClanConfigsData.UnlockLevel = 20;
    // Overrides nothing, so the defaults of Team apply. It registers here and not earlier, which
    // means that the arrivals above ran without a Team.
    struct NoTeam : Team {
        NoTeam() { Register(); }
    } team;
    ReturnFrom(20);
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, JOIN_CLAN_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));
    // The invitation to join a team belongs to the arrival after level 20 and is not repeated one
    // level later.
    ReturnFrom(21);
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, DAILY_BONUS, CORE_LOOP_POPUP}));

    // A tutorial about the pass postpones everything else.
    pass.skipsOthers = true;
    LoadHome();
    // The pass still opens its own popup before it holds back the rest.
    EXPECT_EQ(CloseAllPopups(), std::vector{HELP_POPUP});
}

TEST_F(HomeArrivalTest, LivesForAWonLevelComeEvenIfTheGameHasEnded) {
    // Neither the list of won levels nor the bridge is filled, as after a restart. The gift must
    // come from this single stored number.
    CustomDataManager::Instance()->SetInt("LevelToReward", 10);  // saved by older versions of the game
    for (const bool isFirst : {true, false}) {
        LoadHome();
        // The first arrival uses up the stored level, so the second must not give the lives again.
        EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP).Times(isFirst ? 1 : 0));
    }
}

TEST_F(HomeArrivalTest, LivesForAWonLevelComeOnceEvenIfAnUpdateHasMovedThem) {
    hasFeatures = true;
    pass.popup = quests.popup = NONE;
    struct {
        int wonLevel;
        // The cases share one profile and must run in this order: the lives given after level 11
        // are the reason why level 12 brings none, and likewise for 25 and 26.
        bool bringsLives;
    } const cases[] = {{11, true}, {12, false}, {25, true}, {26, false}};  // an older release gave lives after level 11
    for (const auto& [wonLevel, bringsLives] : cases) {
        ReturnFrom(wonLevel);
        EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP).Times(bringsLives ? 1 : 0))
            << "level " << wonLevel;
    }
}

TEST_F(HomeArrivalTest, LastLevelIsCelebratedOnceEvenIfTheGameHasEnded) {
    hasFeatures = true;
    pass.popup = quests.popup = NONE;
    const int last = LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels;
    // ReturnFrom is not used, since it would also tell the bridge that the player comes straight
    // from a level. Here just the profile and the list know of the win.
    player.CurrentMatchThreeLevel = last + 1;
    LevelsToReward.Add(std::to_string(last));
    for (const bool isFirst : {true, false}) {
        LoadHome();
        EXPECT_THAT(CloseAllPopups(), Contains(PopupNamed("EVERY_LEVEL_WON")).Times(isFirst ? 1 : 0));
    }
}

TEST_F(HomeArrivalTest, LivesForAWonLevelSurviveATutorialAndTheNextWin) {
    hasFeatures = true;
    pass.popup = NONE;
    pass.skipsOthers = true;
    ReturnFrom(10);
    // The pass ends the round before the gift has its turn, so level 10 must stay in the list.
    EXPECT_THAT(CloseAllPopups(), Not(Contains(GENERIC_REWARD_POPUP)));
    pass.skipsOthers = false;
    // Level 12 brings no lives of its own once those of level 10 were given, so this popup is the
    // gift that was held back.
    ReturnFrom(12);
    EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP));
    EXPECT_TRUE(Lives().IsInfiniteActive());
}

TEST_F(HomeArrivalTest, KilledGameGivesTheWelcomeGiftOnlyOnce) {
    SetAbsence(24h * 4);
    // Makes the absence part of the saved state. Otherwise Reload could drop it, and the second
    // start would find nothing to reward anyway.
    Preferences::Save();
    const int before = player.CoinsCount;
    for (int start = 0; start < 2; ++start) {
        LoadHome();
        Run(2);
        EXPECT_GT(player.CoinsCount, before);
        // The second start sees just what was on disk, so the arrival itself has to save that the
        // gift was given.
        EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP).Times(start == 0 ? 1 : 0));
        Preferences::Reload();  // discard what was not saved
    }
}

TEST_F(HomeArrivalTest, OtherScreensAlsoCountRewardsThatWaitForTheirPopup) {
    hasFeatures = true;
    SetAbsence(24h * 4);
    LoadHome();
    Run(2);
    ASSERT_EQ(Top(), HELP_POPUP);
    const auto shown = [] {
        return kit::ShownNumber(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text);
    };
    // The coins of the welcome gift are already in the profile, but the counter holds them back
    // while their popup waits behind HELP_POPUP.
    EXPECT_NE(shown(), player.CoinsCount);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
    RunFrame();
    // The gift's popup does not open on this screen, so the counter must stop waiting and show the
    // full balance.
    EXPECT_EQ(shown(), player.CoinsCount);
}

TEST_F(HomeArrivalTest, AllFeaturesOpenTheirPopupsInOrder) {
    hasFeatures = hasOffers = true;
    SetAbsence(24h * 4);
    // Asks for the event's popup on the next arrival. The request is cleared once it is met, or
    // the popup would return every time.
    MetaIngameDataBridge::Instance().PowerRushOpenPopup = true;
    LoadHome();
    EXPECT_EQ(CloseAllPopups(), (std::vector{HELP_POPUP, GENERIC_REWARD_POPUP, POWER_RUSH_EVENT, DAILY_BONUS,
                                             CORE_LOOP_POPUP, LANG_POPUP}));
    EXPECT_FALSE(MetaIngameDataBridge::Instance().PowerRushOpenPopup);
}

TEST_F(HomeArrivalTest, PopupsOfTheHubDoNotOpenOnOtherScreens) {
    hasFeatures = true;
    LoadHome();
    Run(2);
    // ASSERT instead of EXPECT, because the next line uses the top popup.
    ASSERT_EQ(Top(), HELP_POPUP);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
    EXPECT_EQ(CloseAllPopups(), std::vector<eGamePopups>());
    // No LoadHome in between: the rest of the round waited while the player was on the other
    // screen and now goes on.
    MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
    EXPECT_THAT(CloseAllPopups(), Contains(CORE_LOOP_POPUP));
}

TEST_F(HomeArrivalTest, CampaignsDoNotCoverOtherPopups) {
    hasFeatures = hasOffers = true;
    // The fakes keep their turns but stay silent, which leaves the daily bonus as the popup that
    // the campaign must wait for.
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    LoadHome();
    Run(3);
    EXPECT_EQ(otherGames.shown, 0);
    EXPECT_THAT(CloseAllPopups(), Contains(DAILY_BONUS));
    Run(1);
    EXPECT_EQ(otherGames.shown, 1);
}

TEST_F(HomeArrivalTest, CampaignWaitsForTheDialogueAtTheHub) {
    hasFeatures = hasOffers = true;
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    // With today's bonus claimed, no popup is due and the fade layer alone can hold the campaign
    // back.
    player.DailyLoginClaimed(Clock::UtcNow());
    LoadHome();
    // The story does the same at this point.
    PopupManager::WhenFree(*MainUI::Instance(), [] { MainUI::Instance()->ActivateFadeLayer(); });
    // The returned list is ignored. The call lets the round run on, here and after the layer is
    // gone.
    CloseAllPopups();
    EXPECT_EQ(otherGames.shown, 0);
    MainUI::Instance()->DeactivateFadeLayer();
    CloseAllPopups();
    EXPECT_EQ(otherGames.shown, 1);
}

TEST_F(HomeArrivalTest, CampaignDoesNotFollowThePlayerIntoALevel) {
    hasFeatures = hasOffers = true;
    pass.popup = quests.popup = offers.popup = NONE;
    player.CurrentMatchThreeLevel = 100;
    player.DailyLoginClaimed(Clock::UtcNow());
    LoadHome();
    // Long enough for the round to begin but too short for the campaign to open. Leaving for a
    // level must then cancel it for good.
    Run(0.9);
    LoadingScreen::Instance()->LoadingAction(false, false);
    Run(5);
    EXPECT_EQ(otherGames.shown, 0);
}

TEST_F(HomeArrivalTest, LongestReachedAbsenceIsRewardedOnce) {
    struct {
        Ticks away;
        int coins;
    } const cases[] = {{24h * 2, 0}, {24h * 3, 100}, {24h * 20, 250}, {24h * 400, 500}, {-24h * 5, 0}};
    for (const auto& [away, coins] : cases) {
        // Time really has to pass as well, because a stored end of session from before the last
        // reward does not count in full. A negative time can't be slept.
        if (away > 0h) Clock::SimulateSleep(away);
        SetAbsence(away);
        const int before = player.CoinsCount;
        LoadHome();
        Run(2);
        EXPECT_EQ(player.CoinsCount, before + coins);
        LoadHome();
        Run(2);
        EXPECT_EQ(player.CoinsCount, before + coins);
    }
    // A time that can't be read counts as no absence.
    Preferences::SetText("SessionEndTimeStamp", "yesterday");
    LoadHome();
    EXPECT_THAT(CloseAllPopups(), Not(Contains(GENERIC_REWARD_POPUP)));
}

TEST_F(HomeArrivalTest, PlayingOnAnotherDeviceShortensTheAbsence) {
    SetAbsence(24h * 20);
    const int before = player.CoinsCount;
    LoadHome();
    Run(2);
    // Twenty days away earn 250.
    EXPECT_EQ(player.CoinsCount, before + 250);
    SetAbsence(24h * 20);  // of another device, with the same profile
    LoadHome();
    Run(2);
    // The stamp is 20 days old again, but no time has passed since the last reward, so nothing is
    // added.
    EXPECT_EQ(player.CoinsCount, before + 250);
    Clock::SimulateSleep(24h * 3);
    SetAbsence(24h * 23);
    LoadHome();
    Run(2);
    // Of the 23 days in the stamp, just the 3 since the last reward count. They earn 100, and 250
    // + 100 makes 350.
    EXPECT_EQ(player.CoinsCount, before + 350);
}

TEST_F(HomeArrivalTest, AbsenceDuringALevelIsRewardedAfterIt) {
    // SetAbsence is not used here. The absence has to be noticed through the pause messages, with
    // this component in the scene.
    SceneObject::Create("Reminders").Add<NotificationManager>();
    for (const Ticks away : {Ticks(24h * 8), Ticks(30s)}) {  // the second pause stands for an ad
        World::SendPaused(true);
        Clock::SimulateSleep(away);
        World::SendPaused(false);
    }
    const int before = player.CoinsCount;
    ReturnFrom(12);
    Run(2);
    // The short second pause must not replace the eight days that are still unrewarded.
    EXPECT_GT(player.CoinsCount, before);
}

TEST_F(HomeArrivalTest, ChangingTheClockIsNoAbsence) {
    SceneObject::Create("Reminders").Add<NotificationManager>();
    struct {
        Ticks slept, clockMoved;
        bool wasRestarted;
        int coins;
    } const cases[] = {{1min, 24h * 22, false, 0}, {24h * 22, -24h * 30, false, 500}, {24h * 22, 0h, true, 500}};
    for (const auto& [slept, clockMoved, wasRestarted, coins] : cases) {
        World::SendPaused(true);
        // Comes after the pause and before the return, so that the game finds this value when it
        // resumes.
        if (wasRestarted) Preferences::SetText("SessionEndClock", "another-start 1234");
        Clock::SimulateSleep(slept);
        Clock::MoveWallClock(clockMoved);
        World::SendPaused(false);
        const int before = player.CoinsCount;
        LoadHome();
        Run(2);
        EXPECT_EQ(player.CoinsCount, before + coins);
    }
}

TEST_F(HomeArrivalTest, TwoGiftsAtOnceAreBothShown) {
    SetAbsence(24h * 4);
    ReturnFrom(10);
    // One popup is for the four days away and one for the lives of level 10. Neither may replace
    // the other.
    EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP).Times(2));
}

TEST_F(HomeArrivalTest, PlayerWithBoostersButNoLivesGetsSomeOnceAWeek) {
    // Sleeps, lets infinite lives run out, spends the remaining ones and arrives again. A failed
    // ASSERT leaves just this lambda, which is possible because it returns nothing.
    const auto returnWithoutLives = [this](Ticks away) {
        Clock::SimulateSleep(away);
        Run(2);
        ASSERT_FALSE(Lives().IsInfiniteActive());
        while (Lives().LivesCount() > 0) Lives().DeductLife();
        LoadHome();
    };
    player.AddBooster(BoostType::Hand, 100);
    LoadHome();
    EXPECT_THAT(CloseAllPopups(), Not(Contains(GENERIC_REWARD_POPUP))) << "the player still has lives";
    returnWithoutLives(0h);
    EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP));
    EXPECT_TRUE(Lives().IsInfiniteActive());
    returnWithoutLives(24h);
    // 1 March was a Sunday, so a new week has started.
    EXPECT_THAT(CloseAllPopups(), Contains(GENERIC_REWARD_POPUP));
    returnWithoutLives(24h);
    EXPECT_THAT(CloseAllPopups(), Not(Contains(GENERIC_REWARD_POPUP))) << "it is still the same week";
    // Twenty days in seconds. After the seven days of sleep a new week has begun, but 13 days of
    // infinite lives remain.
    Lives().AddInfinityLives(3600 * 24 * 20);
    Clock::SimulateSleep(24h * 7);
    LoadHome();
    EXPECT_THAT(CloseAllPopups(), Not(Contains(GENERIC_REWARD_POPUP))) << "infinite lives are still active";
}

TEST_F(HomeArrivalTest, GameAsksForARatingOnlyAtCertainLevels) {
    struct {
        int level, timesShown, rated;
        bool asks;
    } const cases[] = {{12, 0, 0, false}, {13, 0, 0, true},  {14, 0, 0, false},
                       {33, 2, 0, true},  {33, 3, 0, false}, {33, 0, 1, false}};
    for (const auto& [level, timesShown, rated, asks] : cases) {
        player.CurrentMatchThreeLevel = level;
        // Three earlier requests are the limit: at level 33 the game asks after two but not after
        // three, and never once the player has rated.
        Preferences::SetInt("AppRatedShown", timesShown);
        Preferences::SetInt("AppRated", rated);
        EXPECT_EQ(CanShowRateApp(), asks) << level;
        // With this reply even the cases that would ask, such as level 13, must stay silent.
        Simulation::SetReply("browser", "real");
        EXPECT_FALSE(CanShowRateApp()) << "there is no store page";
        Simulation::SetReply("browser", "");
    }
}

}  // namespace
}  // namespace brisklane
