/*
 * Tests how the screens of the season pass, the quests and the power rush follow the state of
 * their managers: which popup ends up on top, what an icon shows and when coins are paid. Most
 * tests share a fixture with an active pass; the last one loads the home screen itself. A typical
 * test changes a manager or moves the simulated clock, calls Run so that popups and animations
 * catch up, and then presses parts of the top popup by path. A fake store or tutorial has to be
 * constructed before the popup that consults it.
 */
#include <gmock/gmock.h>

#include "analytics/mirror/FirebaseApplication.h"
#include "board/LevelManager.h"
#include "engine/data/Bundles.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/interfaces/Store.h"
#include "game/screen_parts/MakeMeVisibleInScroll.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/EventItems.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/TopHudManager.h"
#include "progression/CollectBar.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/GameEventsData.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/power_rush/PowerRushEventPanel.h"
#include "progression/power_rush/PowerRushIcon.h"
#include "progression/power_rush/PowerRushPopup.h"
#include "progression/quests/QuestConfigData.h"
#include "progression/quests/QuestManager.h"
#include "progression/quests/QuestPopups.h"
#include "progression/season_pass/BattlePassConfigData.h"
#include "progression/season_pass/BattlePassIcon.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"
#include "sdk/Simulation.h"
#include "tests/kit/Edit.h"
#include "tests/kit/LastCall.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

// Stands in for the store. OnPurchaseClicked only records the product and keeps the callback, so a
// purchase stays open until the test calls Sell or invokes answer itself with a refusal.
class FakePurchases : public Purchases {
public:
    FakePurchases() { Register(); }
    void OnPurchaseClicked(PurchaseOrder shown, Callback callback) override {
        requestedProduct = shown.ProductId;
        answer = std::move(callback);
    }
    // Completes the purchase as the store does, and notifies the screens.
    void Sell() {
        // The pass is premium and the sale finished before anyone is told, so a screen that reacts
        // to the callback or to Delivered already finds the new state.
        BattlePassManager::Instance().ActivatePremiumPass("GPA.1");
        PassSale::Instance().Finish();
        // The callback is empty when a test sells without pressing Buy first, as
        // SeasonPassPopupClosesWhenThePassIsPaid does. Delivered is then the only message from the
        // store.
        if (answer) answer({.productId = requestedProduct, .bought = true, .transactionId = "GPA.1"});
        Delivered({.productId = requestedProduct});
    }
    std::string GetProductPriceString(const std::string&) override { return "$4.99"; }

    std::string requestedProduct;
    Callback answer;
};

// Accepts any lesson and just remembers it, so a test can read which one a screen asked for. No
// lesson ends by itself here: running keeps its value until another lesson starts or StopTutorial
// resets it.
struct FakeTutorial : HomeTutorial {
    FakeTutorial() { Register(); }
    bool CanStartTutorial(eUnforcedFtueEvent) override { return true; }
    bool StartTutorial(eUnforcedFtueEvent lesson, double) override {
        running = lesson;
        return true;
    }
    eUnforcedFtueEvent CurrentTutorial() override { return running; }
    void StopTutorial() override { running = eUnforcedFtueEvent::None; }

    eUnforcedFtueEvent running = eUnforcedFtueEvent::None;
};

// Starts with a pass whose tier 0 can be claimed without any tickets, so CurrentTierIndex begins
// at 1. The tiers and reward counts expected in the tests build on that.
class EventScreens : public HomePopupsTest {
protected:
    EventScreens() {
        player.CurrentMatchThreeLevel = 30;
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        // The bundle is fully loaded before CheckActivePass, so tests begin with the pass ready to
        // show. The test about a loading bundle unloads it again.
        Finish(pass.LoadBundle());
        pass.CheckActivePass();
    }
    // Wins one level worth the given number of tickets. OnLevelComplete leaves them pending and
    // UpdateCollectedTarget books them into tiers. Example: Win(4) on a fresh pass spends two
    // tickets on the first step, which moves CurrentTierIndex from 1 to 2, and leaves 2 of the 3
    // needed for the next.
    void Win(int tickets) {
        MetaIngameDataBridge::Instance().DifficultyMultipler = tickets;
        player.OnLevelComplete();
        pass.UpdateCollectedTarget();
    }
    // Measured from the default balance, so for a fresh player this is what the test has earned so
    // far.
    int Coins() const { return player.CoinsCount - UserData::DEF_COINS; }

