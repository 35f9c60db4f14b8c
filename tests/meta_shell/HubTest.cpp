/*
 * Tests the hub of the home screens together with what surrounds it: the play button, the league,
 * counters, gifts, updates, the inbox, the gardener, and the loading screen on the way to a level
 * and back. A typical test sets the player's data or registers fakes, calls LoadHome, and closes
 * the popups that greet the player, so that taps reach the hub. LoadHome replaces the scenes and
 * renews the home reference, so objects found earlier must be looked up again afterwards. Time
 * passes through Run and RunFrame, and loops that wait for a state mostly have a limit of frames,
 * so that a failure can't hang them.
 */
#include "board/LevelManager.h"
#include "board/level_text/SaveBoard.h"
#include "engine/core/Random.h"
#include "engine/device/MemoryWarning.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Slider.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/config/records/RewardsData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/LeagueArea.h"
#include "meta_shell/home/MetaCharacterController.h"
#include "meta_shell/home/StarGiftBox.h"
#include "meta_shell/home/UpdateCheck.h"
#include "meta_shell/news/InboxPopup.h"
#include "meta_shell/news/NewsManager.h"
#include "progression/areas/AreaView.h"
#include "sdk/Simulation.h"
#include "tests/kit/Edit.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum eGamePopups;

class HubTest : public HomeTest {
protected:
    std::string TextOf(std::string_view path) { return OnHub(path).GetInChildren<Label>(true)->text; }
    // Something must open within this second, because the top popup is used without a null check.
    // It is closed again, so that the next call starts from the hub.
    eGamePopups PopupAfterPlay() {
        home->Play();
        Run(1);
        const eGamePopups opened = Top();
        PopupManager::Instance()->TopPopup()->ClosePopup(false);
        Run(1);
        return opened;
    }
    bool IsShown(std::string_view path) { return OnHub(path).IsActive(); }
};

TEST_F(HubTest, PlayButtonLeadsToTheNextLevel) {
    const int last = LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels;
    struct {
        int level;
        const char* button;
        const char* label;
        eGamePopups popup;
    } const cases[] = {{1, "PlayNormal", "Level 1", LEVEL_GOALS},
                       {last, nullptr, "", NONE},
                       {last + 1, nullptr, "", ONE_ACTION_POPUP}};
    // The last level has neither a button nor a popup in its row, so for it only the hidden
    // entrance to the league is checked.
    for (const auto& [level, button, label, popup] : cases) {
        player.CurrentMatchThreeLevel = level;
        LoadHome();
        CloseAllPopups();
        if (button) {
            EXPECT_TRUE(IsShown(std::string("PlayButtons/") + button));
            EXPECT_EQ(home->playBtns[0]->Child(0).GetInChildren<Label>()->text, label);
        }
        // The entrance appears beyond the last level: hidden for level 1 and for last, shown for
        // last + 1.
        EXPECT_EQ(IsShown("EnterLeague"), level > last) << level;
        if (popup != NONE) {
            EXPECT_EQ(PopupAfterPlay(), popup) << level;
        }
    }
    while (Lives().LivesCount() > 0) Lives().DeductLife();
    // The player is still at last + 1 from the final case, where Play opened ONE_ACTION_POPUP.
    // Without lives, LIVES_REFILL comes first.
    EXPECT_EQ(PopupAfterPlay(), LIVES_REFILL);
}

TEST_F(HubTest, PlayExplainsWhyThereIsNoLevel) {
    // A reference into the configuration, so raising it below changes what the game reads.
    int& last = kit::Edit(LoadedGameConfigurations::Instance().apFtueConfig).MaxLevels;
    player.CurrentMatchThreeLevel = last + 1;
    const auto explanation = [this] {
        LoadHome();
        CloseAllPopups();
        home->Play();
        Run(1);
        return Scenes::FindFirst<OneActionButtonPopup>()->messageText->stringID;
    };
    EXPECT_EQ(explanation(), "strMoreLevelsComing");
    ++last;  // published for a newer version
    // The player's level now equals the raised maximum. It should exist, but this build can't
    // offer it, so the explanation differs from that for a player who has finished everything.
    EXPECT_EQ(explanation(), "strLevelBroken");
}

