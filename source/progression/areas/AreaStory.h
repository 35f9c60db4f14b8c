#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"
#include "game/interfaces/StoryDialogue.h"

namespace brisklane {

using namespace engine;

// Leads from one set of tasks to the next. Shows the dialogues before and after each set, and what follows the last
// one.
class AreaStory : public SceneInstance<AreaStory, Duplicate::DestroyOldObject>, public StoryDialogue {
public:
    // Continues where the player stopped, as soon as no popup is open.
    void InitPreSpeechAndTask(float delay);
    // Returns true if a dialogue has started.
    bool CheckAndShowPreSpeechAndTask();
    bool CheckAndShowPostSpeechAndCompleteTaskSet();
    void ShowProjectCompletionPopup();
    // Call this after a dialogue or a decoration. Brings back the hub's buttons, but not before the chest of a
    // completed area covers them.
    void ReturnToHub();

    // Also true while a dialogue is waiting to start.
    bool IsRunning() override;

    static bool HasOpenTasks();
    // True until the player has seen the first dialogue of the game.
    static bool IsBeginning();
    // True if everything is built and the player has received the reward. The next area may then start.
    static bool IsAreaDone();

private:
    void Initialize() override { Register(); }
    static bool IsChestDue();
    void Continue();
    void OpenTasks();
    bool PlayDialogue(const std::vector<NarrationSpeechInfo>& speeches, std::function<void()> then,
                      bool mayContinue = false);

    bool isDialogueRunning = false;
};
BOOST_DESCRIBE_STRUCT(AreaStory, (Component), ())

}  // namespace brisklane
