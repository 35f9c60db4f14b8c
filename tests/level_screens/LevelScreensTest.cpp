/*
 * Walks through the screens around a level: the goals before it, pausing and leaving, the offers
 * when moves run out, the next try and the refill of lives. The tests call the handlers of popups
 * or click their buttons, let simulated time pass for animations and delayed popups, and then
 * check the popup on top, the status of the game and what the player owns. Ads, shop, quest, pass
 * and team are replaced by small fakes that register themselves when they are constructed. A fake
 * therefore has to exist before the step that needs it, and stay alive until that step is over.
 */
#include <gtest/gtest.h>

#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelScreens.h"
#include "board/level_flow/Continues.h"
#include "engine/device/Input.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/SeasonPass.h"
#include "game/interfaces/Store.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LimitCounter.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/NextLevel.h"
#include "level_screens/before_level/BoosterCell.h"
#include "level_screens/before_level/LevelRetryPopup.h"
#include "level_screens/boosters/BuyBoosterPopup.h"
#include "level_screens/leaving/MenuPauseNew.h"
#include "level_screens/leaving/PowerRushWarning.h"
#include "level_screens/lives/LifeInventoryItemPanel.h"
#include "level_screens/out_of_moves/GUIEvents.h"
#include "level_screens/out_of_moves/PreFailedNew.h"
#include "progression/LiveEvents.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPrefailedPanel.h"
#include "progression/season_pass/PassSale.h"
#include "tests/kit/Edit.h"
#include "tests/level_screens/GameSceneTest.h"

namespace brisklane {
namespace {

// Ads that end at once, with the results in `results` in this order. All but `missing` are always ready.
class FakeAds : public RewardedAds {
public:
    FakeAds() { Register(); }
    bool IsRewardedVideoAvailable(const std::string& placement) override { return placement != missing; }
    void ShowRewardedAd(Callback callback, const std::string& placement, const std::string&, bool) override {
        requested.push_back(placement);
        // Without a listed result the ad counts as watched, so tests list results only where the
        // outcome matters.
        const AdResult result = results.empty() ? AdResult::Watched : results.front();
        // Removed before the callback runs, because the callback may request the next ad and enter
        // this method again.
        if (!results.empty()) results.erase(results.begin());
        callback(result);
    }
    void LoadRewardedAd(const std::string& placement) override { loaded.insert(placement); }
    std::vector<AdResult> results;
    std::vector<std::string> requested;
    std::set<std::string> loaded;
    std::string missing;
};

// Counts how often it is opened but shows no popup, so tests can expect an empty popup stack
// behind it.
struct CoinShop : Shop {
    CoinShop() { Register(); }
    void OpenForCoins() override { ++opened; }
    int opened = 0;
};

// A quest for pieces of colour 2, which is why tests put their destroyed pieces into
// ColorItemsDestroyed[2]. It stands at 3 of 10 until isFinished is set.
class FruitQuest : public WeeklyQuest {
public:
    FruitQuest() { Register(); }
    std::optional<LevelQuest> Current() override { return LevelQuest{.ColorIndex = 2}; }
    std::optional<QuestProgress> Progress() override { return QuestProgress{.Id = "quest_fruit"}; }
    std::optional<QuestMilestone> NextMilestone() override {
        // A finished quest still has a level quest and progress. Only the missing milestone tells
        // that nothing is left to win.
        if (isFinished) return {};
        return QuestMilestone{.Collected = 3, .Target = 10, .Reward = {.CoinReward = 50}};
    }
    Sprite Icon() override { return "pieces/pink"; }

    bool isFinished = false;
};

// Being active is enough for the pass to appear among the things that the player can lose.
class ActivePass : public SeasonPass {
public:
    ActivePass() { Register(); }
    bool IsActive() override { return true; }
    Sprite TicketIcon() override { return "ui/gift"; }
};

class LevelScreensTest : public GameSceneTest {
protected:
    // Ends the level by setting its limit and status instead of playing moves, then waits for the
    // offer. It works for timed levels, too, since Limit also holds the seconds. Top throws if the
    // offer hasn't appeared.
    PreFailedNew& RunOutOfMoves() {
        // Starting from zero means that Limit later equals exactly what a continue has added.
        LevelManager::Instance()->Limit = 0;
        LevelManager::Instance()->SetGameStatus(GameState::PreFailed);
        Run(2.5);
        return Top<PreFailedNew>();
    }
    static eGamePopups Open() {
        const BasePopup* top = PopupManager::Instance()->TopPopup();
        return top ? top->popup : eGamePopups::NONE;
    }
    // Returns the popup on top as the expected type. If there is no popup or another one, it
    // throws, which ends the test with a message instead of a null access. Call it again after
    // popups have changed, as the reference is valid only while the popup exists.
    template <class Popup>
    static Popup& Top() {
        auto* popup = dynamic_cast<Popup*>(PopupManager::Instance()->TopPopup());
        if (!popup) throw std::runtime_error("another popup is on top");
        return *popup;
    }

