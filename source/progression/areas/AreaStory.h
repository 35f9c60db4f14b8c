#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"
#include "game/interfaces/StoryTalk.h"

namespace brisklane {

using namespace engine;

// Leads from one set of tasks to the next: what is told before and after each, and what follows the last one.
class AreaStory : public SceneInstance<AreaStory, Duplicate::Replaces>, public StoryTalk {
public:
    // Goes on where the player has stopped, once no popup is in the way.
    void InitPreSpeechAndTask(float delay);
    // True when a talk has begun.
    bool CheckAndShowPreSpeechAndTask();
    bool CheckAndShowPostSpeechAndCompleteTaskSet();
    void ShowProjectCompletionPopup();

    // Also while a talk waits for its moment.
    bool IsRunning() override;

    // Whether there is still something to build in the current area.
    static bool HasOpenTasks();
    // Everything is built, and its reward is the player's: the next area may begin.
    static bool IsAreaDone();

private:
    void Initialize() override { Register(); }
    void GoOn();
    void OpenTasks();
    bool Tell(const std::vector<NarrationSpeechInfo>& speeches, std::function<void()> then, bool mayContinue = false);

    bool isTelling = false;
};
BOOST_DESCRIBE_STRUCT(AreaStory, (Component), ())

}  // namespace brisklane