    BattlePassManager& pass = BattlePassManager::Instance();
    QuestManager& quests = Quests();
};

TEST_F(EventScreens, AllPopupsOpenFromTheSeasonsBundle) {
    for (const eGamePopups popup :
         {BATTLE_PASS_ACTIVATE_POPUP, BATTLE_PASS_ACTIVATED_POPUP, BATTLE_PASS_CORE_LOOP_POPUP,
          BATTLE_PASS_FINISH_POPUP, BATTLE_PASS_POPUP, BATTLE_PASS_START_POPUP, BATTLE_PASS_REWARD_POPUP,
          BATTLE_PASS_BONUS_PIGGY_INFO_POPUP, BATTLE_PASS_PIGGY_REWARD_POPUP}) {
        OpenPassPopup(popup);
        Run(2);
        EXPECT_EQ(Top(), popup);
        // Empties the stack so that a leftover popup can't decide what Top() returns in the next
        // round.
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
    EXPECT_TRUE(CreateFromPassBundle("HomeSkeletalIcon", *PopupManager::Instance()->popupParentObj));
    EXPECT_TRUE(pass.TicketIcon());
    // A popup that opens but logs a warning on the way fails the test too.
    EXPECT_EQ(log.Warnings(), std::vector<std::string>{});
}

TEST_F(EventScreens, TierIsClaimedInTheSeasonPass) {
    FakeTutorial tutorial;
    Win(4);
    BattlePassPopup::Open(true);
    Run(3);
    // Two rewards are ready here: tier 0 from the start and tier 1 from two of the four tickets.
    // Claiming the first leaves one, and a remaining reward is what the lesson checked below
    // needs.
    Press("Frame/List/Content/0/Free/Claim");
    EXPECT_EQ(Coins(), 100);
    EXPECT_FALSE(Part("Frame/List/Content/0/Free/Claim").IsActive());
    EXPECT_TRUE(Part("Frame/List/Content/2/Current").IsActive());
    EXPECT_EQ(pass.PendingRewardToCollect(), 1);
    EXPECT_EQ(tutorial.running, eUnforcedFtueEvent::OnBattlePassIntro2);
}

TEST_F(EventScreens, CountersReturnToTheirBarAfterTheSeasonPass) {
    SceneObject& bar = *CreateFromTemplate("home/top_bar", PopupManager::Instance()->Object().Parent());
    const SceneObject& coins = TopHudManager::Instance()->Counter(RewardKind::Coins).Object();
    // The open pass borrows the coin counter from the bar. The second round shows that the first
    // return left the counter fit to be borrowed again.
    for (int time = 0; time < 2; ++time) {
        BattlePassPopup::Open();
        Run(1);
        EXPECT_EQ(coins.Parent(), &PopupManager::Instance()->Object());
        // Forces a second popup over the pass before both are popped together, so the counter has
        // to find its way back to the bar, and be tappable, after a nested opening as well.
        OpenPassPopup(BATTLE_PASS_ACTIVATE_POPUP, {}, {.forceOpen = true});
        Run(1);
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
        EXPECT_EQ(coins.Parent(), &bar);
        EXPECT_TRUE(coins.Get<Button>()->interactable);
    }
}

TEST_F(EventScreens, FullPiggyBankIsClaimedAfterTheLastTier) {
    pass.ActivatePremiumPass("GPA.1");
    Win(10000);
    // Claims every tier of both tracks first, so the bonus slot holds the only reward left. The
    // balance is read after this loop, which makes the later difference the piggy bank alone.
    for (PassTrack* track : {&pass.free, &pass.premium})
        for (int tier = 0; tier < std::ssize(pass.Tiers()); ++tier) pass.Claim(*track, tier);
    const int before = Coins();
    BattlePassPopup::Open();
    Run(1);
    Tap(Part("Frame/List/Content/Bonus/Says/Claim"));
    EXPECT_EQ(Coins(), before + pass.ConfigData().BonusCoinsTarget);
}

TEST_F(EventScreens, IconOnlyPromisesWhatCanBeOpened) {
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    // Refreshes the icon and returns the word it shows. A label that is switched off counts as
    // empty, whatever text it still holds.
    const auto word = [&icon] {
        icon.UpdateIcon(true);
        return icon.stateText->Object().IsActiveSelf() ? icon.stateText->text : "";
    };
    Win(4);
    EXPECT_EQ(word(), "Open!");
    while (!pass.IsBonusTier()) Win(1);
    for (int tier = 0; tier < std::ssize(pass.Tiers()); ++tier) pass.Claim(pass.free, tier);
    // All free tiers are claimed by now, and one more target's worth of tickets puts something
    // into the bank without filling it. The player can't open anything yet, so the word has to
    // disappear.
    Win(pass.Target());
    ASSERT_GT(pass.BonusPiggyBalance(), 0);
    EXPECT_EQ(word(), "") << "the piggy bank is still locked";
    Win(10000);
    EXPECT_EQ(word(), "Full!");
    pass.ActivatePremiumPass("GPA.1");
    EXPECT_EQ(word(), "Claim!");
}

TEST_F(EventScreens, IconBeckonsWhileRewardsAreWaiting) {
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    const auto clips = [&icon] { return icon.picture->GetInChildren<ClipPlayer>(); };
    icon.UpdateIcon(false);
    EXPECT_EQ(icon.countText->text, "1");
    icon.Object().SetActive(false);
    icon.Object().SetActive(true);  // the player has visited another screen
    EXPECT_TRUE(clips()->IsPlaying("beckon"));
    // Tier 0 was the only reward waiting, so after this claim the icon must change from beckoning
    // to a plain pulse.
    pass.Claim(pass.free, 0);
    icon.UpdateIcon(false);
    EXPECT_TRUE(clips()->IsPlaying("pulse"));
}

TEST_F(EventScreens, NewSeasonReplacesTheFullPiggyBank) {
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    Win(10000);
    icon.Init();
    RunFrame();
    EXPECT_TRUE(icon.picture->FindDescendant("Piggy")->IsActive());
    // 32 days outlast the season. The icon gets no second Init, so it has to notice the new season
    // while running and swap its picture.
    Clock::SimulateSleep(std::chrono::hours(24 * 32));
    Run(3);
    EXPECT_FALSE(icon.picture->FindDescendant("Piggy")->IsActive());
    EXPECT_TRUE(icon.picture->FindDescendant("Chest")->IsActive());
}

TEST_F(EventScreens, TutorialAboutACompletedTierWaitsForOtherPopups) {
    FakeTutorial tutorial;
    Win(4);
    // Marks the season as announced, so that the popup expected at the end is the pass with its
    // lesson and not the announcement.
    pass.AnnouncedSeason = pass.EventId();
    CreateFromTemplate("home_icons/season_pass")->Get<HomeIcon>()->Init();
    PopupManager::Open(DAILY_BONUS);
    Run(1);
    HomePopups<HomeTurn::SeasonPass>& icon = HomePopups<HomeTurn::SeasonPass>::Get();
    // Being refused while the daily bonus is open must not use up the turn: the same request
    // succeeds once that popup is closed.
    EXPECT_FALSE(icon.OpenPending({.levelWon = true}));
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_TRUE(icon.OpenPending({.levelWon = true}));
    Run(1);
    EXPECT_EQ(Top(), BATTLE_PASS_POPUP);
}

// Uses the real tutorial, because its script names the reward.
TEST_F(EventScreens, TutorialPointsToAVisibleRewardThatCanBeClaimed) {
    const auto lesson = eUnforcedFtueEvent::OnBattlePassIntro2;
    player.FtueStagesCompleted = 100;
    const SceneObject& hand =
        *BuildObject(ParseMarkup(R"(<object template="tutorial/home"><FtueManager overlay="Tutorial"
            userNamePanel="NamePanel/Panel" userNameInputField="NamePanel/Panel/Name"
            continueBtn="NamePanel/Panel/Continue" continueBtnDisabled="NamePanel/Panel/ContinueOff"/></object>)",
                                 "test"))
             .FindDescendant("Pointer");
    // Checks that the pointer lies on the tier's claim button and that the whole slot, bottom to
    // top, is inside the visible list. A failed ASSERT_TRUE leaves only this lambda, and the test
    // goes on.
    const auto expectPointsTo = [&](int tier) {
        const SceneObject& claim = Part(fmt::format("Frame/List/Content/{}/Free/Claim", tier));
        ASSERT_TRUE(hand.IsActive());
        EXPECT_TRUE(claim.WorldRect().Contains(hand.WorldPosition())) << "tier " << tier;
        const Rect list = Part("Frame/List").WorldRect(), slot = claim.Parent()->WorldRect();
        EXPECT_GE(slot.position.y, list.position.y);
        EXPECT_LE(slot.Top(), list.Top());
    };
    BattlePassPopup::Open();
    Run(1);
    // Tier 0 is the only reward of a fresh pass, so claiming it leaves the lesson nothing to point
    // to.
    Press("Frame/List/Content/0/Free/Claim");
    Run(1);
    EXPECT_EQ(HomeTutorial::Get().CurrentTutorial(), eUnforcedFtueEvent::None) << "no reward is left";

    while (pass.CurrentTierIndex() < 8) Win(1);
    // At tier index 8, tiers 0 to 7 are reached and 1 to 7 are still unclaimed.
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    BattlePassPopup::Open(true);
    Run(3);
    Part("Frame/List/Content/7").Need<MakeMeVisibleInScroll>().SnapMeImmidate();
    // The popup is closed right after this tap, with no Run in between. A lesson prompted by the
    // claim would start over the home screen, so it must neither start nor count as completed.
    Tap(Part("Frame/List/Content/7/Free/Claim"));
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_EQ(HomeTutorial::Get().CurrentTutorial(), eUnforcedFtueEvent::None) << "the home screen has no rewards";
    EXPECT_FALSE(player.IsUnforcedFtueEventComplete(lesson));

    BattlePassPopup::Open();
    Run(1);
    // Scrolls far down before claiming tier 6. The first unclaimed reward is tier 1, so the lesson
    // has to bring the list back up before it can point there.
    Part("Frame/List/Content/6").Need<MakeMeVisibleInScroll>().SnapMeImmidate();
    Press("Frame/List/Content/6/Free/Claim");
    Run(1);
    expectPointsTo(1);
    // Stopping the lesson leaves tier 1 unclaimed and the lesson incomplete, so the icon can begin
    // it again below.
    HomeTutorial::Get().StopTutorial();
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);

    pass.AnnouncedSeason = pass.EventId();
    CreateFromTemplate("home_icons/season_pass")->Get<HomeIcon>()->Init();
    EXPECT_TRUE(HomePopups<HomeTurn::SeasonPass>::Get().OpenPending({.levelWon = true}));
    Run(2);
    expectPointsTo(1);
    Press("Frame/List/Content/1/Free/Claim");
    Run(1);
    // Only claiming the reward that the pointer shows completes the lesson.
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(lesson));
    EXPECT_FALSE(hand.IsActive());
}