    // Opens the goals of a level at the hub, for a player who may use boosters.
    LevelGoalsPopup& ShowGoals(int level) {
        player.CurrentMatchThreeLevel = level;
        player.FtueStagesCompleted = 100;
        CreateFromTemplate("common/popup_layer");
        LevelGoalsPopup::Open(LevelDifficulty::EASY);
        Run(1);
        return Top<LevelGoalsPopup>();
    }
    // Looks through the cells of the open popups. A cell for `kind` must be among them, as the
    // result of the search is dereferenced directly: once for the iterator and once for the
    // pointer in it.
    static BoosterCell& Cell(BoostType kind) {
        std::vector<BoosterCell*> cells;
        PopupManager::Instance()->Object().CollectInChildren(cells);
        return **std::ranges::find(cells, kind, &BoosterCell::Kind);
    }
};

using Boosters = std::vector<BoostType>;

TEST_F(LevelScreensTest, SelectedBoostersArePutBackWhenThePlayerLeaves) {
    LevelGoalsPopup& goals = ShowGoals(20);
    Cell(BoostType::Stripes).OnPressed();
    Cell(BoostType::Rainbow).OnPressed();
    // The second press takes the selection back, which leaves only Rainbow in the list.
    Cell(BoostType::Stripes).OnPressed();
    EXPECT_EQ(MetaIngameDataBridge::Instance().PreGameBoosterList, Boosters{BoostType::Rainbow});
    // Selecting doesn't spend the booster. The player still owns both.
    EXPECT_EQ(player.BoosterQuantity(BoostType::Rainbow), 2);
    goals.ClosePopup(true);
    EXPECT_EQ(MetaIngameDataBridge::Instance().PreGameBoosterList, Boosters{});
}

TEST_F(LevelScreensTest, BoughtBoosterIsSelectedAtOnce) {
    ShowGoals(20);
    // A new player owns two of them. With none left, pressing the cell offers to buy some.
    player.RemoveBooster(BoostType::Stripes, 2);
    // The cell was filled before the boosters were removed, so it has to be shown again.
    Cell(BoostType::Stripes).Show(BoostType::Stripes);
    Cell(BoostType::Stripes).OnPressed();
    Run(1);
    const BoosterData& pack = *configs.boosterConfig->Find(BoostType::Stripes);
    // Adding the difference sets an exact amount: with a price of 100 and 500 coins it adds -401
    // and leaves 99.
    player.AddCoins(pack.Cost - 1 - player.CoinsCount);
    Button& buy = *Top<BuyBoosterPopup>().Object().Find("Frame/Buy")->Get<Button>();
    buy.Click();
    EXPECT_EQ(MetaIngameDataBridge::Instance().PreGameBoosterList, Boosters{}) << "a coin is missing";
    player.AddCoins(1);
    buy.Click();
    EXPECT_EQ(player.CoinsCount, 0);
    // The whole pack is in stock although one booster is selected, because selecting doesn't
    // reduce the stock.
    EXPECT_EQ(player.BoosterQuantity(BoostType::Stripes), pack.InstancesOnPurchase);
    EXPECT_EQ(MetaIngameDataBridge::Instance().PreGameBoosterList, Boosters{BoostType::Stripes});
}

TEST_F(LevelScreensTest, LevelDoesNotStartIfInfiniteLivesHaveEnded) {
    SceneObject::Create("Lives").Add<LivesManager>();
    // With no lives in stock, only the infinite lives added below allow the player to start.
    player.Lives.LivesCount = 0;
    player.Lives.LivesTimeStamp = Clock::UtcNow();
    Lives().AddInfinityLives(600);
    LevelGoalsPopup& goals = ShowGoals(20);
    EXPECT_TRUE(CanPlayLevel());
    // Sleeps exactly as long as the infinite lives last, so the last moment must already count as
    // ended. The popup was opened before that, and Play has to check again.
    Clock::SimulateSleep(std::chrono::seconds(600));
    goals.OnPlay();
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::LIVES_REFILL);
}

TEST_F(LevelScreensTest, PopupsDoNotCoverTheShopAndTheTeam) {
    CoinShop shop;
    SceneObject::Create("Lives").Add<LivesManager>();
    player.Lives.LivesCount = 0;
    player.Lives.LivesTimeStamp = Clock::UtcNow();
    // Without coins, the refill button has to lead to the shop.
    player.CoinsCount = 0;
    ShowGoals(20);
    // Tries both ways out of the popup, each through a pointer to its handler. The first goes to
    // the shop and the second to the team.
    for (const auto leave : {&LivesRefillPopup::OnRefill, &LivesRefillPopup::GetFreeLivesDelegate}) {
        LivesRefillPopup::Open({.forceOpen = true});
        Run(1);
        (Top<LivesRefillPopup>().*leave)();
        // Checked before any time passes, and again for the goals popup beneath: both must be gone
        // at once, or they would cover the screen that opens.
        EXPECT_EQ(Open(), eGamePopups::NONE);
        Run(1);
        // Puts the goals back under the next refill popup.
        LevelGoalsPopup::Open(LevelDifficulty::EASY);
        Run(1);
    }
    EXPECT_EQ(shop.opened, 1);
}

TEST_F(LevelScreensTest, RetryPopupShowsPurchasesAtOnce) {
    SceneObject::Create("Lives").Add<LivesManager>();
    StartLevel();
    player.CurrentMatchThreeLevel = 20;
    player.RemoveBooster(BoostType::Stripes, 2);
    player.Lives.LivesCount = 0;
    player.Lives.LivesTimeStamp = Clock::UtcNow();
    // The retry popup needs a cell for Stripes, so the level must allow this booster before the
    // popup opens.
    LevelManager::Instance()->LC.boostsAvailable = {BoostType::Stripes};
    LevelRetryPopup::Open();
    Run(1);
    auto& popup = Top<LevelRetryPopup>();
    EXPECT_EQ(popup.livesText->text, "0");
    EXPECT_EQ(Cell(BoostType::Stripes).GetStock(), BoosterCell::Stock::None);

    // No time passes between the grants and the checks. The open popup has to follow the player's
    // data by itself.
    Lives().CompleteLives();
    GrantReward({.Boosters = {{BoostType::Stripes, 3}}});
    EXPECT_EQ(popup.livesText->text, std::to_string(player.Lives.LivesCount));
    EXPECT_EQ(Cell(BoostType::Stripes).GetStock(), BoosterCell::Stock::Some);
    GrantReward({.InfiniteBoosters = {{BoostType::Stripes, 60}}, .InfiniteLivesDuration = 60});
    EXPECT_TRUE(popup.infiniteLivesPanel->IsActive());
    // Infinite takes precedence over the three boosters in stock.
    EXPECT_EQ(Cell(BoostType::Stripes).GetStock(), BoosterCell::Stock::Infinite);
}

TEST_F(LevelScreensTest, BackKeyDoesNotCancelTheNextTry) {
    StartLevel();
    LevelRetryPopup::Open();
    Run(1);
    // The try has been accepted, but the popup is still on top. The back key must not close it now
    // and take the player elsewhere.
    Top<LevelRetryPopup>().OnPlay();
    Input::PressKey(Key::Back);
    RunFrame();
    Input::ReleaseKey(Key::Back);
    EXPECT_EQ(Open(), eGamePopups::LEVEL_RETRY);
}

TEST_F(LevelScreensTest, PlayerIsAskedBeforeLosingAnAdsBooster) {
    FakeAds ads;
    LevelGoalsPopup& goals = ShowGoals(20);
    // The fake has no results listed, so the ad counts as watched and the booster is won at once.
    goals.OnBoosterAd();
    EXPECT_NE(MetaIngameDataBridge::Instance().FreeBooster, BoostType::None);
    EXPECT_EQ(player.FreeAdRewards.Boosters.Today(), 1);
    // Closing the goals leads to a question instead of dropping the booster. Closing the question
    // returns to the goals with the booster still there.
    goals.ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::ONE_ACTION_IMAGE_POPUP);
    PopupManager::Instance()->TopPopup()->ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::LEVEL_GOALS);
    EXPECT_NE(MetaIngameDataBridge::Instance().FreeBooster, BoostType::None);
}