TEST_F(HubTest, LeagueShowsItsSeasonAndThenTheResult) {
    struct : League {
        bool active = true;
        bool IsActive() override { return active; }
        void Begin() { Register(); }
    } league;
    struct : LeagueSeasons {
        std::optional<Season> current, finished;
        int tables = 0;
        std::optional<Season> Current() override { return current; }
        std::optional<Season> Finished() override { return finished; }
        void OpenTable() override { ++tables; }
        void Begin() { Register(); }
    } seasons;
    league.Begin();
    seasons.Begin();
    // The season began an hour ago and ends in 30 seconds, and the player has rank 7.
    seasons.current = {Clock::UtcNow() - 1h, Clock::UtcNow() + 30s, 7};
    player.CurrentLeagueStage = 100;
    LoadHome();
    EXPECT_TRUE(IsShown("PlayButtons/PlayLeague"));
    EXPECT_EQ(home->playBtns[3]->Child(0).GetInChildren<Label>()->text, "100");
    EXPECT_EQ(TextOf("LeagueRank/Rank"), "7");
    EXPECT_TRUE(IsShown("LeagueBar"));

    // The season ends while the player is watching.
    seasons.finished = std::exchange(seasons.current, std::nullopt);
    // The season has moved from current to finished, so there is a result but nothing left to play
    // for. Without a reward, the button reads Continue.
    seasons.finished->HasReward = false;
    // Two seconds more than the season had left, so the hub must notice the end by itself, without
    // being loaded again.
    Run(32);
    EXPECT_EQ(TextOf("ClaimLeague/Text"), "Continue");
    EXPECT_FALSE(IsShown("PlayButtons"));
    EXPECT_FALSE(IsShown("LeagueBar"));
    // A popup on top would catch the tap on the button.
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    Tap(OnHub("ClaimLeague"));
    EXPECT_EQ(seasons.tables, 1);

    // Icons that were hidden when the player arrived are updated now.
    struct Icon : HomeIcon {
        bool knows = false;
        void Init() override { knows = true; }
    };
    const Icon& icon = home->mainProgress->Add<Icon>();
    // With the league over, the hub goes back to its normal progress, which holds the new icon.
    // Only Init sets knows, so the check below proves that the hub called it.
    league.active = false;
    home->UpdateEndLeagueUI();
    Run(1);
    EXPECT_TRUE(icon.knows);
}

TEST_F(HubTest, UnknownSeasonBringsBackTheEntranceToTheLeague) {
    // One object plays both roles, because the answer of one changes the other: the league counts
    // as active until its details have been fetched, and as inactive from then on.
    struct Seasons : League, LeagueSeasons {
        bool isKnown = false;
        bool IsActive() override { return !isKnown; }
        Task<> GetLeagueDetails() override {
            isKnown = true;
            return FinishedTask();
        }
        void Begin() {
            League::Register();
            LeagueSeasons::Register();
        }
    } seasons;
    seasons.Begin();
    player.CurrentMatchThreeLevel = LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels + 1;
    LoadHome();
    CloseAllPopups();
    EXPECT_TRUE(Await([this] { return IsShown("EnterLeague"); }));
    EXPECT_FALSE(IsShown("PlayButtons"));

    seasons.isKnown = false;
    // Moves the wall clock back by 30 days (720 / 24). The hub must ask for the details again
    // instead of waiting for the old time to come round, and asking sets isKnown.
    Clock::MoveWallClock(-720h);
    EXPECT_TRUE(Await([&seasons] { return seasons.isKnown; })) << "another season may have started by then";
}

