/*
 * Follows a player through three small areas and checks what survives in the store. TaskManager
 * steps through the sets of tasks within an area, and AreaManager moves from area to area. Both
 * use the same store, with keys such as CurrentAreaIndex or, for a decoration, the area's name
 * followed by the decoration's, as in parkbench. LoadAgain() sets up both from it again, as a new
 * start of the game would.
 */
#include <gmock/gmock.h>

#include "progression/areas/AreaManager.h"
#include "progression/areas/TaskManager.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

AreaTask Decoration(std::string name, int cost = 1, int points = 10) {
    AreaTask task;
    task.Name = task.AssetName = std::move(name);
    task.Cost = cost;
    task.PopularityPoints = points;
    return task;
}

// Each decoration gives 10 points, so the park's three add up to 30, more than its total of 25.
TaskData ThreeAreas() {
    TaskData data;
    data.Projects = {
        {.Name = "park",
         .TotalPopularityPoints = 25,
         .TaskSets = {{{}, {Decoration("bench"), Decoration("tree")}, {}}, {{}, {Decoration("pond", 2)}, {}}}},
        {.Name = "pier",
         .TotalPopularityPoints = 30,
         .TaskSets = {{{}, {Decoration("boat", 100)}, {}}, {{}, {Decoration("flag", 50)}, {}}}},
        {.Name = "hill",
         .TotalPopularityPoints = 10,
         .TaskSets = {{{}, {Decoration("kite")}, {}}, {{}, {Decoration("swing")}, {}}}}};
    return data;
}

class AreasTest : public kit::PlayerTest {
protected:
    AreasTest() { LoadAgain(); }

    void LoadAgain(const TaskData& data = ThreeAreas()) {
        tasks.Init(ConfigRecord(data));
        areas.LoadConfig(data);
    }
    std::vector<std::string> Open() const {
        std::vector<std::string> names;
        for (const AreaTask& task : tasks.CurrentTasks()) names.push_back(task.Name);
        return names;
    }
    // Returns -1 for a key that was never stored, which tells it apart from a stored 0.
    int Stored(const char* key) { return Store().GetInt(key, -1); }

    AreaManager& areas = AreaManager::Instance();
    TaskManager& tasks = TaskManager::Instance();
};

TEST_F(AreasTest, PopularityGrowsOnlyToTheAreasTotal) {
    const WeakRef park = areas.CurrentArea();
    park->Place("bench", 1);
    park->Place("nothing", 1);
    EXPECT_EQ(park->CurrentPopularityPoints(), 10);
    EXPECT_EQ(Store().GetString("parkbench", ""), "1");
    park->Place("tree", 2);
    park->Place("pond", 1);
    EXPECT_EQ(park->CurrentPopularityPoints(), 25);
    park->SetCompletionRewardGivin(true);
    // Taking the reward back has no effect: it still counts as given after the reload.
    park->SetCompletionRewardGivin(false);

    LoadAgain();
    EXPECT_EQ(areas.CurrentArea()->CurrentPopularityPoints(), 25);
    EXPECT_EQ(areas.CurrentArea()->Decoration("tree")->Option, 2);
    EXPECT_TRUE(areas.CurrentArea()->CompletionRewardGivin());
}

TEST_F(AreasTest, AreasOpenInOrderAndTheLastOneStaysCurrent) {
    for (const char* next : {"pier", "hill"}) {
        ASSERT_TRUE(areas.NextArea()) << next;
        EXPECT_EQ(areas.NextArea()->AreaName(), next);
        areas.ChangeArea();
    }
    // The first step leads from index 2 to 3, one past the last area, and the others change
    // nothing. Loading then turns 3 into the last area with its last set finished, so nothing
    // opens again.
    for (int step = 0; step < 3; ++step) areas.ChangeArea();
    EXPECT_EQ(Stored("CurrentAreaIndex"), 3);
    EXPECT_EQ(areas.CurrentArea()->AreaName(), "hill");
    EXPECT_EQ(areas.NextArea(), nullptr);

    LoadAgain();
    EXPECT_EQ(Stored("CurrentAreaIndex"), 2);
    EXPECT_EQ(Stored("CurrentTaskSetIndex"), 1);
    EXPECT_EQ(Stored("IsPostSpeechCompleted"), 1);
    EXPECT_THAT(Open(), IsEmpty());
}

TEST_F(AreasTest, JumpCompletesOrResetsTheOldArea) {
    // A jump forward completes the area that is left, including its reward. The targets -1 and 3
    // don't exist and are ignored, and the jump back to 0 clears both the hill and the park.
    areas.ChangeArea(2);
    EXPECT_EQ(Stored("parkpond"), 1);
    EXPECT_EQ(Stored("parkreward_given"), 1);
    areas.ChangeArea(-1);
    areas.ChangeArea(3);
    EXPECT_EQ(areas.CurrentArea()->AreaName(), "hill");
    areas.CurrentArea()->Place("kite", 1);
    areas.ChangeArea(0);
    EXPECT_EQ(Stored("hillkite"), 0);
    EXPECT_EQ(areas.CurrentArea()->CurrentPopularityPoints(), 0);
}