TEST_F(LevelScreensTest, PlayerKeepsAnAdsBoosterWhenLeavingForTheShop) {
    FakeAds ads;
    CoinShop shop;
    LevelGoalsPopup& goals = ShowGoals(20);
    goals.OnBoosterAd();
    const BoostType won = MetaIngameDataBridge::Instance().FreeBooster;
    // Taken before leaving, as the won booster is still outside the stock and must be added to it
    // later.
    const int before = player.BoosterQuantity(won);
    player.CoinsCount = 0;
    // Any booster that the player can't pay for leads to the shop. With 0 coins the buy button has
    // to go there.
    BuyBoosterPopup::Open(BoostType::Shovel);
    Run(1);
    Top<BuyBoosterPopup>().OnActionButton();
    Run(1);
    EXPECT_EQ(shop.opened, 1);
    EXPECT_EQ(Open(), eGamePopups::NONE);
    EXPECT_EQ(player.BoosterQuantity(won), before + 1);
    EXPECT_EQ(MetaIngameDataBridge::Instance().FreeBooster, BoostType::None) << "the next level would place it, too";
}

TEST_F(LevelScreensTest, ContinueIsPaidOnceAndTheNextOneCostsMore) {
    const auto& offers = configs.rewardConfig->ExtraMovesConfig.ContinueConfigList;
    const int second = offers[1].CoinsCost;
    EXPECT_GT(second, offers[0].CoinsCost);
    // Leaves exactly enough for the first two offers, so a double charge would show up as a wrong
    // rest.
    player.AddCoins(offers[0].CoinsCost + second - player.CoinsCount);
    StartLevel();
    PreFailedNew& offer = RunOutOfMoves();
    offer.Continue();
    // The second call comes while the popup is still closing. It must not charge again.
    offer.Continue();
    EXPECT_EQ(player.CoinsCount, second);
    Run(2);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
    EXPECT_EQ(LevelManager::Instance()->Limit, offers[0].ExtraMovesWithCoins);
    RunOutOfMoves().Continue();
    EXPECT_EQ(player.CoinsCount, 0);
    Run(2);
    // The coins are used up. As no shop is registered yet, the player gets only a message and the
    // offer stays.
    RunOutOfMoves().Continue();
    RunFrames(3);
    EXPECT_EQ(player.CoinsCount, 0);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PreFailed);
    EXPECT_EQ(TextFeedbackManager::Instance()->text->stringID, "strNotEnoughCoins");
    // From here on there is a shop, and the same button opens it.
    CoinShop shop;
    Top<PreFailedNew>().Continue();
    Run(1);
    EXPECT_EQ(shop.opened, 1);
    EXPECT_EQ(Open(), eGamePopups::PREFAILED_INGAME) << "the offer must wait behind the shop";
}

