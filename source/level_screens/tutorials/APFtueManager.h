#pragma once

#include "board/interfaces/LevelTutorial.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TutorialScripts.h"

namespace brisklane {

using namespace engine;

class APFtueStep;
class TutorialOverlay;

// Leads through the lesson of a level, step by step, as APFTUE_SCRIPT_CONFIG tells it. Whoever begins the level anew
// gets the lesson anew. The league is a contest: nothing is taught there.
class APFtueManager : public SceneInstance<APFtueManager>, public LevelTutorial {
public:
    WeakRef<TutorialOverlay> overlay;

    // None while there is no lesson.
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
    int stageNumber = 0;  // from 1; 0 for a level without a lesson
    std::size_t stepIdx = 0;
    WeakRef<SceneObject> selectedStep;
};
BOOST_DESCRIBE_STRUCT(APFtueManager, (Component), (overlay))

}  // namespace brisklane
