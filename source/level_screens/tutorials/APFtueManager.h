#pragma once

#include "board/interfaces/LevelTutorial.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TutorialScripts.h"

namespace brisklane {

using namespace engine;

class APFtueStep;
class TutorialOverlay;

// Runs a level's tutorial step by step, as written in APFTUE_SCRIPT_CONFIG. If the level restarts, so does the
// tutorial. The league has no tutorials, because it is a competition.
class APFtueManager : public SceneInstance<APFtueManager>, public LevelTutorial {
public:
    WeakRef<TutorialOverlay> overlay;

    // `nullptr` if no tutorial is running.
    APFtueStep* GetCurrFTUEStep() const;
    void GotoNextStep();
    void FTUEComplete();

    bool IsStepPending() override;
    bool AllowsTap(const Square& square) override;
    bool AllowsDoubleTap(const Item& item) override;
    bool AllowsSwap(const Item& dragged, const Item& other) override;
    bool AllowsBooster(BoostType kind) override;
    void OnBoosterActivated() override { ProcessStepOver(eAPStepType::NarrationWithPowerupSelect); }
    void OnItemTapped() override { ProcessStepOver(eAPStepType::NarrationWithTap); }
    void OnItemDoubleTapped() override { ProcessStepOver(eAPStepType::NarrationWithDoubleTap); }
    void OnItemSwaped() override { ProcessStepOver(eAPStepType::NarrationWithSwap); }
    void OnLevelCompleted() override { ProcessStepOver(eAPStepType::WaitForLevelComplete); }

private:
    void Initialize() override;
    void Begin();
    std::pair<APFTUEStage, int> FindStage() const;
    void StartNewStep();
    void ProcessStepOver(eAPStepType type);

    APFTUEStage stageForCurrentLevel;
    int stageNumber = 0;  // from 1; 0 for a level without a tutorial
    std::size_t stepIdx = 0;
    WeakRef<SceneObject> selectedStep;
};
BOOST_DESCRIBE_STRUCT(APFtueManager, (Component), (overlay))

}  // namespace brisklane
