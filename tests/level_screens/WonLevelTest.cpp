/*
 * Wins a tiny level and checks that its rewards are saved, shown and posted once, to the right
 * player and in the right mode. Win prepares the managers, plays the winning swap and returns as
 * soon as the win is certain, before its animations. A test then either kills the game there, or
 * waits for the final state and uses the reward screen. The fake services register themselves when
 * constructed and add up what is posted to them, and ExpectPaid compares those sums and the
 * profile with the expected rewards.
 */
#include <gtest/gtest.h>

#include "backend/profile/CloudProfileDataManager.h"
#include "board/goals/BonusPhase.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/SeasonPass.h"
#include "game/lives/LivesManager.h"
#include "game/utilities/Utility.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "level_screens/out_of_moves/ContinueOffer.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/StarGiftBox.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/GameEventsData.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/SavedProfiles.h"
#include "tests/kit/ShownNumber.h"
#include "tests/level_screens/GameSceneTest.h"

namespace brisklane {
namespace {

// Adds up the stars instead of storing the last post, so posting the same win twice would give 4
// instead of 2.
struct Cup : StarTournament {
    Cup() { Register(); }
    std::optional<std::string> Id() override { return "cup"; }
    void PostScore(int stars) override { posted += stars; }
    int posted = 0;
};

// Stays at 0 after a normal level, and receives the stars of a league stage.
struct Stages : League {
    Stages() { Register(); }
    void PostScore(int stars) override { posted += stars; }
    int posted = 0;
};

struct Chest : TeamChest {
    Chest() { Register(); }
    void PostScore(int stars) override { posted += stars; }
    int posted = 0;
};

struct FakeAds : RewardedAds {
    FakeAds() { Register(); }
    bool IsRewardedVideoAvailable(const std::string&) override { return true; }
    // Calls back before it returns, so tests can check the outcome directly after the click.
    void ShowRewardedAd(Callback callback, const std::string&, const std::string&, bool) override { callback(result); }
    AdResult result = AdResult::Watched;
};

class WonLevelTest : public GameSceneTest {
protected:
    WonLevelTest() {
        player.FtueStagesCompleted = 100;
        player.CurrentMatchThreeLevel = 2;
    }
    // Wins a level with the first of four moves, for two of three stars. The leftover moves bring the second star.
    void Win() {
        SceneObject::Create("Lives").Add<LivesManager>();
        // Remembered before the level, because ExpectPaid checks the gain and not the total.
        skillPoints = Utility::GetSkillPoints();
        // Must precede Init. The player is at level 2, past this unlock level.
        kit::Edit(gameEventsData).PowerRushEventData.UnlockLevel = 1;
        PowerRushEventManager::Init();
        RunFrame();
        // Swapping the C in the third row with the A below it completes AAA, which meets the
        // target of 3. One of 4 moves is used, so 3 are left over and the coins are 10 + 3 = 13.
        StartLevel(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"},
                             "TARGETS ITEM1:3\nLIMIT 0/4\nSTARS 100/500/2000\nSPDeltaWin 3\nItem Gen Cols 99\n"));
        // Starting the level has taken a life. ExpectPaid expects it back after the win.
        EXPECT_EQ(player.Lives.LivesCount, 4);
        Run(1);
        MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = 1;  // not earlier: it adds power-ups
        LevelManager& level = *LevelManager::Instance();
        level.moves->Swap(*level.GetSquare(2, 2), *level.GetSquare(2, 3));
        WaitFor(GameState::PreWinAnimations);
    }
    void WaitFor(GameState state) {
        // Checks after each frame and stops at the first match. A state that has already passed is
        // not found, and the assertion fails after 3600 frames.
        for (int frame = 0; frame < 3600 && LevelManager::Instance()->gameStatus() != state; ++frame) RunFrame();
        ASSERT_EQ(LevelManager::Instance()->gameStatus(), state);
    }
    // Checks the player's rewards. The coins are 10 for the win, and 1 for each leftover move.
    void ExpectPaid(int coins = 13) {
        EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + coins);
        EXPECT_EQ(player.SuppliesCount, UserData::DEF_SUPPLIES + 1);
        EXPECT_EQ(player.Lives.LivesCount, 5);
        EXPECT_EQ(player.StarsCollected, 2);
        EXPECT_EQ(player.TotalStars, 3 + 2);
        EXPECT_EQ(Utility::GetSkillPoints(), skillPoints + 3);
        // The game may have restarted since Win, so the event is set up again before its tier is
        // read. It must have risen from 1 to 2.
        PowerRushEventManager::Init();
        RunFrame();
        EXPECT_EQ(PowerRush::Get().CurrentTier(), 2);
        EXPECT_EQ(cup.posted, 2);
        EXPECT_EQ(stages.posted, 0);
        EXPECT_EQ(chest.posted, 2);
    }

    kit::SavedProfiles backend;  // the profile of a signed-in player isn't saved after every change
    Cup cup;
    Stages stages;
    Chest chest;
    int skillPoints = 0;
};

TEST_F(WonLevelTest, IsSavedAfterItsLastMoveEvenIfTheGameIsKilled) {
    // Set before the level starts. It doubles the coins to 26, while ExpectPaid expects the other
    // rewards unchanged.
    MetaIngameDataBridge::Instance().DifficultyMultipler = 2;
    Win();
    // The leftover moves haven't been played yet, but their coins and the second star must already
    // be in the saved profile.
    Restart(true);
    ExpectPaid(2 * 13);
}