TEST_F(EventScreens, TutorialOfANewSeasonShowsAllTiers) {
    FakeTutorial tutorial;
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    icon.Init();
    EXPECT_TRUE(icon.stateText->Object().IsActive());
    EXPECT_TRUE(icon.OpenPending({.isLaunch = true}));
    Run(1);
    Press("Frame/Okay");
    icon.OnTapped();
    Run(0.4);
    const auto& list = *PopupManager::Instance()->TopPopup()->Object().GetInChildren<ScrollView>();
    // The lesson moves the list from one end to the other: the position is still 0 shortly after
    // opening and reaches 1 a few seconds later.
    EXPECT_NEAR(list.Position().y, 0, 0.01);
    Run(3);
    EXPECT_NEAR(list.Position().y, 1, 0.01);

    // The season ends while its tutorial is running.
    Clock::SimulateSleep(std::chrono::hours(24 * 32));
    Run(3);
    EXPECT_EQ(Top(), BATTLE_PASS_FINISH_POPUP);
    EXPECT_EQ(tutorial.running, eUnforcedFtueEvent::None);
    // The end of the season cut the lesson short, yet it has to count as completed.
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(eUnforcedFtueEvent::OnBattlePassIntro1));
}

TEST_F(EventScreens, TicketsCountWhileTheSeasonsBundleIsLoading) {
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    Bundles::Unload(pass.Bundle());
    MetaIngameDataBridge::Instance().DifficultyMultipler = 1;
    // Win isn't used because it would book the tickets itself. Here they have to be counted
    // through the level and the icon's OpenPending, although the bundle is gone.
    for (int win = 0; win < 2; ++win) {
        player.OnLevelComplete();
        icon.OpenPending({.levelWon = true});
    }
    EXPECT_EQ(pass.CurrentTierIndex(), 2) << "two tickets fill the first tier";
}