TEST_F(AreasTest, AreaIsBuiltSetBySet) {
    EXPECT_THAT(Open(), IsEmpty());
    tasks.SetPreSpeechCompleted(true);
    tasks.FindNewTasks();
    EXPECT_THAT(Open(), ElementsAre("bench", "tree"));
    tasks.RemoveTask("bench");

    Restart(/*killed=*/true);
    LoadAgain();
    EXPECT_THAT(Open(), ElementsAre("bench", "tree")) << "the game was killed before it saved";
    tasks.RemoveTask("bench");
    Restart();
    LoadAgain();
    EXPECT_THAT(Open(), ElementsAre("tree"));
    EXPECT_TRUE(tasks.IsPreSpeechCompleted());

    tasks.RemoveTask("tree");
    tasks.SetCompleted();
    EXPECT_FALSE(tasks.IsPreSpeechCompleted());
    // The pond opens although the flag for the opening dialogue has just been cleared:
    // FindNewTasks() doesn't wait for it.
    tasks.FindNewTasks();
    EXPECT_THAT(Open(), ElementsAre("pond"));
    tasks.SetCompleted();
    EXPECT_EQ(tasks.CurrentTaskSet(), nullptr);
    tasks.SetCompleted();
    EXPECT_EQ(Stored("CurrentTaskSetIndex"), 2);
}

TEST_F(AreasTest, NewAreaStartsWithItsFirstSetAfterARestart) {
    tasks.SetCompleted();
    tasks.SetCompleted();
    areas.ChangeArea();
    tasks.ResetFlags();
    tasks.FindNewTasks();
    tasks.RemoveTask("boat");  // the game ends before the closing dialogue
    Restart();
    LoadAgain();
    // The only task is gone from the list, but the set isn't finished without SetCompleted(), so
    // it is still the current one. RemoveTask() alone places nothing, hence the -1 below.
    EXPECT_EQ(tasks.CurrentTaskSetIndex(), 0);
    EXPECT_EQ(Stored("pierboat"), -1);
}

TEST_F(AreasTest, EarlierSetsCountAsBuilt) {
    Store().SetInt("CurrentTaskSetIndex", 1);
    LoadAgain();
    EXPECT_EQ(Stored("parkbench"), 1);
    EXPECT_EQ(Stored("parktree"), 1);
    EXPECT_EQ(Stored("parkpond"), -1);
}

TEST_F(AreasTest, SpentSuppliesFromAnOlderVersionAreConverted) {
    TaskData data = ThreeAreas();
    data.MigrationData.TotalSupplyEarnOnLevel = {{1, 500}};
    struct Case {
        std::vector<int> prices;
        int supplies, area, set;
    };
    // With 500 earned, 100 left means 400 spent. In the first case, 300 pay for the first area and
    // the remaining 100 equal the cost of the boat, which gives area 1 and set 1. A negative price
    // counts as nothing. In the last case, a single spent supply is enough to finish the set of
    // bench and tree, which costs 2.
    for (const Case& one : {Case{{300, 400}, 100, 1, 1}, Case{{300, 400}, 500, 0, 0}, Case{{0, 0, 0, 0}, 100, 2, 2},
                            Case{{-5}, 100, 1, 2}, Case{{}, 499, 0, 1}}) {
        // Puts the store back into the state before the conversion, so that each case is converted
        // anew.
        Store().DeleteKey("TaskMigrationV2");
        Store().SetInt("TaskMigrationV1", 1);
        player.SuppliesCount = one.supplies;
        data.MigrationData.PreviousMuralsSupplyRequirement = one.prices;
        LoadAgain(data);
        EXPECT_EQ(Stored("CurrentAreaIndex"), one.area) << testing::PrintToString(one.prices);
        EXPECT_EQ(tasks.CurrentTaskSetIndex(), one.set) << testing::PrintToString(one.prices);
    }
}

TEST_F(AreasTest, InvalidDocumentsAndSavesAreHarmless) {
    LoadAgain(TaskData());
    EXPECT_EQ(areas.CurrentArea(), nullptr);
    EXPECT_EQ(tasks.CurrentTaskSet(), nullptr);
    areas.ChangeArea(0);
    tasks.SetCompleted();
    tasks.FindNewTasks();

    // Combines indices out of range, unknown tasks, text in place of a number and sets without
    // tasks. The game must fall back to the first area with nothing to build.
    Store().SetInt("CurrentAreaIndex", -7);
    Store().SetInt("CurrentTaskSetIndex", 4000);
    Store().DeleteKey("TaskMigrationV3");  // as in saves of an older version
    Store().SetString("CurrentTaskNames", ",,no such task,");
    Store().SetString("parkbench", "many");
    TaskData data = ThreeAreas();
    data.Projects[0].TaskSets = {{}, {}};
    LoadAgain(data);
    EXPECT_EQ(areas.CurrentArea()->AreaName(), "park");
    EXPECT_THAT(Open(), IsEmpty());
}

}  // namespace
}  // namespace brisklane