TEST_F(HubTest, CountersRiseToWhatThePlayerOwns) {
    // Small amounts fly one by one, bigger ones in bundles: 3 coins take 3 steps, but 600 take
    // only 10.
    EXPECT_EQ(TopHudManager::GetNumberOfAnimatedIteration(3), 3);
    EXPECT_EQ(TopHudManager::GetNumberOfAnimatedIteration(50), 5);
    EXPECT_EQ(TopHudManager::GetNumberOfAnimatedIteration(500), 8);
    EXPECT_EQ(TopHudManager::GetNumberOfAnimatedIteration(600), 10);

    LoadHome();
    CurrencyCounter& coins = TopHudManager::Instance()->Counter(RewardKind::Coins);
    int ended = 0;
    // The player owns the coins as soon as they are granted. Collect only lets the counter catch
    // up.
    const auto given = [](int amount) { return GrantReward({.CoinReward = amount}).Of(RewardKind::Coins); };
    coins.Collect(given(0), home->Object(), [&] { ++ended; });
    // Nothing has to fly for an empty reward, so the callback runs at once, before any frame.
    EXPECT_EQ(ended, 1);
    coins.Collect(given(7), home->Object(), [&] { ++ended; });
    Run(1.05);
    // After about a second, the first of the seven coins has landed. The others follow within the
    // next second.
    EXPECT_EQ(kit::ShownNumber(coins.count->text), UserData::DEF_COINS + 1);
    Run(1);
    EXPECT_EQ(kit::ShownNumber(coins.count->text), UserData::DEF_COINS + 7);
    EXPECT_EQ(ended, 2);

    // Start two flights at once, and spend coins in the meantime.
    const auto shown = [&coins] { return kit::ShownNumber(coins.count->text); };
    coins.Collect(given(10), home->Object(), {});
    Run(0.5);
    coins.Collect(given(20), home->Object(), {});
    player.AddCoins(-100);
    RunFrame();
    // The 10 and 20 coins are still in flight, so the counter stays 30 behind, but the spending
    // shows at once. The player owns DEF_COINS + 7 + 30 - 100, which is DEF_COINS - 63, and the
    // counter shows DEF_COINS - 93.
    EXPECT_EQ(shown(), player.CoinsCount - 30);
    Run(2);
    EXPECT_EQ(shown(), player.CoinsCount);

    // The scene may be unloaded during the flight.
    TopHudManager::Instance()->Counter(RewardKind::Supplies).Collect({RewardKind::Supplies, 3}, home->Object(), [&] {
        ++ended;
    });
    Run(0.2);
    LoadHome();
    // The callback runs even though its counter went away with the scene. The three calls are
    // those for the empty reward, the seven coins and this flight; the two flights in between had
    // no callback.
    EXPECT_EQ(ended, 3);
}

TEST_F(HubTest, FurtherStarsDoNotInterruptTheCelebrationOfAFullBox) {
    player.StackedStarBoxes = 1;
    LoadHome();
    const auto& box = *OnHub("StarBox/star_icon").Get<ClipPlayer>();
    // True marks the star that fills the box, false a further one.
    StarGiftBox::Instance()->StarBoxStarCollected(true);
    Run(0.1);
    StarGiftBox::Instance()->StarBoxStarCollected(false);
    EXPECT_TRUE(box.IsPlaying("BoxFull"));
    Run(0.7);
    // 0.8 seconds after the box was filled, its count pops.
    EXPECT_TRUE(OnHub("StarBox/Count").Get<ClipPlayer>()->IsPlaying("pop"));
    Run(0.3);
    StarGiftBox::Instance()->StarBoxStarCollected(false);
    // After 1.1 seconds the celebration is over, so a further star may play its own clip again.
    EXPECT_TRUE(box.IsPlaying("StarCollected"));
}

TEST_F(HubTest, StarBoxOpensOnceForEachFullBox) {
    // With a single set to choose from, the reward is known in advance.
    kit::Edit(LoadedGameConfigurations::Instance().rewardConfig).StarGiftBoxRewards.RewardSets = {{.CoinReward = 50}};
    player.StarsCollected = 12;
    player.StackedStarBoxes = 1;
    LoadHome();
    // A full box that hasn't been opened counts as 20 stars: 12 + 1 * 20 = 32. Opening it below
    // brings the text back to 12/20.
    EXPECT_EQ(TextOf("StarBox/StarProgress/Text"), "32/20");
    EXPECT_EQ(TextOf("StarBox/Count"), "1");
    CloseAllPopups();
    const int coins = player.CoinsCount;
    Tap(OnHub("StarBox"));
    // The coins are credited with the tap, before the animation and the popup, so leaving early
    // can't lose them.
    EXPECT_EQ(player.CoinsCount, coins + 50);
    Run(3);
    EXPECT_EQ(Top(), SILVER_CHEST_BOX_REWARD);
    EXPECT_EQ(player.StackedStarBoxes, 0);
    EXPECT_EQ(TextOf("StarBox/StarProgress/Text"), "12/20");
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    Tap(OnHub("StarBox"));
    EXPECT_EQ(Top(), NONE);
    // Without a full box, the tap gives an explanation instead of a popup.
    EXPECT_EQ(TextFeedbackManager::Instance()->text->TextObj().text, "Collect 20 stars to open the gift box");
}