TEST_F(EventScreens, DoublerMarkLeavesTheIconWhenTheDoublerEnds) {
    pass.ActivateTicketDoubler();
    auto& icon = *CreateFromTemplate("home_icons/season_pass")->Get<BattlePassIcon>();
    icon.Init();
    EXPECT_TRUE(icon.tag2x->IsActiveSelf());
    // Moves the clock by exactly the doubler's duration; the short Run then lets the icon notice
    // without another Init.
    Clock::SimulateSleep(std::chrono::seconds(pass.ConfigData().TicketDoublerAdDuration));
    Run(1.1);
    EXPECT_FALSE(icon.tag2x->IsActiveSelf());
}

// Another popup may offer a booster that the player has just won.
TEST_F(EventScreens, EndOfSeasonIsShownAfterOtherPopups) {
    CreateFromTemplate("home_icons/season_pass")->Get<HomeIcon>()->Init();
    PopupManager::Open(DAILY_BONUS);
    Run(1);
    Clock::SimulateSleep(std::chrono::hours(24 * 32));
    Run(3);
    // The season is over, but its popup has to wait under the daily bonus and appear by itself
    // once that closes.
    EXPECT_EQ(Top(), DAILY_BONUS);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(2);
    EXPECT_EQ(Top(), BATTLE_PASS_FINISH_POPUP);
}

