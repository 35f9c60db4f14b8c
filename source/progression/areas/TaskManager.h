#pragma once

#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "game/config/ConfigRecord.h"
#include "game/config/records/TaskSet.h"
#include "game/profile/Saved.h"

namespace brisklane {

struct Project;
struct TaskData;

// The player's progress in the current area: the running set of tasks, its open tasks, and which dialogues have been
// shown. Each set consists of an opening dialogue, tasks and a closing dialogue.
class TaskManager : public engine::Singleton<TaskManager> {
public:
    // Sets the document, loads the progress from the profile, and converts saves from older progressions.
    void Init(ConfigRecord<TaskData> data);
    void LoadCurrentTask();
    void TaskMigration();

    // `nullptr` if the document doesn't contain the current area.
    const Project* CurrentProject() const;
    // `nullptr` if all sets are complete.
    const TaskSet* CurrentTaskSet() const;
    // The first one is the next to be built.
    const std::vector<AreaTask>& CurrentTasks() const { return currentTasks; }
    int CurrentTaskSetIndex() const { return taskSetIndex; }
    bool IsPreSpeechCompleted() const { return preSpeechCompleted; }
    bool IsPostSpeechCompleted() const { return postSpeechCompleted; }
    void SetPreSpeechCompleted(bool completed);
    void SetPostSpeechCompleted(bool completed);

    void FindNewTasks();
    void RemoveTask(std::string_view name);
    // Moves on to the next set.
    void SetCompleted();

    // `ResetFlags` starts the current area from the beginning, `ResetAllFlags` the first one.
    void ResetFlags();
    void ResetAllFlags();

private:
    void ClampToLastArea();
    void OpenSavedTasks(const std::string& names);
    void MarkEarlierSets();
    void ConvertSupplies();
    void ConvertFirstArea();
    void StoreOpenTasks();

    ConfigRecord<TaskData> document;
    std::vector<AreaTask> currentTasks;
    int areaIndex = 0;
    int taskSetIndex = 0;
    bool preSpeechCompleted = false;
    bool postSpeechCompleted = false;

    Saved<int> savedAreaIndex{"CurrentAreaIndex"};
    Saved<int> savedTaskSetIndex{"CurrentTaskSetIndex"};
    Saved<bool> savedPreSpeech{"IsPreSpeechCompleted"};
    Saved<bool> savedPostSpeech{"IsPostSpeechCompleted"};
    Saved<std::string> savedTaskNames{"CurrentTaskNames"};
};

}  // namespace brisklane