TEST_F(LevelScreensTest, ContinueInATimedLevelAddsSeconds) {
    const ContinueConfigNew& offer = configs.rewardConfig->ExtraMovesConfig.ContinueConfigList[0];
    player.AddCoins(offer.CoinsCost);
    StartLevel();
    // The level was loaded with moves as its limit. Switching the kind is enough, since the offer
    // looks at it when it opens.
    LevelManager::Instance()->LC.limitType = LIMIT::TIME;
    RunOutOfMoves().Continue();
    Run(2);
    // The tolerance leaves room for a clock that is already running again.
    EXPECT_NEAR(LevelManager::Instance()->Limit, offer.ExtraSecWithCoins, 1);
}

TEST_F(LevelScreensTest, AdsAreLoadedOnlyIfTheLevelOffersMovesForThem) {
    // Opens the loaded configuration for changes. The same reference is used again below to raise
    // the probability.
    ExtraMovesConfig& config = kit::Edit(LoadedGameConfigurations::Instance().rewardConfig).ExtraMovesConfig;
    // Two ads for the first offer and one for the second give three placements: 1_1, 1_2 and 2_1.
    // With a probability of 0, none of them may be loaded.
    config.ContinueConfigList = {{.AdCount = 2}, {.AdCount = 1}};
    config.ProbabilityConfig = {.ProbabiltyPerRange = {0}};
    FakeAds ads;
    StartLevel();
    EXPECT_TRUE(ads.loaded.empty());

    config.ProbabilityConfig = {.ProbabiltyPerRange = {100}};
    // Whether the level offers ads is decided when it starts, so the new probability needs a
    // restart.
    LevelManager::Instance()->RestartLevel();
    for (int frame = 0; frame < 600 && !IsReady(); ++frame) RunFrame();
    const std::set<std::string> loaded{"ExtraMovesAdwatch1_1", "ExtraMovesAdwatch1_2", "ExtraMovesAdwatch2_1"};
    EXPECT_EQ(ads.loaded, loaded);
}

TEST_F(LevelScreensTest, ContinueRequiresAllAds) {
    FakeAds ads;
    StartLevel();
    Continues& continues = *LevelManager::Instance()->continues;
    // Set directly, so that the test doesn't depend on the probability.
    continues.ShouldShowExtraMovesAds = true;
    continues.nCurrLevelFails = 2;  // the third offer requires two ads
    PreFailedNew& offer = RunOutOfMoves();
    // The player closes the second ad, so there is no continue. The next attempt starts over with
    // the first ad, which is why 1_1 and 1_2 are requested twice.
    ads.results = {AdResult::Watched, AdResult::Closed};
    offer.OnAdClick();
    Run(1.5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PreFailed);
    // An ad that fails isn't the player's fault and counts like a watched one.
    ads.results = {AdResult::Watched, AdResult::Failed};
    offer.OnAdClick();
    Run(3.5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
    // The first number of a placement counts continues for ads, not offers. The third offer
    // therefore asks for 1_1 and 1_2, and the next continue for 2_1 and 2_2.
    EXPECT_EQ(continues.nRetryAdwatch, 2);
    const std::vector<std::string> requested{"ExtraMovesAdwatch1_1", "ExtraMovesAdwatch1_2", "ExtraMovesAdwatch1_1",
                                             "ExtraMovesAdwatch1_2"};
    EXPECT_EQ(ads.requested, requested);

    // If the second ad isn't ready, the first one is enough.
    ads.missing = "ExtraMovesAdwatch2_2";
    // Set back, so that the offer again requires two ads.
    continues.nCurrLevelFails = 2;
    RunOutOfMoves().OnAdClick();
    Run(3.5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
}

TEST_F(LevelScreensTest, PlayerIsWarnedOfAllLossesBeforeGivingUp) {
    FruitQuest quest;
    ActivePass pass;
    StartLevel();
    // Gives the player something to lose for the quest, which collects this colour.
    MetaIngameDataBridge::Instance().ColorItemsDestroyed[2] = 4;
    // Each refusal leads to the next warning: first the quest, then the pass, and at last the
    // retry popup. The warnings are PreFailedNew popups as well, so the same call closes them.
    RunOutOfMoves().ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::PREFAILED_INGAME_QUEST);
    Top<PreFailedNew>().ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::PREFAILED_INGAME_POWERRUSH);
    Top<PreFailedNew>().ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::LEVEL_RETRY);
    EXPECT_TRUE(MetaIngameDataBridge::Instance().ColorItemsDestroyed.empty())
        << "a lost level must not count for the quest";
}