TEST_F(EventScreens, UnclaimedRewardsArePaidBeforeTheEndIsShown) {
    Win(4);
    pass.ActivatePremiumPass("GPA.1");
    Win(400);
    const int bank = pass.BonusPiggyBalance();
    ASSERT_GT(bank, 0);
    const int before = Coins();
    FirebaseApplication::Init();
    Run(1);
    // A negative time puts the end in the past, so the pass is inactive at once without moving the
    // clock.
    pass.EndIn(std::chrono::seconds(-1));
    EXPECT_FALSE(pass.IsBattlePassActive());
    EXPECT_TRUE(ShowEndOfSeason());
    // The second call must find nothing left to show or pay.
    EXPECT_FALSE(ShowEndOfSeason());
    // Read before any Run, so the coins have to be paid inside ShowEndOfSeason and not when the
    // player steps through the popups.
    const int paid = Coins() - before;
    // The bank alone isn't enough: the unclaimed tiers must add more than 1000 coins.
    EXPECT_GT(paid, bank + 1000);
    // The raw string keeps its backslashes because the balance sits in JSON that is itself quoted
    // inside JSON. A balance of 5000 is searched for as \"GEMS\":5000.
    const std::string balance = fmt::format(R"(\"GEMS\":{})", player.CoinsCount.Get());
    EXPECT_THAT(kit::LastCall().ToJson(), testing::HasSubstr(balance)) << "the reward was reported before it was given";
    Run(1);
    EXPECT_EQ(Top(), BATTLE_PASS_FINISH_POPUP);
    Press("Frame/Okay");
    Run(2);
    EXPECT_EQ(Top(), BATTLE_PASS_REWARD_POPUP);
    Press("Next");
    Run(3);
    EXPECT_EQ(Top(), BATTLE_PASS_PIGGY_REWARD_POPUP);
    // The reward popups only display what was paid; walking through them must not add coins.
    EXPECT_EQ(Coins() - before, paid);
}

