/*
 * Keeps the player's place in the areas: the current area, the set within it, the tasks still open
 * and whether the speeches around the set are over. Each of these has a saved counterpart, from
 * which `Init` restores the state before it converts older saves. A set then runs in a fixed
 * order: `FindNewTasks` opens its tasks, `RemoveTask` takes them away one by one, and
 * `SetCompleted` moves on. An index just past the last set means that the area has none left.
 */
#include "progression/areas/TaskManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/SavedList.h"
#include "progression/areas/TaskData.h"

namespace brisklane {

namespace {

// Gives "Bench,Tree" for two tasks and an empty string for none. `OpenSavedTasks` splits this
// again, so a name must not contain a comma.
std::string JoinedNames(const std::vector<AreaTask>& tasks) {
    std::string names;
    for (const AreaTask& task : tasks) names += (names.empty() ? "" : ",") + task.Name;
    return names;
}

std::string PlacementKey(const Project& area, const AreaTask& task) { return area.Name + task.Name; }

// Marks all tasks of a completed set as built, because older saves contain at most the first one.
void MarkBuilt(const Project& area, const TaskSet& set) {
    for (const AreaTask& task : set.Tasks) {
        const std::string key = PlacementKey(area, task);
        // Writes only where 0 is stored or nothing is, so that any other value survives.
        if (saved::Read(key.c_str(), 0) == 0) saved::Write(key.c_str(), 1);
    }
}

}  // namespace

void TaskManager::Init(ConfigRecord<TaskData> data) {
    document = std::move(data);
    // Must come first, because the migration starts from the indices loaded here.
    LoadCurrentTask();
    TaskMigration();
}

const Project* TaskManager::CurrentProject() const {
    if (!document || areaIndex < 0 || areaIndex >= std::ssize(document->Projects)) return nullptr;
    return &document->Projects[static_cast<std::size_t>(areaIndex)];
}

const TaskSet* TaskManager::CurrentTaskSet() const {
    const Project* area = CurrentProject();
    // After the last set, the index equals the number of sets, and the result is `nullptr`.
    // Callers take that as the end of the area.
    if (!area || taskSetIndex < 0 || taskSetIndex >= std::ssize(area->TaskSets)) return nullptr;
    return &area->TaskSets[static_cast<std::size_t>(taskSetIndex)];
}

// --- loading

void TaskManager::LoadCurrentTask() {
    if (!document) return;
    // Loading can also write: it corrects indices that are too high and marks earlier sets as
    // built.
    const SaveTransaction repairs;
    currentTasks.clear();
    areaIndex = std::max<int>(savedAreaIndex, 0);
    taskSetIndex = std::max<int>(savedTaskSetIndex, 0);
    preSpeechCompleted = savedPreSpeech;
    postSpeechCompleted = savedPostSpeech;
    if (areaIndex >= std::ssize(document->Projects)) ClampToLastArea();
    OpenSavedTasks(savedTaskNames);
    // Comes after `OpenSavedTasks`, which may still change the set index.
    MarkEarlierSets();
    LogInfo("CurrentAreaIndex {} CurrentTaskSetIndex {} CurrentTaskCount {}", areaIndex, taskSetIndex,
            currentTasks.size());
}

// Moves to the end of the last area: all areas are complete, or the document has fewer of them than before.
void TaskManager::ClampToLastArea() {
    if (document->Projects.empty()) return;
    // With 5 areas, a saved index of 5 or more becomes 4.
    areaIndex = static_cast<int>(document->Projects.size()) - 1;
    taskSetIndex = std::max<int>(static_cast<int>(document->Projects.back().TaskSets.size()) - 1, 0);
    preSpeechCompleted = true;
    savedAreaIndex = areaIndex;
    savedTaskSetIndex = taskSetIndex;
    savedTaskNames = "";
    savedPreSpeech = false;
    savedPostSpeech = true;
}

void TaskManager::OpenSavedTasks(const std::string& joined) {
    const std::vector<std::string> names = SplitList(joined);
    const Project* area = CurrentProject();
    if (names.empty() || !area) return;
    // Goes by the names and not by the saved index, since sets may have moved in the document. If
    // the index says 1 but the open task is now in set 3, the index becomes 3. Names that no
    // longer exist are dropped. If the tasks are spread over several sets, the last of these
    // counts.
    for (std::size_t set = 0; set < area->TaskSets.size(); ++set) {
        for (const AreaTask& task : area->TaskSets[set].Tasks) {
            if (std::ranges::find(names, task.Name) == names.end() ||
                std::ranges::find(currentTasks, task.Name, &AreaTask::Name) != currentTasks.end())
                continue;
            currentTasks.push_back(task);
            taskSetIndex = static_cast<int>(set);
        }
    }
}

void TaskManager::MarkEarlierSets() {
    const Project* area = CurrentProject();
    // The limit matters when the index is past the last set: with 4 sets and index 4, sets 0 to 3
    // are marked.
    for (int set = 0; area && set < std::min<int>(taskSetIndex, std::ssize(area->TaskSets)); ++set)
        MarkBuilt(*area, area->TaskSets[static_cast<std::size_t>(set)]);
}

// --- the running set

void TaskManager::StoreOpenTasks() { savedTaskNames = JoinedNames(currentTasks); }

void TaskManager::FindNewTasks() {
    const TaskSet* set = CurrentTaskSet();
    // Copies the tasks, because `RemoveTask` shortens this list while the document must stay
    // whole.
    currentTasks = set ? set->Tasks : std::vector<AreaTask>();
    StoreOpenTasks();
    if (const WeakRef store = CustomDataManager::Instance()) store->SyncPendingData();
}

void TaskManager::RemoveTask(std::string_view name) {
    const auto task = std::ranges::find(currentTasks, name, &AreaTask::Name);
    // An unknown name changes nothing, so removing a task twice does no harm.
    if (task != currentTasks.end()) currentTasks.erase(task);
    StoreOpenTasks();
}

void TaskManager::SetCompleted() {
    const SaveTransaction step;
    ++taskSetIndex;
    const Project* area = CurrentProject();
    // With 3 sets, index 3 is still stored, as it means that all are completed. Anything higher
    // isn't.
    if (!area || taskSetIndex > std::ssize(area->TaskSets)) return;
    savedTaskSetIndex = taskSetIndex;
    // The next set begins with its own speech.
    SetPreSpeechCompleted(false);
}

// Changes the saved value along with the current one, so that a restart resumes at the same step.
void TaskManager::SetPreSpeechCompleted(bool completed) { savedPreSpeech = preSpeechCompleted = completed; }
void TaskManager::SetPostSpeechCompleted(bool completed) { savedPostSpeech = postSpeechCompleted = completed; }

void TaskManager::ResetFlags() {
    const SaveTransaction step;
    ResetAllFlags();
    // `ResetAllFlags` has just set this to 0. The index of the new area must already be in the
    // save.
    areaIndex = savedAreaIndex;
    savedTaskSetIndex = taskSetIndex;  // otherwise, a game killed in the first set would consider the new area complete
    StoreOpenTasks();
}

void TaskManager::ResetAllFlags() {
    currentTasks.clear();
    // Only the speech flags are saved here. `ResetFlags` stores the set index and the tasks
    // itself.
    taskSetIndex = 0;
    SetPreSpeechCompleted(false);
    SetPostSpeechCompleted(false);
    areaIndex = 0;
}

// --- saves of older progressions

void TaskManager::TaskMigration() {
    const CustomDataManager& store = *CustomDataManager::Instance();
    if (!document) return;
    const SaveTransaction conversion;
    if (store.HasKey("TaskMigrationV1") && !store.HasKey("TaskMigrationV2")) ConvertSupplies();
    // Checked second, because `ConvertSupplies` may have moved the player to a later area.
    if (!store.HasKey("TaskMigrationV3") && areaIndex == 0) ConvertFirstArea();
}

// Estimates how many supplies the player has spent on the old areas, and builds as much in the new ones.
void TaskManager::ConvertSupplies() {
    const MigrationData& tables = document->MigrationData;
    const UserData& player = Player();
    // If the table has no entry for the player's level, this value stays and nothing counts as
    // spent. Otherwise, with entries of 100 for level 10 and 250 for level 20, a player at level
    // 15 who has 40 left has spent 100 - 40 = 60.
    int earned = player.SuppliesCount;
    for (const auto& [level, supplies] : tables.TotalSupplyEarnOnLevel)
        if (level <= player.CurrentMatchThreeLevel) earned = supplies;
    float spent = static_cast<float>(earned) - static_cast<float>(player.SuppliesCount);

    const int lastArea = std::max<int>(static_cast<int>(document->Projects.size()) - 1, 0);
    areaIndex = 0;
    for (const int cost : tables.PreviousMuralsSupplyRequirement) {
        // Only areas that are paid for in full are passed. With 250 spent and costs of 100, 120
        // and 200, the player reaches area 2 with 30 left over.
        if (spent <= 0 || spent < static_cast<float>(cost) || areaIndex == lastArea) break;
        spent -= static_cast<float>(cost);
        ++areaIndex;
    }
    taskSetIndex = 0;
    // The rest goes into sets, each at the cost of its first task. A set that is paid for in part
    // counts as built: 30 left at 20 per set builds two sets. The set must be fetched again in
    // each round, because the index moves.
    for (const TaskSet* set = CurrentTaskSet(); set && spent > 0; set = CurrentTaskSet()) {
        MarkBuilt(*CurrentProject(), *set);
        if (!set->Tasks.empty()) spent -= static_cast<float>(set->Tasks.front().Cost);
        ++taskSetIndex;
    }

    savedAreaIndex = areaIndex;
    savedTaskSetIndex = taskSetIndex;
    SetPreSpeechCompleted(false);
    const TaskSet* set = CurrentTaskSet();
    currentTasks = set ? set->Tasks : std::vector<AreaTask>();
    StoreOpenTasks();
    // Keeps this conversion from running again at the next start, when it would overwrite newer
    // progress.
    saved::Write("TaskMigrationV2", 1);
    LogInfo("TaskMigrationV2 completed {} {} {}", areaIndex, taskSetIndex, JoinedNames(currentTasks));
}

// The first area used to have another name.
void TaskManager::ConvertFirstArea() {
    const Project* area = CurrentProject();
    for (int set = 0; area && set < std::min<int>(taskSetIndex, std::ssize(area->TaskSets)); ++set) {
        const TaskSet& done = area->TaskSets[static_cast<std::size_t>(set)];
        // Stores the set under the area's present name before the old key is deleted.
        MarkBuilt(*area, done);
        if (!done.Tasks.empty()) CustomDataManager::Instance()->DeleteKey("flower_shop" + done.Tasks.front().Name);
    }
    saved::Write("TaskMigrationV3", 1);
}

}  // namespace brisklane