TEST_F(LevelScreensTest, FinishedQuestIsNotAtStake) {
    FruitQuest quest;
    // Same level and same pieces as in the test above, but without a milestone the quest warning
    // has to be skipped.
    quest.isFinished = true;
    ActivePass pass;
    StartLevel();
    MetaIngameDataBridge::Instance().ColorItemsDestroyed[2] = 4;
    RunOutOfMoves().ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::PREFAILED_INGAME_POWERRUSH);
}

TEST_F(LevelScreensTest, SeasonPassBringsItsMovesWheneverItIsPaid) {
    BattlePassManager& pass = BattlePassManager::Instance();
    SceneObject::Create("LiveEvents").Add<LiveEvents>();
    player.CurrentMatchThreeLevel = 30;
    player.AddCoins(10000);
    // The pass must be loaded before the level, as the offers show a panel for it.
    Finish(pass.LoadBundle());
    StartLevel();
    // Plays the part of the store, whose answer can arrive at any moment, whatever the player is
    // looking at by then.
    const auto pay = [&] {
        pass.ActivatePremiumPass("GPA.1");
        PassSale::Instance().Finish();
        Run(1);
    };
    const auto openSale = [] {
        Top<PreFailedNew>().Object().GetInChildren<BattlePassPrefailedPanel>()->ActivateDelegate();
    };
    // What the player has done when the payment arrives, and how many moves the level must have in
    // the end. The pass brings 5. After a continue for coins there are 5 + 5, because neither may
    // replace the other.
    struct {
        const char* name;
        std::function<void()> before;
        int moves = 5;
    } const moments[] = {{"sees the offer", [] {}},
                         {"sees the sale",
                          [&] {
                              openSale();
                              Run(1);
                          }},
                         {"closes the sale",
                          [&] {
                              openSale();
                              Run(1);
                              Top<BattlePassActivatePopup>().ClosePopup(true);
                              Run(0.2);
                          }},
                         {"looks at the board",
                          [&] {
                              Top<PreFailedNew>().TapToViewDelegate();
                              Run(1);
                          }},
                         {"has declined and not been warned yet", [] { Top<PreFailedNew>().ClosePopup(true); }},
                         {"continues for coins",
                          [&] {
                              // The coins are spent, but the payment arrives before the level has
                              // fully resumed.
                              Top<PreFailedNew>().Continue();
                              Run(0.7);
                          },
                          5 + 5}};
    for (const auto& [name, before, moves] : moments) {
        SCOPED_TRACE(name);
        // Begins each round with a fresh offer and a limit of 0, so the expected moves don't
        // depend on the round before.
        RunOutOfMoves();
        before();
        pay();
        // The confirmation may be the popup on top, and closing it lets the level go on.
        if (Open() != eGamePopups::NONE) Top<BattlePassActivatedPopup>().ClosePopup(true);
        Run(3);
        EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
        EXPECT_EQ(LevelManager::Instance()->Limit, moves);
        EXPECT_EQ(PopupManager::Instance()->CountAll(), 0u);
        // If the player was looking at the board, that mode must have ended too, or the next tap
        // would bring the offer back.
        EXPECT_FALSE(GUIEvents::Instance()->StopLooking());
        // Takes the pass away again, so that the next round can sell it.
        CustomDataManager::Instance()->SetInt("IsPremiumPassActivated", 0);
    }

    RunOutOfMoves();
    const eGamePopups offer = Open();
    CustomDataManager::Instance()->SetInt("IsPremiumPassActivated", 1);  // bought on another device
    // The panel is still on screen although the pass is already owned. Pressing it must not open
    // the sale.
    openSale();
    Run(1);
    EXPECT_EQ(Open(), offer) << "the pass is sold twice";
    CustomDataManager::Instance()->SetInt("IsPremiumPassActivated", 0);
    // Declines the offer and its warnings, however many there are, until the level is given up.
    while (Open() != eGamePopups::LEVEL_RETRY) {
        Top<PreFailedNew>().ClosePopup(true);
        Run(1);
    }
    // Paying after giving up still activates the pass, but must not revive the lost level.
    pay();
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PreFailed);
    EXPECT_EQ(Open(), eGamePopups::LEVEL_RETRY);
}