TEST_F(HubTest, FreeCoinsAreOfferedForALimitedNumberOfAdsADay) {
    struct : RewardedAds {
        bool ready = true;
        std::vector<Callback> shown;
        bool IsRewardedVideoAvailable(const std::string&) override { return ready; }
        // Keeps the callback instead of calling it, so that the ad lasts until the test ends it.
        void ShowRewardedAd(Callback callback, const std::string&, const std::string&, bool) override {
            shown.push_back(std::move(callback));
        }
        void Begin() { Register(); }
    } ads;
    ads.Begin();
    player.CurrentMatchThreeLevel = 20;
    player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnBattlePassIntro1);  // this tutorial would block the screen
    LoadHome();
    CloseAllPopups();
    const int before = player.CoinsCount;
    const std::string icon = "RightIcons/Steady/FreeCoins";
    for (int watched = 1; watched <= 5; ++watched) {
        ASSERT_TRUE(IsShown(icon));
        Tap(OnHub(icon));
        // The second tap comes while the ad is still running and must not start another one. The
        // check below expects one ad per round.
        Tap(OnHub(icon));
        ASSERT_EQ(ads.shown.size(), static_cast<std::size_t>(watched));
        ads.shown.back()(AdResult::Watched);
        // Each ad brings 30 coins, 150 after the fifth. Then the icon disappears.
        EXPECT_EQ(player.CoinsCount, before + 30 * watched);
        CloseAllPopups();
    }
    EXPECT_FALSE(IsShown(icon));

    const std::string gift = "LeftIcons/Changing/DailyGift";
    EXPECT_TRUE(IsShown(gift));
    player.DailyLoginClaimed(Clock::UtcNow());
    // The icons are brought up to date from time to time and not at once, so the test allows a
    // little more than a second.
    Run(1.1);
    EXPECT_FALSE(IsShown(gift));
}