TEST_F(WonLevelTest, PaysExactlyWhatItShows) {
    FakeAds ad;
    Win();
    // Looks the screen up on each call, so it reads what is shown at that moment.
    const auto shown = [] { return Scenes::FindFirst<LevelRewardPopup>()->coinReward->text; };
    WaitFor(GameState::Win);
    ExpectPaid();
    EXPECT_EQ(LevelManager::Instance()->bonus->bonusCount, 13);
    EXPECT_EQ(shown(), "13");
    EXPECT_TRUE(MetaIngameDataBridge::Instance().ColorItemsDestroyed.empty()) << "the next level counts from zero";
    EXPECT_EQ(ContinueOffer::LosingStreak(), 0);

    Scenes::FindFirst<LevelRewardPopup>()->adBtnObj->Get<Button>()->Click();
    EXPECT_EQ(shown(), "13") << "the player tapped to skip the bonus";
    Run(1);
    // The first click gets the ad and adds another 13 coins. The second must change nothing, or
    // the player could collect repeatedly.
    for (int time = 0; time < 2; ++time) {
        Scenes::FindFirst<LevelRewardPopup>()->adBtnObj->Get<Button>()->Click();
        EXPECT_EQ(shown(), "26");
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 26);
    }
    Scenes::ReplaceAll("mainui");
    RunFrames(2);
    CreateFromTemplate("common/popup_layer");
    Run(10);
    // Checks everything again on the home screen, where the rewards are presented but must not be
    // paid a second time.
    ExpectPaid(26);
    // Ten seconds later, the counter must have arrived at the player's real number of coins.
    EXPECT_EQ(kit::ShownNumber(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text), player.CoinsCount);
    EXPECT_FALSE(MetaIngameDataBridge::Instance().LevelCompleted) << "the next level may be lost";
}

TEST_F(WonLevelTest, OffersDoubleTicketsOnlyIfTheyHelp) {
    // The flags are plain fields that the test sets directly, and the screen isn't told when they
    // change.
    struct Pass : SeasonPass {
        Pass() { Register(); }
        bool IsActive() override { return true; }
        bool IsPiggyFull() override { return isFull; }
        bool IsTicketDoublerActivated() override { return isDoubled; }
        void DoubleTickets() override { isDoubled = true; }
        int PendingTickets() override { return 1; }
        bool isFull = false, isDoubled = false;
    } pass;
    FakeAds ad;
    // An ad that is closed early earns nothing, so the button for the coins must remain after the
    // click.
    ad.result = AdResult::Closed;
    Win();
    WaitFor(GameState::Win);
    LevelRewardPopup& screen = *Scenes::FindFirst<LevelRewardPopup>();
    EXPECT_FALSE(screen.battlePassAdBtnObj->IsActiveSelf());
    Run(1);
    screen.adBtnObj->Get<Button>()->Click();
    EXPECT_TRUE(screen.adBtnObj->IsActiveSelf());
    const auto isOffered = [&] {
        // Makes the screen decide again whether to show the button, with the current flags of the
        // pass.
        ad.AvailabilityChanged();
        return screen.battlePassAdBtnObj->IsActiveSelf();
    };
    EXPECT_TRUE(isOffered());
    pass.isFull = true;
    EXPECT_FALSE(isOffered());
    pass.isFull = false;
    EXPECT_TRUE(isOffered());
    ad.result = AdResult::Watched;
    screen.battlePassAdBtnObj->Get<Button>()->Click();
    EXPECT_TRUE(pass.isDoubled);
    // Tickets that are already doubled can't be doubled again, so the offer must go.
    EXPECT_FALSE(isOffered());
}

TEST_F(WonLevelTest, DoesNotRewardAnotherPlayer) {
    SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    SceneObject::Create("LiveEvents").Add<LiveEvents>();
    Win();
    WaitFor(GameState::Win);
    // Stands for a different profile that arrives after the win. The values are set first, so they
    // are in place when the replacement is announced.
    player.CoinsCount = 77;
    player.StarsCollected = 0;
    CloudProfileDataManager::Instance()->ProfileReplaced();
    Scenes::ReplaceAll("mainui");
    RunFrames(3);
    // The home screen must show the new profile as it is, without the 13 coins and 2 stars of the
    // previous player's win.
    EXPECT_EQ(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text, "77");
    EXPECT_EQ(StarGiftBox::Instance()->progressText->text, "0/20");
}

TEST_F(WonLevelTest, LeagueStageCountsOnlyForTheLeague) {
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    player.CurrentLeagueStage = 4;
    Win();
    // Killed at the same moment as in the first test, so the progress in the league must be saved
    // by then, too.
    Restart(true);
    EXPECT_EQ(player.CurrentLeagueStage, 5);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 2);
    EXPECT_EQ(player.SuppliesCount, UserData::DEF_SUPPLIES);
    EXPECT_EQ(player.TotalStars, 0);
    // The league gets the 2 stars here, and the team's chest gets them in both modes.
    EXPECT_EQ(stages.posted, 2);
    EXPECT_EQ(chest.posted, 2);
}

}  // namespace
}  // namespace brisklane