TEST_F(LevelScreensTest, PlayerCanLookAtTheBoardAndReturnToTheOffer) {
    StartLevel();
    RunOutOfMoves();
    // The first round returns by a tap, the second by the back key.
    for (const bool byKey : {false, true}) {
        Top<PreFailedNew>().TapToViewDelegate();
        Run(1);
        EXPECT_EQ(Open(), eGamePopups::NONE);
        EXPECT_FALSE(LevelManager::Instance()->btnPause->IsActive()) << "every tap must lead back to the offer";
        if (byKey)
            Input::PressKey(Key::Back);
        else
            GUIEvents::Instance()->TapToReturnDelegate();
        Run(1);
        EXPECT_EQ(Open(), eGamePopups::PREFAILED_INGAME) << byKey;
    }
    // The key stays down for the rest of the second round, so holding it must not close the offer
    // that has just returned.
    Input::ReleaseKey(Key::Back);
}

TEST_F(LevelScreensTest, TimeDoesNotRunOutBehindAPopup) {
    StartLevel();
    LevelManager& level = *LevelManager::Instance();
    level.LC.limitType = LIMIT::TIME;
    level.Limit = 30;
    level.turn.moveID = 1;
    PopupManager::Open(eGamePopups::HELP_POPUP);
    Run(5);
    // Exactly 30: not even a part of the five seconds may be counted.
    EXPECT_EQ(level.Limit, 30);
    Top<BasePopup>().ClosePopup(true);
    Run(5);
    // Five seconds after closing, 30 has become about 25. The time behind the popup isn't made up
    // for, and the tolerance covers the closing itself.
    EXPECT_NEAR(level.Limit, 25, 1);
}

// A wide window has room for her next to the popup.
TEST_F(LevelScreensTest, GardenerLeavesTheBoardToLookOverTheOffer) {
    // Replaces the upright display of the fixture before the level is loaded.
    Display::Open(Screen::Headless(1600, 900));
    StartLevel();
    RunOutOfMoves();
    // She is away from the board while the offer is open, and back on it as soon as the player
    // looks at the board.
    EXPECT_EQ(LevelCharacter::Get().State(), CharacterState::DervoOut);
    Top<PreFailedNew>().TapToViewDelegate();
    Run(1);
    EXPECT_EQ(LevelCharacter::Get().State(), CharacterState::LoseReaction);
    GUIEvents::Instance()->TapToReturnDelegate();
    Run(1);
    Top<PreFailedNew>().ClosePopup(true);
    Run(1);
    EXPECT_EQ(Open(), eGamePopups::LEVEL_RETRY);
    // The retry popup comes after the decision, so she is expected on the board again.
    EXPECT_EQ(LevelCharacter::Get().State(), CharacterState::LoseReaction);
}

TEST_F(LevelScreensTest, PauseStartsOnlyWhileTheLevelIsPlayed) {
    // Gives the level one power-up to place at its start, which makes the time before the first
    // move longer.
    struct Rush : PowerRush {
        Rush() { Register(); }
        std::vector<ItemsTypes> PowerupsForLevel() override { return {ItemsTypes::TNT}; }
    } rush;
    LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    Scenes::Load("game");
    RunFrame();
    LevelManager& level = *LevelManager::Instance();
    const Button& pause = *level.btnPause->Get<Button>();
    // StartLevel waits only for the board. Here the pause button must accept touches as well.
    const auto mayPause = [&] { return level.gameStatus() == GameState::Playing && pause.CanBeTouched(); };
    for (int frame = 0; frame < 1200 && !mayPause(); ++frame) RunFrame();
    ASSERT_TRUE(mayPause());
    // Checked at the first moment when pausing is possible: the power-up must be on the board by
    // then, and only once.
    EXPECT_EQ(std::ranges::count(level.GetItems(), ItemsTypes::TNT, &Item::currentType), 1);

    const auto menu = [] { return Scenes::FindFirst<MenuPauseNew>(); };
    LevelScreens::Get().ShowPauseMenu();
    Run(1);
    EXPECT_EQ(level.gameStatus(), GameState::Pause);
    menu()->OnPauseClick();
    Run(1);
    EXPECT_FALSE(menu());
    // The last move ends the level while the menu opens.
    LevelScreens::Get().ShowPauseMenu();
    RunFrame();
    // The menu was requested a frame ago and isn't open yet. It must give way, or it would cover
    // the offer for more moves.
    level.SetGameStatus(GameState::PreFailed);
    Run(0.9);
    EXPECT_FALSE(menu());
}

