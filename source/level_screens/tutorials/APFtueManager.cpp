#include "level_screens/tutorials/APFtueManager.h"

#include "board/LevelManager.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/interfaces/LevelCharacter.h"
#include "engine/core/Log.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/profile/EditedLevels.h"
#include "game/profile/LocalDataManager.h"
#include "level_screens/tutorials/APFtueNarrations.h"
#include "level_screens/tutorials/TutorialOverlay.h"

namespace brisklane {

DESCRIBE_COMPONENT(APFtueManager);

namespace {

constexpr int lastReportedLevel = 5;

struct LevelStepKind {
    eAPStepType type;
    APFtueStep& (*add)(SceneObject&);
};
template <class Step>
APFtueStep& Add(SceneObject& object) {
    return object.Add<Step>();
}
const LevelStepKind levelStepKinds[] = {
    {eAPStepType::NarrationWithPoint, Add<APFtueNarrationWithPoint>},
    {eAPStepType::NarrationWithTap, Add<APFtueNarrationWithTap>},
    {eAPStepType::NarrationWithDoubleTap, Add<APFtueNarrationWithDoubleTap>},
    {eAPStepType::NarrationWithSwap, Add<APFtueNarrationWithSwap>},
    {eAPStepType::NarrationWithPowerupSelect, Add<APFtueNarrationWithPowerupSelect>},
    {eAPStepType::WaitForLevelComplete, Add<APFtueWaitForLevelComplete>},
};

void CallGardenerBack() {
    LevelCharacter& gardener = LevelCharacter::Get();
    if (gardener.State() == CharacterState::DervoOut) gardener.Interrupt(CharacterState::DervoIn);
}

}  // namespace

void APFtueManager::Initialize() {
    Register();
    LevelManager::OnEnterGame.Add(this, &APFtueManager::Begin);
}

// Returns the level's tutorial and its number, from 1. The tutorial is empty if the level has none.
std::pair<APFTUEStage, int> APFtueManager::FindStage() const {
    // The script was written for the game's own levels, not for edited ones.
    const LocalDataManager& data = LocalDataManager::Instance();
    if (!LevelManager::GivenText.empty() || data.CurrentLevelLoadSource() == EditedLevels::source || data.SkipFtue ||
        MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION)
        return {};
    const std::optional<APFTUEScriptData> script = data.GetAPFTUEScript();
    if (!script) return {};
    const auto stage =
        std::ranges::find(script->StagesData, LevelManager::Instance()->currentLevel, &APFTUEStage::level);
    if (stage == script->StagesData.end()) return {};
    return {*stage, static_cast<int>(stage - script->StagesData.begin()) + 1};
}

void APFtueManager::Begin() {
    std::tie(stageForCurrentLevel, stageNumber) = FindStage();
    stepIdx = 0;
    StartNewStep();
}

void APFtueManager::StartNewStep() {
    if (selectedStep) selectedStep->Destroy();
    if (stepIdx >= stageForCurrentLevel.StepsData.size()) return FTUEComplete();

    const APFTUEStepData& data = stageForCurrentLevel.StepsData[stepIdx];
    Object().SetActive(true);
    selectedStep = &SceneObject::Create("FTUECurrentStep", &Object());
    try {
        const auto kind = std::ranges::find(levelStepKinds, data.StepType, &LevelStepKind::type);
        if (kind == std::end(levelStepKinds)) throw Exception("unknown kind of step");
        kind->add(*selectedStep).OnStepInit(data);
    } catch (const std::exception& error) {
        LogError("The tutorial of level {} can't show step {}: {}", stageForCurrentLevel.level, stepIdx, error.what());
        ++stepIdx;
        return StartNewStep();
    }
    if (!IsStepPending()) CallGardenerBack();
}

void APFtueManager::GotoNextStep() {
    const bool wasTutorialStep = IsStepPending();
    ++stepIdx;
    StartNewStep();
    if (wasTutorialStep && selectedStep && stageForCurrentLevel.level <= lastReportedLevel)
        LevelAnalytics::Get().LogLevelStep(
            fmt::format("level_{}_tutorial_{}_done", stageForCurrentLevel.level, stepIdx));
}

void APFtueManager::FTUEComplete() {
    if (UserData& player = Player(); stageNumber > 0 && stageNumber > player.APFtueStagesCompleted)
        player.UpdateAPFtueStageProgress(stageNumber);
    if (selectedStep) selectedStep->Destroy();
    CallGardenerBack();
    Object().SetActive(false);
}

void APFtueManager::ProcessStepOver(eAPStepType type) {
    if (APFtueStep* step = GetCurrFTUEStep(); step && step->StepType == type) step->OnStepOver();
}

// --- called by the level

APFtueStep* APFtueManager::GetCurrFTUEStep() const { return selectedStep ? selectedStep->Get<APFtueStep>() : nullptr; }

bool APFtueManager::IsStepPending() {
    const APFtueStep* step = GetCurrFTUEStep();
    return step && step->StepType != eAPStepType::WaitForLevelComplete;
}

bool APFtueManager::AllowsTap(const Square& square) {
    const APFtueStep* step = GetCurrFTUEStep();
    return !step || step->CanTapSquare(square);
}

bool APFtueManager::AllowsDoubleTap(const Item& item) {
    const APFtueStep* step = GetCurrFTUEStep();
    return !step || step->CanDoubleTapItem(item);
}

bool APFtueManager::AllowsSwap(const Item& dragged, const Item& other) {
    const APFtueStep* step = GetCurrFTUEStep();
    return !step || step->CanSwapItems(dragged, other);
}

bool APFtueManager::AllowsBooster(BoostType kind) {
    const APFtueStep* step = GetCurrFTUEStep();
    return !step || step->CanUseBooster(kind);
}

}  // namespace brisklane