TEST_F(EventScreens, PremiumPassIsSoldOnlyAfterThePayment) {
    FakePurchases purchases;
    // The refused payment comes first, while the pass is still unsold, since Sell makes it premium
    // for the rest of the test.
    for (const bool sells : {false, true}) {
        OpenPassPopup(BATTLE_PASS_ACTIVATE_POPUP);
        Run(1);
        Press("Frame/Buy");
        EXPECT_EQ(purchases.requestedProduct, pass.IAPProductId());
        sells ? purchases.Sell() : purchases.answer({.bought = false});
        Run(1);
        EXPECT_EQ(Top(), sells ? BATTLE_PASS_ACTIVATED_POPUP : ONE_ACTION_POPUP);
        PopupManager::Instance()->TopPopup()->ClosePopup(false);
        Run(1);
    }
}

TEST_F(EventScreens, SeasonPassPopupClosesWhenThePassIsPaid) {
    FakePurchases purchases;
    Win(4);  // the first two tickets fill the first tier
    BattlePassPopup::Open();
    Run(1);
    const CollectBar& tickets = *PopupManager::Instance()->TopPopup()->Object().GetInChildren<CollectBar>();
    // Of the four tickets, two went to the first tier, so the bar shows the other 2 out of 3.
    EXPECT_EQ(tickets.text->text, "2/3");
    EXPECT_EQ(tickets.bar->Value(), 2);
    // Nobody pressed Buy, so the open popup has to react to the delivery alone.
    purchases.Sell();
    Run(1);
    EXPECT_EQ(Top(), BATTLE_PASS_ACTIVATED_POPUP);
    Press("Frame/Okay");
    // Checked without a Run: closing the confirmation must reveal no pass popup beneath it.
    EXPECT_EQ(Top(), NONE);
}

TEST_F(EventScreens, EveryQuestHasAPoster) {
    // Posters are found by quest id, so a quest added to the config without a matching sprite
    // fails here under its own id.
    for (const QuestData& quest : questConfig->Quests) EXPECT_TRUE(Sprite::Find("quests/" + quest.Id)) << quest.Id;
}

TEST_F(EventScreens, GrandPrizeOfAQuestCanBeATool) {
    // Changes every quest, since the test doesn't choose which one CheckNewQuest starts. This has
    // to happen before that call; the last milestone holds the grand prize.
    for (QuestData& quest : kit::Edit(questConfig).Quests)
        quest.Milestones.back().Reward = {.Boosters = {{BoostType::Shovel, 2}}};
    quests.CheckNewQuest();
    PopupManager::Open(QUEST_INTRO_POPUP);
    Run(1);
    EXPECT_EQ(Part("Frame/Prize/Count").Get<Label>()->text, "x2");
    EXPECT_EQ(Part("Frame/Prize/Reward").Get<Image>()->sprite, Sprite("ui/booster_shovel"));
}