TEST_F(HubTest, OldBuildsMustUpdateAndOthersMay) {
    // The parts are joined as digits and the suffix is dropped: 1, 12 and 3 give 1123.
    EXPECT_EQ(BuildNumber("1.12.3-rc"), 1123);
    EXPECT_EQ(BuildNumber("1.0.0"), 100);
    struct {
        // The cases expect the running build to be 100. A forced number above it opens the popup
        // at any time, an offered one only at launch. English notes replace missing ones for a
        // forced update, but not for an offer.
        int forced, offered;
        bool isLaunch;
        const char* notes;
        bool opens, closes;
    } const cases[] = {
        {101, 0, false, "English", true, false},  // in English, because the player's language is missing
        {101, 0, false, "French", false, false},  // the player can't read it
        {100, 101, true, "English", false, true}, {100, 101, true, "German", true, true},
        {100, 101, false, "German", false, true}, {100, 100, true, "German", false, true},
    };
    LanguageManager::Instance().ChangeLanguage("German");
    for (const auto& [forced, offered, isLaunch, notes, opens, closes] : cases) {
        kit::Edit(LoadedGameConfigurations::Instance().appUpdateData).AndroidConfig = {
            forced, "", offered, {{notes, "New"}}};
        CheckForUpdate(isLaunch);
        Run(1);
        EXPECT_EQ(Top(), opens ? APP_UPDATE : NONE) << notes << forced;
        PressBack();
        // The back key closes an offer, but not a forced update.
        EXPECT_EQ(Top() == APP_UPDATE, opens && !closes);
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
    // Without a store page, no update is forced.
    Simulation::SetReply("browser", "real");
    // Both numbers are above the running build, but the address of the store page is empty.
    // Outside the launch nothing opens, and at launch the update is only an offer, which the back
    // key closes.
    kit::Edit(LoadedGameConfigurations::Instance().appUpdateData).AndroidConfig = {101, "", 101, {{"German", "New"}}};
    CheckForUpdate(false);
    Run(1);
    EXPECT_EQ(Top(), NONE);
    CheckForUpdate(true);
    Run(1);
    EXPECT_EQ(Top(), APP_UPDATE);
    PressBack();
    EXPECT_EQ(Top(), NONE);
}

TEST_F(HubTest, BackKeyReturnsToTheHubAndThenAsksToQuit) {
    LoadHome();
    CloseAllPopups();
    for (const eGameScreens screen :
         {eGameScreens::SHOP, eGameScreens::MAP, eGameScreens::CLAN, eGameScreens::LEADERBOARD}) {
        bool followed = false;
        // The callback must run before this call returns, and the new screen must already be
        // selected by then.
        MainUI::Instance()->RiderctToScreen(screen, [&] { followed = MainUI::Instance()->SelectedScreen() == screen; });
        EXPECT_TRUE(followed);
        Run(1);
        PressBack();
        EXPECT_EQ(MainUI::Instance()->SelectedScreen(), eGameScreens::HOME);
        // The first press is used up by the return to the hub. It must not ask about quitting as
        // well.
        EXPECT_EQ(Top(), NONE);
    }
    Scenes::Load("mural");
    RunFrame();
    AreaView::Instance()->LoadCompletedWorld();  // visit a finished area
    PressBack();
    // Leaving the visited area takes some frames, and the next press may only come once the hub is
    // back.
    EXPECT_TRUE(Await([] { return PopupManager::Instance()->IsAtHub(); }));
    InboxPopup::Instance()->Open();
    Run(1);
    PressBack();
    // The inbox is checked by its own object and not by Top. One press closes it, and only the
    // next one asks to quit.
    EXPECT_FALSE(InboxPopup::Instance()->Object().IsActive());
    PressBack();
    EXPECT_EQ(Top(), QUIT_CONFIRMATION);
}

TEST_F(HubTest, InboxCountsOnlyWhatThePlayerCanCollect) {
    constexpr const char* badge = "RightIcons/Steady/Inbox/Badge";
    NewsManager::Instance().TopicList = {{.TopicID = "news_test", .RewardList = {{"Gems", 5}}}};
    LoadHome();
    CloseAllPopups();
    EXPECT_TRUE(IsShown(badge));
    NewsManager::Instance().TopicList.front().Collect();
    Run(1.1);
    EXPECT_FALSE(IsShown(badge));

    LivesManager& lives = Lives();
    // These lives wait in the inbox, but the player can't take them while no life is missing.
    lives.InventoryLivesCount = 3;
    Run(1.1);
    EXPECT_FALSE(IsShown(badge)) << "no life is missing";
    lives.DeductLife();
    Run(1.1);
    EXPECT_TRUE(IsShown(badge));
    // Three lives are waiting, but the badge shows 1.
    EXPECT_EQ(TextOf(badge), "1");
    lives.AddInfinityLives(60);
    Run(1.1);
    EXPECT_FALSE(IsShown(badge)) << "lives are unlimited";
}

TEST_F(HubTest, GardenerReachesToTheSideAndReturnsToTheCentre) {
    LoadHome();
    Scenes::Load("mural");
    RunFrame();
    auto& gardener = *MetaCharacterController::Instance();
    const Vec2 centre = gardener.Object().WorldPosition();
    // SetState returns how long the state takes, so a positive number means that the movement has
    // started.
    EXPECT_GT(gardener.SetState(CharacterStates::LowerPartAction, eTaskHAlignment::Left), 0);
    gardener.HorizontalAignment(eTaskHAlignment::Left);
    EXPECT_EQ(gardener.animator->Current(), "dervo step F");
    Run(0.6);
    EXPECT_LT(gardener.Object().WorldPosition().x, centre.x);
    // Waits until she has finished and walked back, for at most 600 frames.
    for (int frame = 0; frame < 600 && gardener.MyState() != CharacterStates::Idle; ++frame) RunFrame();
    EXPECT_EQ(gardener.MyState(), CharacterStates::Idle);
    EXPECT_NEAR(gardener.Object().WorldPosition().x, centre.x, 0.01f);

    gardener.SetState(CharacterStates::HighPartAction);
    // Exit interrupts the action at once. Ten seconds later she must still be in this state, so
    // the end of the interrupted action must not bring her back to Idle.
    gardener.SetState(CharacterStates::Exit);
    Run(10);
    EXPECT_EQ(gardener.MyState(), CharacterStates::Exit);

    gardener.SetState(CharacterStates::Enter);
    Run(1);
    gardener.Greet();
    EXPECT_EQ(gardener.animator->Current(), "dervo plays with can");
}

TEST_F(HubTest, GardenerLeavesTheWindowAndReturnsToTheCentre) {
    LoadHome();
    Scenes::Load("mural");
    RunFrame();
    auto& gardener = *MetaCharacterController::Instance();
    const float centre = gardener.Object().WorldPosition().x;
    const auto isWalking = [&] {
        // Checks at every call that exactly one of the two pictures is visible: the animator is
        // transparent just when the walker is active.
        EXPECT_EQ(gardener.animator->color.a == 0, gardener.walker->Object().IsActive());
        return gardener.walker->Object().IsActive();
    };
    // The exit comes before the step to the side, during it and after it. From each position she
    // must get out of the window and later back to the centre.
    for (const double untilExit : {0.0, 0.3, 0.8}) {
        gardener.SetState(CharacterStates::LowerPartAction, eTaskHAlignment::Right);
        gardener.HorizontalAignment(eTaskHAlignment::Right);
        Run(untilExit);
        // Waits exactly as long as the exit says it takes, so a duration that is too short for the
        // way fails the next check.
        Run(gardener.SetState(CharacterStates::Exit));
        RunFrame();
        // Even her right edge must be beyond the left edge of the window, so that nothing of her
        // can be seen.
        EXPECT_LT(gardener.Object().WorldRect().Right(), gardener.Object().Parent()->WorldRect().position.x);
        gardener.Object().SetActive(false);
        Run(1);

        gardener.Object().SetActive(true);
        gardener.SetState(CharacterStates::Enter);
        Run(0.5);
        // Halfway through the second she is still walking. At its end she must stand in the centre
        // again.
        EXPECT_TRUE(isWalking());
        Run(0.5);
        EXPECT_FALSE(isWalking());
        EXPECT_NEAR(gardener.Object().WorldPosition().x, centre, 0.01f);
    }

    gardener.SetState(CharacterStates::LowerPartAction);
    gardener.Object().SetActive(false);
    gardener.Object().SetActive(true);
    EXPECT_EQ(gardener.MyState(), CharacterStates::Idle) << "a popup has hidden her";
}

TEST_F(HubTest, LevelLoadedInAdvanceUsesTheLatestData) {
    // The level is loaded on demand, in advance, or in advance and then given up to free memory.
    // The three ways must lead to the same board.
    enum class Ready { No, Yes, UntilMemoryRanShort };
    std::vector<std::string> boards;
    for (const Ready ready : {Ready::No, Ready::Yes, Ready::UntilMemoryRanShort}) {
        player.CurrentMatchThreeLevel = 1;
        LoadHome();
        CloseAllPopups();
        auto level = ready == Ready::No ? nullptr : LoadingScreen::LoadGameScene();
        Run(0.5);
        if (ready == Ready::UntilMemoryRanShort) Finish(FreeMemory());
        // A scene loaded in advance must not have created its objects yet, or they would have read
        // the data for level 1.
        EXPECT_TRUE(Scenes::FindAll<LevelManager>(true).empty());
        player.CurrentMatchThreeLevel = 20;  // the player has chosen another profile
        // The same seed in each round makes the boards comparable.
        Random::Rules().Seed(7);
        LoadingScreen::Instance()->LoadingAction(false, false, std::move(level));
        const auto isPlaying = [] {
            const LevelManager* played = LevelManager::Instance().Get();
            return played && played->gameStatus() == GameState::Playing;
        };
        for (int frame = 0; frame < 900 && !isPlaying(); ++frame) RunFrame();
        ASSERT_TRUE(isPlaying());
        // A second manager would mean that the scene loaded in advance was used next to another
        // one.
        EXPECT_EQ(Scenes::FindAll<LevelManager>(true).size(), 1u);
        EXPECT_EQ(LevelManager::Instance()->currentLevel, 20);
        boards.push_back(SaveBoard(*LevelManager::Instance()));
    }
    EXPECT_EQ(boards[0], boards[1]);
    EXPECT_EQ(boards[0], boards[2]);

    auto unwanted = LoadingScreen::LoadGameScene();
    const std::weak_ptr<SceneLoading> trace = unwanted;
    RunFrames(2);
    // Loading stops at 0.9 and waits there until the level is wanted.
    EXPECT_EQ(unwanted->progress, 0.9f);
    // Gives up the test's only strong reference. The weak one then shows whether something else
    // still holds the loading.
    unwanted.reset();
    RunFrame();
    EXPECT_TRUE(trace.expired());
}

TEST_F(HubTest, HintStaysReadableUntilATapEndsIt) {
    const auto seconds = [this](bool hurries) {
        LoadHome();
        CloseAllPopups();
        auto level = LoadingScreen::LoadGameScene();
        Run(0.5);
        LoadingScreen& loadingScreen = *LoadingScreen::Instance();
        const double began = Clock::RealTime();
        // Measures the whole transition. A player in a hurry taps in each frame in which the hint
        // is visible.
        for (loadingScreen.LoadingAction(false, true, std::move(level)); loadingScreen.IsInTransition(); RunFrame())
            if (hurries && loadingScreen.hintPanel->IsActive()) Input::Press({300, 300}), Input::Release({300, 300});
        return Clock::RealTime() - began;
    };
    EXPECT_GT(seconds(false), 1.5);
    EXPECT_LT(seconds(true), 0.9);
}

// Otherwise, an offer flashes up and counts as shown.
TEST_F(HubTest, WaitingPopupsDoNotOpenOnTheWayIntoALevel) {
    player.CurrentMatchThreeLevel = 5;
    LoadHome();
    CloseAllPopups();
    home->Play();
    Run(1);
    ASSERT_EQ(Top(), LEVEL_GOALS);
    // Has to wait behind LEVEL_GOALS, which is still the top popup when its Play button is tapped
    // below.
    PopupManager::Open(HELP_POPUP);
    Tap(*PopupManager::Instance()->TopPopup()->Object().Find("Frame/Play"));
    ASSERT_TRUE(LoadingScreen::Instance()->IsInTransition());
    // Looks in every frame, because a popup that opens only briefly would be gone by the end.
    for (; LoadingScreen::Instance()->IsInTransition(); RunFrame())
        ASSERT_EQ(std::ranges::count(Scenes::FindAll<BasePopup>(), HELP_POPUP, &BasePopup::popup), 0);
    EXPECT_TRUE(LevelManager::Instance());
}

TEST_F(HubTest, EveryTransitionToALevelShowsAHint) {
    LoadHome();
    CloseAllPopups();
    LoadingScreen& loadingScreen = *LoadingScreen::Instance();
    // The way home in between makes sure that a second transition to a level shows a hint too, and
    // not just the first. A hint is requested in all three, but must not appear on the way home.
    for (const bool goesHome : {false, true, false}) {
        loadingScreen.LoadingAction(goesHome, true);
        Run(1);
        EXPECT_EQ(loadingScreen.hintPanel->IsActive(), !goesHome);
        while (loadingScreen.IsInTransition()) RunFrame();
    }
}

TEST_F(HubTest, ReturningHomeDoesNotWaitForAHint) {
    for (const bool hasWon : {false, true}) {
        LoadHome();
        CloseAllPopups();
        MetaIngameDataBridge::Instance().LevelCompleted = hasWon;
        const double began = Clock::RealTime();
        LoadingScreen& loadingScreen = *LoadingScreen::Instance();
        for (loadingScreen.LoadingAction(true, true); loadingScreen.IsInTransition(); RunFrame()) continue;
        // The player has time to see the stars of a won level.
        EXPECT_NEAR(Clock::RealTime() - began, hasWon ? 1.2 : 0.8, 0.1);
    }
}

TEST_F(HubTest, RestartCancelsTheWayHomeInAnyFrame) {
    // Starts the way home and stops after the given number of frames, or earlier if the mural is
    // loaded. Returns the number of frames it took.
    const auto goHome = [this](int frames) {
        LoadHome();
        CloseAllPopups();
        LoadingScreen::Instance()->LoadingAction(true, false);
        int frame = 0;
        for (; frame < frames && !Scenes::IsLoaded("mural"); ++frame) RunFrame();
        return frame;
    };
    // Measures the undisturbed way first, so that the restarts below can be timed backwards from
    // its end.
    const int whole = goHome(600);
    ASSERT_TRUE(Scenes::IsLoaded("mural"));
    for (int before = 1; before <= 3; ++before) {
        // If the whole way takes 50 frames, this stops after 49, 48 and 47, just before the mural
        // would be loaded.
        goHome(whole - before);
        ASSERT_FALSE(Scenes::IsLoaded("mural"));
        // LoadHome runs two more frames, so one frame before the end, a transition that wasn't
        // cancelled would still load the mural here.
        LoadHome();
        EXPECT_FALSE(Scenes::IsLoaded("mural")) << "the restart came " << before << " frames earlier";
    }
}

}  // namespace
}  // namespace brisklane
