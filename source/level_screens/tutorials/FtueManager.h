#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/HomeTutorial.h"

namespace brisklane {

using namespace engine;

class FtueStep;
class TutorialOverlay;

// Runs the tutorials on the home screens, as written in FTUE_SCRIPT_CONFIG. New players go through several stages, and
// each finished stage is saved. Features that open later have single tutorials, which are shown once.
class FtueManager : public SceneInstance<FtueManager>, public HomeTutorial {
public:
    WeakRef<TutorialOverlay> overlay;
    WeakRef<SceneObject> userNamePanel;
    WeakRef<InputField> userNameInputField;
    WeakRef<SceneObject> continueBtn, continueBtnDisabled;

    bool BlocksScreen() override;
    bool CanStartTutorial(eUnforcedFtueEvent tutorial) override;
    bool StartTutorial(eUnforcedFtueEvent tutorial, double delay) override;
    eUnforcedFtueEvent CurrentTutorial() override { return currentUnforcedFtueEvent; }
    void StopTutorial() override;

    // `nullptr` if no tutorial is running.
    FtueStep* CurrentStep() const;
    void GotoNextStep();
    void FTUEComplete();
    // Ends a single tutorial early. It still counts as finished.
    void FinishEarly();

    void AskForName();
    void UserNameChanged(std::string value);
    void UserNameEditDone(std::string value);
    void UserNameEntered();

    void Start() override;

private:
    void Initialize() override { Register(); }
    Routine Begin();
    void BeginUnforced(eUnforcedFtueEvent tutorial);
    void StartNewStep();
    void EndStep();
    void GotoNextStage();
    void ReportStep() const;
    const FTUEStage* CurrentStage() const;

    std::size_t stageIdx = 0;
    std::size_t stepIdx = 0;
    // The running single tutorial, or `None` during the stages for new players.
    eUnforcedFtueEvent currentUnforcedFtueEvent = eUnforcedFtueEvent::None;
    WeakRef<SceneObject> selectedStep;
};
BOOST_DESCRIBE_STRUCT(FtueManager, (Component),
                      (overlay, userNamePanel, userNameInputField, continueBtn, continueBtnDisabled, UserNameChanged,
                       UserNameEditDone, UserNameEntered))

}  // namespace brisklane