TEST_F(EventScreens, EachCompletedMilestonePaysOnce) {
    quests.CheckNewQuest();
    // Books the items and then pays twice in a row. The second payment must add nothing, or the
    // coin totals below come out too high.
    const auto collect = [&](int items) {
        quests.PendingCollectedTarget = items;
        quests.UpdateCollectedTarget();
        PayMilestones();
        PayMilestones();
    };
    const std::vector<QuestMilestoneData>& steps = quests.EventData()->Milestones;
    collect(steps[0].TargetQuantity);
    EXPECT_EQ(Coins(), steps[0].Reward.CoinReward);
    Run(2);
    EXPECT_EQ(Top(), QUEST_REWARD_POPUP);
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    PopupManager::Open(QUEST_MILESTONES_POPUP);
    Run(1);
    // Opens and drops the quest popups between two payments; neither may pay anything or log an
    // error.
    PopupManager::Open(QUEST_INTRO_POPUP, {}, {.forceOpen = true});
    Run(1);
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    collect(100000);  // all other milestones at once
    int coins = 0;
    // Coins() counts from the start of the test, so the sum includes the first milestone, which
    // was paid earlier.
    for (const QuestMilestoneData& step : steps) coins += step.Reward.CoinReward;
    EXPECT_EQ(Coins(), coins);
    Run(2);
    // Several milestones paid together share one general popup, unlike the single one above.
    EXPECT_EQ(Top(), GENERIC_REWARD_POPUP);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

TEST_F(EventScreens, NextQuestIsIntroducedToPlayersAtTheHub) {
    CreateFromTemplate("home_icons/quests");
    quests.CheckNewQuest();
    // With the current quest already introduced, the popup expected below can only belong to the
    // next one. The test doesn't call CheckNewQuest again, so the running screen has to find that
    // quest itself.
    quests.QuestIntroduced = true;
    Clock::SimulateSleep(std::chrono::days(7));
    Run(3);
    EXPECT_EQ(Top(), QUEST_INTRO_POPUP);
}

TEST_F(EventScreens, MilestoneWithASingleItemNeedsNoChest) {
    quests.CheckNewQuest();
    quests.PendingCollectedTarget = quests.Milestone()->TargetQuantity;
    quests.UpdateCollectedTarget();
    PayMilestones();
    Run(2);
    ASSERT_EQ(Top(), QUEST_REWARD_POPUP);
    EXPECT_FALSE(PopupManager::Instance()->TopPopup()->Object().Find("Chest")->IsActiveSelf());
    Press("Next");
    Run(3);
    EXPECT_EQ(Top(), NONE);
}

TEST_F(EventScreens, MilestonesPayFromAChest) {
    quests.CheckNewQuest();
    const std::vector<QuestMilestoneData>& steps = quests.EventData()->Milestones;
    // Enough items for the first two milestones, so that one payment covers both and leads to a
    // chest.
    quests.PendingCollectedTarget = steps[0].TargetQuantity + steps[1].TargetQuantity;
    quests.UpdateCollectedTarget();
    PayMilestones();
    // Taken before the chest is opened: the coins are already in the balance, and opening it must
    // not pay them again.
    const int paid = Coins();
    Run(1);
    Press("Claim");
    Run(1);
    EXPECT_EQ(Top(), GOLD_CHEST_BOX_REWARD);
    EXPECT_EQ(Coins(), paid);
}

TEST_F(EventScreens, ItemsFromAWinFlyIntoTheIconsOnce) {
    quests.CheckNewQuest();
    MetaIngameDataBridge::Instance().LevelCompleted = true;
    MetaIngameDataBridge::Instance().DifficultyMultipler = 4;
    // Win would book the tickets immediately and leave nothing to fly, so the level is completed
    // directly and the items stay pending until Collect.
    player.OnLevelComplete();
    quests.PendingCollectedTarget = 7;
    SceneObject& home = SceneObject::Create("Home");
    home.Add<Canvas>();
    for (const char* icon : {"home_icons/season_pass", "home_icons/quests"})
        CreateFromTemplate(icon, &home)->Get<HomeIcon>()->Init();
    auto& tickets = EventItems<ItemEvent::SeasonPass>::Get();
    auto& items = EventItems<ItemEvent::WeeklyQuest>::Get();
    EXPECT_EQ(tickets.Count(), 4);
    EXPECT_EQ(items.Count(), 7);
    int landed = 0;
    // Each callback must run once, when its group has landed, which makes the total 2 and not 4 +
    // 7.
    tickets.Collect(home, [&] { ++landed; });
    items.Collect(home, [&] { ++landed; });
    Run(3);
    EXPECT_EQ(landed, 2);
    EXPECT_FALSE(PopupManager::Instance()->Object().Find("Flying")) << "an item stays in front of everything";
    EXPECT_EQ(tickets.Count() + items.Count(), 0);
    EXPECT_EQ(pass.CollectedTarget(), 2);  // the other two tickets filled the first tier
    EXPECT_EQ(quests.CollectedTarget, 7);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

TEST_F(EventScreens, PowerRushIconIsVisibleDuringAnEvent) {
    PowerRushEventManager::Init();
    RunFrame();
    SceneObject& icon = *CreateFromTemplate("home_icons/power_rush");
    auto& panel = *icon.Get<PowerRushEventPanel>();
    EXPECT_TRUE(icon.IsActive());
    EXPECT_EQ(panel.timer->text, PowerRushEventManager::Instance()->TimeLeft());
    panel.OnPowerRushClick();
    Run(1);
    EXPECT_EQ(Top(), POWER_RUSH_EVENT);
    // Without this a following event would keep the icon visible. With no events left, it must
    // hide and its timer fall back to the placeholder text.
    kit::Edit(gameEventsData).PowerRushEventData.AllEvents.clear();
    Clock::SimulateSleep(std::chrono::days(8));
    Run(1.1);
    EXPECT_FALSE(icon.IsActive());
    EXPECT_EQ(panel.timer->text, "FETCHING");
}

TEST_F(EventScreens, NewTierIsShownBeforeThePopupCanClose) {
    PowerRushEventManager::Init();
    RunFrame();
    PowerRushEventManager::Instance()->ChangeTier(2);
    PowerRushPopup::Open(true);
    Run(0.3);
    // Back is pressed while the new tier is still being presented and must be ignored; the Okay
    // button closes the popup afterwards.
    PressBack();
    Run(1);
    EXPECT_EQ(Top(), POWER_RUSH_EVENT);
    EXPECT_TRUE(Part("Frame/Tier2/Light").IsActive());
    Press("Frame/Okay");
    EXPECT_EQ(Top(), NONE);
}

TEST_F(EventScreens, OpenPowerRushPopupShowsTheNextEvent) {
    PowerRushEventManager::Init();
    RunFrame();
    PowerRushEventManager::Instance()->ChangeTier(2);
    PowerRushPopup::Open(false);
    Run(1);
    // Returns the sprite's name, so the value taken now can be compared after the popup has
    // changed its picture.
    const auto firstPowerup = [] { return Part("Frame/Tier1/Powerups/First").Get<Image>()->sprite.Name(); };
    const std::string weekend = firstPowerup();
    EXPECT_TRUE(Part("Frame/Tier2/Light").IsActive());
    // One day later another event runs. The popup stays open and must show the new powerups, with
    // tier 2 no longer lit because the tier belonged to the old event.
    Clock::SimulateSleep(std::chrono::days(1));
    Run(1.1);
    EXPECT_EQ(Top(), POWER_RUSH_EVENT);
    EXPECT_FALSE(Part("Frame/Tier2/Light").IsActive());
    EXPECT_NE(firstPowerup(), weekend);
}

TEST_F(HomeTest, PowerRushIconStartsWithTheOldTierAndCelebratesANewOne) {
    PowerRushEventManager::Init();
    RunFrame();
    SceneObject& level = SceneObject::Create("Level");
    // UpdateRound has to see a level in progress for the round to count as started between levels.
    // The level is destroyed before the home screen loads.
    level.Add<LevelManager>();
    player.CurrentMatchThreeLevel = 40;
    ASSERT_TRUE(PowerRush::Get().UpdateRound());
    EXPECT_TRUE(PowerRush::Get().HasStartedInBetweenLevel());
    level.Destroy();
    // The tier rises, stays or is lost. Only a rise is celebrated: in the first row the icon
    // starts as bolt_1, plays the animation and ends as bolt_2, while the last goes from bolt_2 to
    // bolt_0 without it.
    struct {
        int before, after;
        bool celebrates;
    } const levels[] = {{1, 2, true}, {3, 3, false}, {2, 0, false}};
    for (const auto& [before, after, celebrates] : levels) {
        SCOPED_TRACE(before);
        // The manager already holds the new tier when the home screen loads. The old one reaches
        // the icon only through PowerRushTierBeforeLevel, so both must be set before LoadHome.
        PowerRush::Get().ChangeTier(after);
        MetaIngameDataBridge::Instance().LoadingMetaFromGame = true;
        MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = before;
        LoadHome();
        const WeakRef icon = PowerRushIcon::Instance();
        EXPECT_EQ(icon->tierImage->sprite.Name(), fmt::format("events/bolt_{}", before));
        Run(1.1);
        EXPECT_EQ(icon->clips->IsPlaying("TierChangeAnim"), celebrates);
        EXPECT_FALSE(PowerRush::Get().HasStartedInBetweenLevel()) << "the next level must count";
        CloseAllPopups();
        EXPECT_EQ(icon->tierImage->sprite.Name(), fmt::format("events/bolt_{}", after));
    }
}

}  // namespace
}  // namespace brisklane
