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

// The player's place inside the current area: the running set of tasks, which of them are still open, and whether its
// story has been told. A set goes through three steps: its opening story, its tasks, its closing story.
class TaskManager : public engine::Singleton<TaskManager> {
public:
    // Takes the document; reads the place from the profile; converts saves of older progressions.
    void Init(ConfigRecord<TaskData> data);
    void LoadCurrentTask();
    void TaskMigration();

    // None when the area index has left the document.
    const Project* CurrentProject() const;
    // None when all sets are done.
    const TaskSet* CurrentTaskSet() const;
    // The next one to build stands first.
    const std::vector<AreaTask>& CurrentTasks() const { return currentTasks; }
    int CurrentTaskSetIndex() const { return taskSetIndex; }
    bool IsPreSpeechCompleted() const { return preSpeechCompleted; }
    bool IsPostSpeechCompleted() const { return postSpeechCompleted; }
    void SetPreSpeechCompleted(bool completed);
    void SetPostSpeechCompleted(bool completed);

    // Opens the tasks of the running set.
    void FindNewTasks();
    // Closes an open task that is being built.
    void RemoveTask(std::string_view name);
    // On to the next set.
    void SetCompleted();

    // Back to the start: of the area that has just begun, or of the first one for another player.
    void ResetFlags();
    void ResetAllFlags();

private:
    void FoldOntoLastArea();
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
