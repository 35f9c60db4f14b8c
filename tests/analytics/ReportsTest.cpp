/*
 * Checks the texts of analytics events as they reach two receivers, read through PlatformCalls()
 * and PendingEvents(). The fixture prepares a player with known coins, supplies, lives and level;
 * a test then logs an event through CustomAnalyticsEvent and compares the newest entry of one or
 * both lists. Small fakes register themselves when they are created and supply the area,
 * tournament, team event and quest that the events mention. The platform gets items split into
 * four numbered members that hold JSON as text, while the pipeline gets one object with lower-case
 * item names.
 */
#include <gmock/gmock.h>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/EventLevelOver.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "analytics/reports/PlayerSituation.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "sdk/Simulation.h"
#include "tests/analytics/AnalyticsTest.h"

using namespace brisklane;

namespace {

struct Garden : CurrentArea {
    Garden() { Register(); }
    std::string Name() override { return "Garden"; }
};
struct FakeTournament : StarTournament {
    FakeTournament() { Register(); }
    std::optional<std::string> Id() override { return "cup"; }
};
struct FakeTeam : Team {
    FakeTeam() { Register(); }
    std::optional<std::string> GiftBoxEventId() override { return "box"; }
};
struct Quest : WeeklyQuest {
    Quest() { Register(); }
    // The test of the level end expects these values as "q7_1":4 among the items acquired in the
    // pipeline.
    std::optional<QuestProgress> Progress() override { return QuestProgress{"q7", 0, 4}; }
};
struct FakeAttribution : Attribution {
    std::string milestones;
    FakeAttribution() { Register(); }
    // The space after each name keeps several milestones apart, so the comparison at the end of
    // the test also shows how many there were.
    void TrackEvent(const std::string& event) override { milestones += event + " "; }
};

// A player with 2000 coins, 1 supply and 5 lives, at level 12.
class ReportsTest : public AnalyticsTest {
protected:
    ReportsTest() {
        Begin();
        FirebaseApplication::Init();
        Run(0.8);
        SceneObject::Create("Store").Add<CustomDataManager>();
        LocalDataManager::Instance().Init();
        user.CurrentMatchThreeLevel = 12;
        CustomDataManager::Instance()->SetString("LastPlayedLevelDifficulty", "hard");
        SceneObject::Create("Lives").Add<LivesManager>();
        Simulation::ForgetCalls();
    }
    // Reads only the newest event, so it must be called before anything else is logged. Just the
    // "custom" part is returned; the "core" part, with the player's id, is left out.
    std::string LastInPipeline() { return WriteJson(Find(PendingEvents().back(), "custom")); }

    // As a member, the trace lasts as long as the fixture, so the hint appears with each failed
    // expectation in the body of a test.
    const testing::ScopedTrace hint{__FILE__, __LINE__,
                                    "all rows of Currencies.cpp are reported: add new ones to the expected texts"};
    // Members are initialized before the body of the constructor runs, so the area is already
    // registered when Begin() is called.
    const Garden garden;
    UserData& user = Player();
};

}  // namespace