TEST_F(LevelScreensTest, LevelContinuesHoweverThePauseEnds) {
    StartLevel();
    LevelManager& level = *LevelManager::Instance();
    const auto menu = [] { return Scenes::FindFirst<MenuPauseNew>(); };
    // Opens the question from the pause menu. The level has to stay paused while it is shown.
    const auto ask = [&] {
        Run(1);
        menu()->OnExitClick();
        Run(1);
        EXPECT_EQ(level.gameStatus(), GameState::Pause);
    };
    // Each way starts right after the pause menu was requested and has to end with a running
    // level. The names appear in the messages of failed checks.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a tap next to the question",
         [&] {
             ask();
             Top<OneButtonImagePopup>().OnDarkLayerClicked();
         }},
        {"the question is closed by something else",
         [&] {
             ask();
             PopupManager::Instance()->PopAllFromStack();
         }},
        {"Leave, and then Continue",
         [&] {
             Run(1);
             // Both buttons are pressed without a frame in between. The question wins, and the
             // level goes on only when it is closed.
             menu()->OnExitClick();
             menu()->OnPauseClick();
             Run(1);
             EXPECT_EQ(level.gameStatus(), GameState::Pause) << "while the question is open";
             Top<OneButtonImagePopup>().ClosePopup(true);
         }},
        {"a tap next to the last warning",
         [&] {
             // With a tier at stake, confirming the question leads to one more warning, which must
             // also return to the level.
             MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = 1;
             ask();
             Top<OneButtonImagePopup>().OnButtonClick();
             Run(1);
             EXPECT_EQ(level.gameStatus(), GameState::Pause) << "while the warning is open";
             Top<PowerRushWarning>().OnDarkLayerClicked();
         }},
        {"the menu is hidden by something else", [&] {
             Run(1);
             menu()->Object().SetActive(false);
         }}};
    for (const auto& [name, end] : ways) {
        LevelScreens::Get().ShowPauseMenu();
        end();
        Run(1);
        EXPECT_EQ(level.gameStatus(), GameState::Playing) << name;
        // A changed time scale would let the level run at the wrong speed, even with the right
        // status.
        EXPECT_EQ(Clock::TimeScale(), 1) << name;
        ASSERT_FALSE(PopupManager::Instance()->IsPopupOpenedOrOpening()) << name;
        // Restores the status after a failed check, so that one faulty way doesn't spoil the next
        // ones.
        level.SetGameStatus(GameState::Playing);
    }
    // The level also continues if the menu is closed while it is still opening.
    for (int frame = 1; frame < 20; ++frame) {
        LevelScreens::Get().ShowPauseMenu();
        // From 1 to 19 frames, so that the tap falls on different moments of the opening.
        RunFrames(frame);
        menu()->OnPauseClick();
        Run(1);
        ASSERT_EQ(level.gameStatus(), GameState::Playing) << frame;
    }
}

TEST_F(LevelScreensTest, LeagueLevelKeepsItsStageNumberAfterAWin) {
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    player.CurrentLeagueStage = 4;
    StartLevel();
    // Looks the label up again for each check and reads what is really shown.
    const auto caption = [] { return Scenes::FindObject("Tab")->Find("Level")->Get<Label>()->text; };
    EXPECT_EQ(caption(), "Stage 4");
    // A win raises the stage while the level is still on screen. The caption must keep the number
    // of the stage that was played.
    player.CurrentLeagueStage = 5;
    RunFrame();
    EXPECT_EQ(caption(), "Stage 4");
}

TEST_F(LevelScreensTest, CounterWarnsWhenMovesOrTimeRunLow) {
    StartLevel();
    LevelManager& level = *LevelManager::Instance();
    const LimitCounter& counter = *Scenes::FindFirst<LimitCounter>();
    const Label& label = *counter.Object().Get<Label>();
    // Moves warn at 5 but not yet at 6, and time at 30 seconds but not at 75, which is shown as
    // 1:15. A time below zero must read 0:00.
    struct {
        LIMIT kind;
        int left;
        const char* text;
        Color color;
    } const cases[] = {{LIMIT::MOVES, 6, "6", counter.clr},
                       {LIMIT::MOVES, 5, "5", counter.clrLowLimit},
                       {LIMIT::TIME, 75, "1:15", counter.clr},
                       {LIMIT::TIME, 30, "0:30", counter.clrLowLimit},
                       {LIMIT::TIME, -1, "0:00", counter.clrLowLimit}};
    for (const auto& [kind, left, text, color] : cases) {
        level.LC.limitType = kind;
        level.Limit = left;
        RunFrame();
        EXPECT_EQ(label.text, text);
        EXPECT_EQ(label.color, color) << text;
    }
}

TEST_F(LevelScreensTest, LevelUsesUpThePowerRushTierEvenIfTheGameIsKilled) {
    struct Rush : PowerRush {
        Rush() { Register(); }
        int CurrentTier() override { return tier; }
        void DecreaseTier() override { tier = 0; }
        // A saved value, so after the restart it shows what had been stored before the game was
        // killed.
        Saved<int> tier{"Tier", 3};
    } rush;
    ShowGoals(20).OnPlay();
    // The tier is copied to the bridge before it is used up. The level reads the copy, while the
    // saved tier is already lower.
    EXPECT_EQ(MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel, 3) << "the level needs it for its power-ups";
    Restart(true);
    EXPECT_EQ(rush.CurrentTier(), 0);
}

TEST_F(LevelScreensTest, KillingTheGameDoesNotGiveTheLifeBack) {
    player.FtueStagesCompleted = 100;
    SceneObject::Create("Lives").Add<LivesManager>();
    StartLevel();
    // Starting the level takes the life, not losing it. Killing the game therefore has nothing to
    // undo.
    EXPECT_EQ(player.Lives.LivesCount, 4);
    Restart(true);
    EXPECT_EQ(player.Lives.LivesCount, 4);
}

