#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/HomeTutorial.h"

namespace brisklane {

using namespace engine;

class FtueStep;
class TutorialOverlay;

// Leads through the lessons on the home screens, as FTUE_SCRIPT_CONFIG tells them: the first steps of a new player,
// whose finished stages are saved, and single lessons for what opens later, each given once.
class FtueManager : public SceneInstance<FtueManager>, public HomeTutorial {
public:
    WeakRef<TutorialOverlay> overlay;
    WeakRef<SceneObject> userNamePanel;
    WeakRef<InputField> userNameInputField;
    WeakRef<SceneObject> continueBtn, continueBtnDisabled;

    bool HoldsScreen() override;
    bool CanTeach(eUnforcedFtueEvent lesson) override;
    bool Teach(eUnforcedFtueEvent lesson, double delay) override;
    eUnforcedFtueEvent Lesson() override { return currentUnforcedFtueEvent; }
    void BreakOffLesson() override;

    // None while nothing is taught.
    FtueStep* CurrentStep() const;
    void GotoNextStep();
    void FTUEComplete();
    // Leaves out the rest of a single lesson, which counts as given.
    void EndLesson();

    // Opens the panel in which the player tells a name.
    void AskForName();
    void UserNameChanged(std::string value);
    void UserNameEditDone(std::string value);
    void UserNameEntered();

    void Start() override;

private:
    void Initialize() override { Register(); }
    Routine Begin();
    void BeginUnforced(eUnforcedFtueEvent lesson);
    void StartNewStep();
    void EndStep();
    void GotoNextStage();
    void ReportStep() const;
    const FTUEStage* CurrentStage() const;

    std::size_t stageIdx = 0;
    std::size_t stepIdx = 0;
    // The single lesson that is given; None during the first steps.
    eUnforcedFtueEvent currentUnforcedFtueEvent = eUnforcedFtueEvent::None;
    WeakRef<SceneObject> selectedStep;
};
BOOST_DESCRIBE_STRUCT(FtueManager, (Component),
                      (overlay, userNamePanel, userNameInputField, continueBtn, continueBtnDisabled, UserNameChanged,
                       UserNameEditDone, UserNameEntered))

}  // namespace brisklane