TEST_F(ReportsTest, ItemsHaveDifferentNamesPerChannel) {
    GenericRewardData reward{.CoinReward = 5, .SuppliesReward = 3};
    // Stripes is listed twice because the counts must be added: 1 + 1 gives the 2 expected below.
    // Drill is in none of the four numbered texts, only in the complete object from GetItemReward.
    reward.Boosters = {{BoostType::Stripes, 1}, {BoostType::Hand, 2}, {BoostType::Drill, 1}, {BoostType::Stripes, 1}};
    reward.InfiniteBoosters = {{BoostType::Rainbow, 3600}};
    reward.InfiniteLivesDuration = 900;
    using Items = CustomAnalyticsEvent;
    EXPECT_EQ(Items::GetItemRewardJSON1(reward), R"({"GEMS":5,"COINS":3})");
    EXPECT_EQ(Items::GetItemRewardJSON1({}), "{}");
    EXPECT_EQ(Items::GetItemRewardJSON2(reward), R"({"Stripes":2,"infinite_Rainbow":3600})");
    EXPECT_EQ(Items::GetItemRewardJSON3(reward), R"({"Hand":2})");
    EXPECT_EQ(Items::GetItemRewardJSON4(reward, 2), R"({"LIVES":2,"infinite_lives":900})");
    EXPECT_EQ(
        WriteJson(Items::GetItemReward(reward, 0)),
        R"({"coins":5,"golden_cans":3,"stripes":2,"hand":2,"drill":1,"infinite_rainbow":3600,"infinite_lives":900,"lives":0})");
    // Hand is also in the second argument, so its 2 from the reward is reported as infinite_hand.
    // The durations for Rainbow and lives, which GetItemReward includes, are left out here.
    EXPECT_EQ(WriteJson(Items::GetItemUse(reward, {{BoostType::Hand, 1}})),
              R"({"coins":5,"golden_cans":3,"stripes":2,"infinite_hand":2,"drill":1,"lives":0})");
    EXPECT_EQ(Items::GetItemBalanceJSON1(), R"({"GEMS":2000,"COINS":1})");
    EXPECT_EQ(Items::GetItemBalanceJSON4(), R"({"LIVES":5})");
}