TEST_F(LevelScreensTest, QuestionBeforeLeavingSaysWhetherItCostsALife) {
    player.FtueStagesCompleted = 100;
    SceneObject::Create("Lives").Add<LivesManager>();
    // Starts a level, asks to leave it and returns the key of the message, which doesn't depend on
    // the language.
    const auto question = [&] {
        StartLevel();
        LevelScreens::Get().ShowPauseMenu();
        Run(1);
        Scenes::FindFirst<MenuPauseNew>()->OnExitClick();
        Run(1);
        return Top<OneButtonImagePopup>().messageText->stringID;
    };
    EXPECT_EQ(question(), "strLoseLife");
    // Added before the second start, so that this level costs nothing.
    Lives().AddInfinityLives(600);
    EXPECT_EQ(question(), "strLoseNothing");
}

TEST_F(LevelScreensTest, ClosingTheGameAsksOnceIfItCostsALife) {
    // No level is running, so the game may close without a question.
    EXPECT_FALSE(MenuPauseNew::WarnBeforeQuitting());
    player.FtueStagesCompleted = 100;
    SceneObject::Create("Lives").Add<LivesManager>();
    StartLevel();
    // True means that the warning is shown and the game stays open. A second request has to get
    // through, or the player couldn't close the game.
    EXPECT_TRUE(MenuPauseNew::WarnBeforeQuitting());
    EXPECT_FALSE(MenuPauseNew::WarnBeforeQuitting());
    Run(1);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Pause);
    // Also after the warning has opened and paused the level, it must not ask again.
    EXPECT_FALSE(MenuPauseNew::WarnBeforeQuitting());
}

TEST_F(LevelScreensTest, RefillingLivesIsPaidOnce) {
    SceneObject::Create("Lives").Add<LivesManager>();
    StartLevel();
    while (player.Lives.LivesCount > 0) player.DeductLive();
    // Exactly the price of one refill, so the player ends with 0 coins and full lives.
    player.AddCoins(configs.miscellaneousConfigs->MaxLivesCost - player.CoinsCount);
    LevelRetryPopup::Open();
    Run(1);
    // Without lives the next try can't start, and the refill popup opens instead.
    Top<LevelRetryPopup>().OnPlay();
    Run(1);
    Top<LivesRefillPopup>().Object().Find("Frame/Buttons/Refill")->Get<Button>()->Click();
    EXPECT_EQ(player.Lives.LivesCount, configs.miscellaneousConfigs->MaxLives);
    EXPECT_EQ(player.CoinsCount, 0);
}

TEST_F(LevelScreensTest, TwoLivesFromOneTeamMateCanBothBeTaken) {
    // A team that agrees at once, so a claimed life arrives without waiting for a server.
    struct Mates : Team {
        Mates() { Register(); }
        void ClaimLife(const LivesInvertoryItemInfo&, std::function<void(bool)> answer) override { answer(true); }
    } mates;
    LivesManager& lives = SceneObject::Create("Lives").Add<LivesManager>();
    CustomDataManager::Instance()->SetInt("IsFtueCompleted", 1);
    StartLevel();
    // The start of the level took one life and this takes another. Two places are free for three
    // gifts.
    player.DeductLive();
    ASSERT_EQ(player.Lives.LivesCount, LivesManager::MaxLives() - 2);
    std::vector<LivesInvertoryItemInfo> gifts;
    // The sender is the same and only the times differ, an hour apart. Taking one gift must not
    // remove the others.
    for (int hour = 0; hour < 3; ++hour) gifts.push_back({"ann", "<i>Ann", Clock::UtcNow() - std::chrono::hours(hour)});
    lives.LoadLivesInventory(gifts);
    LivesRefillPopup::Open({.forceOpen = true}, true);
    Run(1);
    for (std::size_t gift = 0; gift < gifts.size(); ++gift) {
        // Fetched again in each round, because the row of a taken gift goes away.
        const auto* row = Top<LivesRefillPopup>().Object().GetInChildren<LifeInventoryItemPanel>();
        ASSERT_TRUE(row);
        // The three characters of the tag count as letters: 3 + 3 = 6.
        EXPECT_EQ(row->senderName->LetterCount(), 6);  // markup in players' names has no effect
        row->btnGet->Click();
        Run(1);
    }
    EXPECT_EQ(player.Lives.LivesCount, LivesManager::MaxLives());
    EXPECT_EQ(lives.LivesInventoryList().size(), 1u) << "the third life must be kept for later";
    // Now there is room for the third life, but the unlimited lives have to keep it from being
    // taken.
    player.DeductLive();
    lives.AddInfinityLives(600);
    Top<LivesRefillPopup>().Object().GetInChildren<LifeInventoryItemPanel>()->btnGet->Click();
    Run(1);
    EXPECT_EQ(lives.LivesInventoryList().size(), 1u) << "a life is wasted while lives are unlimited";
}

}  // namespace
}  // namespace brisklane