TEST_F(ReportsTest, PurchasesAndGiftsIncludeThePlayersSituation) {
    GenericRewardData reward{.CoinReward = 10};
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "level_end_reward", 1);
    // Stops at the start of itm_balance2: the rest of the balance, up to itm_acquired1, isn't
    // compared.
    const std::string balance = R"("itm_balance1":"{\"GEMS\":2000,\"COINS\":1}","itm_balance2":")";
    EXPECT_THAT(PlatformCalls().back(), testing::StartsWith("event ecn_item_free {" + balance));
    EXPECT_THAT(
        PlatformCalls().back(),
        testing::EndsWith(
            R"("itm_acquired1":"{\"GEMS\":10}","itm_acquired2":"{}","itm_acquired3":"{}","itm_acquired4":"{\"LIVES\":1}","source":"level_end_reward","level":11,"difficulty":"hard","location":"Garden"})"));
    // The outer members of a pipeline event are in alphabetical order, unlike those of the
    // platform event. The level is 11 in both, one below the 12 set by the fixture.
    EXPECT_THAT(
        LastInPipeline(),
        testing::MatchesRegex(
            R"(\{"difficulty":"hard","itm_acquired":\{"coins":10,"golden_cans":0,"lives":0\},"itm_balance":\{"coins":2000,.*\},"level":11,"location":"Garden","round_no":0,"source":"level_end_reward"\})"));

    // The loss count becomes round_no, which was 0 in the event before. In league mode the level
    // is reported as 100001 instead of one near 12.
    Preferences::SetInt("ConsecutiveLossCount", 2);
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    CustomAnalyticsEvent::LogItemBuyAnalytics(900, ItemMap{{"moves", 5}}, "out_of_move");
    EXPECT_THAT(
        PlatformCalls().back(),
        testing::EndsWith(
            R"("itm_use1":"{\"GEMS\":900}","itm_use2":"{}","itm_use3":"{}","itm_use4":"{}","itm_acquired1":"{}","itm_acquired2":"{}","itm_acquired3":"{}","itm_acquired4":"{\"moves\":5}","level":100001,"round_no":2,"difficulty":"hard","location":"Garden","source":"out_of_move"})"));
    EXPECT_THAT(
        LastInPipeline(),
        testing::EndsWith(
            R"("itm_use":{"coins":900},"level":100001,"location":"Garden","round_no":2,"source":"out_of_move"})"));
}

TEST_F(ReportsTest, EndOfALevelIncludesUsedAndWonItems) {
    const FakeTournament tournament;
    const FakeTeam team;
    const Quest quest;
    const FakeAttribution attribution;
    // The difficulty is given in capitals but must be reported as "hard".
    EventLevelOverEventArgs args{.Level = 5, .Difficulty = "HARD", .RoundNo = 2, .Moves = 20, .MovesLeft = 3};
    args.Result = "win";
    args.Score = 700;
    args.Stars = 2;
    args.Duration = 61;
    args.CoinsSpent = 900;
    // Rainbow is also among the infinite boosters, so it must appear as infinite_Rainbow.
    // ClearRowRL is missing from the platform's itm_use members and only reaches the pipeline.
    args.BoostersUsed = {{BoostType::Rainbow, 1}, {BoostType::ClearRowRL, 1}, {BoostType::Shovel, 2}};
    args.InfiniteBoostersUsed = {{BoostType::Rainbow, 1}};
    args.LevelReward.CoinReward = 50;
    args.GoalsList = {{"item1", 20}};
    args.GoalsCompletedList = {{"item1", 19}};
    args.AdditionalMoves = 5;
    args.OutOfMoveShown = 1;
    CustomAnalyticsEvent::LogEvent("level_end", args);
    EXPECT_EQ(
        PlatformCalls().back(),
        R"(event level_end {"level":5,"difficulty":"hard","location":"Garden","lives":5,"round_no":2,"inifinte_lives":0,"thunder_tier":0,"active_events":"[\"cup\",\"box\"]","moves":20,"moves_left":3,"result":"win","score":700,"stars":2,"duration":61,"goals":"{\"item1\":20}","goals_comp":"{\"item1\":19}","created_pwrup_use":"{}","itm_use1":"{\"GEMS\":900}","itm_use2":"{\"infinite_Rainbow\":1}","itm_use3":"{\"Shovel\":2}","itm_use4":"{}","itm_acquired1":"{\"GEMS\":50}","itm_acquired2":"{}","itm_acquired3":"{}","itm_acquired4":"{}"})");
    EXPECT_EQ(
        LastInPipeline(),
        R"({"active_features":["cup","box"],"created_pwrup_use":{},"difficulty":"hard","duration":61,"goals":{"item1":20},"goals_comp":{"item1":19},"inifinte_lives":0,"itm_acquired":{"coins":50,"golden_cans":0,"lives":0,"q7_1":4},"itm_use":{"coins":900,"golden_cans":0,"shovel":2,"infinite_rainbow":1,"clearrowrl":1,"lives":0},"level":5,"lives":5,"location":"Garden","moves":20,"moves_added":5,"moves_left":3,"oom_times":1,"result":"win","round_no":2,"score":700,"stars":2,"thunder_tier":0})");

    // With infinite lives, the member "lives" disappears: round_no follows location directly,
    // where "lives":5 stood between them before.
    Lives().AddInfinityLives(600);
    args.Level = 6;
    CustomAnalyticsEvent::LogEvent("level_end", args);
    EXPECT_THAT(PlatformCalls().back(), testing::HasSubstr(R"("location":"Garden","round_no":2,"inifinte_lives":1)"));
    args.Level = 5;
    args.Result = "lose";
    CustomAnalyticsEvent::LogEvent("level_end", args);
    // Three events were logged: a win at level 5, a win at level 6 and a loss at level 5. Only the
    // first is a milestone.
    EXPECT_EQ(attribution.milestones, "level_end_level_5 ");
}

TEST_F(ReportsTest, EventsNameTheNextPlayer) {
    // Signs in two players in turn; the event must carry the id of the second, not one kept from
    // the first.
    for (const char* player : {"ann", "bob"}) Session().SignIn({}, player);
    CustomAnalyticsEvent::LogEvent("level_end", EventLevelOverEventArgs());
    EXPECT_EQ(Find(PendingEvents().back(), "core", "backend_id"), Value("bob"));
}
