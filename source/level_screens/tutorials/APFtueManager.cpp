/*
 * Plays the tutorial of the current level, and checks the tutorial script against the levels. When
 * the level is entered, Begin looks up its stage, and StartNewStep creates a scene object with the
 * component for the first step. The level asks this class which moves are allowed and reports what
 * the player did, which ProcessStepOver passes on to a step of the matching type. GotoNextStep
 * replaces the step until none is left, and FTUEComplete then saves the progress.
 */
#include "level_screens/tutorials/APFtueManager.h"

#include <set>

#include "board/LevelManager.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/level_text/StartBoard.h"
#include "engine/core/Log.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/OwnDocument.h"
#include "game/profile/EditedLevels.h"
#include "game/profile/LocalDataManager.h"
#include "level_screens/tutorials/APFtueNarrations.h"
#include "level_screens/tutorials/TutorialCheck.h"
#include "level_screens/tutorials/TutorialOverlay.h"
#include "level_screens/tutorials/TutorialSubject.h"

namespace brisklane {

DESCRIBE_COMPONENT(APFtueManager);

namespace {

constexpr int lastReportedLevel = 5;

using LevelStep = TutorialStepKind<eAPStepType, APFtueStep>;
// One row for each kind of step: its type, the function that adds its component, and a check for
// each entry of Data. The checks go by position, so their order must match the indexes that
// OnStepInit reads in APFtueNarrations.cpp. For a swap, for example, entry 3 is the target cell
// and entry 5 the delay.
const LevelStep levelSteps[] = {
    {eAPStepType::NarrationWithPoint,
     LevelStep::Add<APFtueNarrationWithPoint>,
     {CheckPosition, CheckTextId, CheckSubject, CheckMovement, CheckSeconds, CheckSubject}},
    {eAPStepType::NarrationWithTap,
     LevelStep::Add<APFtueNarrationWithTap>,
     {CheckPosition, CheckTextId, CheckCell, CheckMovement, CheckSeconds}},
    {eAPStepType::NarrationWithDoubleTap,
     LevelStep::Add<APFtueNarrationWithDoubleTap>,
     {CheckPosition, CheckTextId, CheckCell, CheckMovement, CheckSeconds}},
    {eAPStepType::NarrationWithSwap,
     LevelStep::Add<APFtueNarrationWithSwap>,
     {CheckPosition, CheckTextId, CheckTarget, CheckCells, CheckMovement, CheckSeconds, CheckCells}},
    {eAPStepType::NarrationWithPowerupSelect,
     LevelStep::Add<APFtueNarrationWithPowerupSelect>,
     {CheckPosition, CheckTextId, CheckTool, CheckMovement, CheckSeconds}},
    {eAPStepType::WaitForLevelComplete, LevelStep::Add<APFtueWaitForLevelComplete>, {}},
};

// True if the step asks for a swap, but the pieces in the level's text don't allow it.
bool AsksForImpossibleSwap(const APFTUEStepData& step, const LevelConfig& level) {
    // Entries 2 and 3 are read below, so a step with fewer than 4 can't be judged here.
    if (step.StepType != eAPStepType::NarrationWithSwap || step.Data.size() < 4) return false;
    const std::vector<Coord> from = ReadSubject(step.Data[2]).cells, to = ReadSubject(step.Data[3]).cells;
    // A swap that names things instead of cells is looked up on the board during play, so there is
    // nothing to compare yet.
    if (from.empty() || to.empty()) return false;
    BoardData board = BuildBoard(level);
    // The board points into this array, so it has to live until CanSwap has returned.
    std::array<PieceData, maxCells> pieces;
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        const ItemEditor& item = level.levelItems[cell];
        if (item.type == ItemsTypes::EMPTY) continue;
        const bool isRandom = item.type == ItemsTypes::ANY;
        pieces[cell].currentType = isRandom ? ItemsTypes::NONE : item.type;
        pieces[cell].COLOR = isRandom ? maxColors + cell : item.color;  // a random piece matches no other for certain
        board[cell].piece = &pieces[cell];
    }
    return !CanSwap(board, from[0], to[0]);
}

const DocumentCheck levelTutorials("APFTUE_SCRIPT_CONFIG", [] {
    std::set<int> levels;
    const APFTUEScriptData script = *LocalDataManager::Instance().GetAPFTUEScript();
    for (int index = 0; const APFTUEStage& stage : script.StagesData) {
        const std::string path = fmt::format("StagesData[{}]", index++);
        // FindStage takes the first stage with a matching level, so a later one for the same level
        // is never reached.
        if (!levels.insert(stage.level).second)
            LogWarning("{}.level: the game only shows the first tutorial of level {}", path, stage.level);
        const auto text = LocalDataManager::Instance().GetLevelTextAsset(stage.level, true);
        if (!text) LogWarning("{}.level: there is no level {}", path, stage.level);
        LevelConfig level;
        try {
            level.ProcessGameDataFromString(text.value_or(""), stage.level);
            level.CheckBoard();
        } catch (const LevelTextError&) {
            continue;  // reported with the level
        }
        // A level with errors gives no reliable board to check the steps against.
        if (!level.errors.empty()) continue;
        CheckSteps(levelSteps, stage.StepsData, path, &level);
        // Only the first step meets the board as the level's text describes it. Before later
        // steps, the player's moves may have changed it.
        if (!stage.StepsData.empty() && AsksForImpossibleSwap(stage.StepsData[0], level))
            LogWarning("{}.StepsData[0]: level {} must begin with the pieces for this swap", path, stage.level);
    }
});

// Lights up the board, and calls the gardener back to it.
void ReturnToBoard(TutorialOverlay* overlay) {
    if (overlay) overlay->SetDarkLayerActiveOpacity(0);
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
    // The script is a local copy, so the stage is returned by value. The third stage in the script
    // gets number 3, whatever its level is.
    return {*stage, static_cast<int>(stage - script->StagesData.begin()) + 1};
}

// A level without a tutorial goes the same way: its stage has no steps, so StartNewStep goes
// straight to FTUEComplete, which saves nothing for number 0.
void APFtueManager::Begin() {
    std::tie(stageForCurrentLevel, stageNumber) = FindStage();
    stepIdx = 0;
    StartNewStep();
}

// Removes the old step, then shows the one at stepIdx. A step that can't be shown is logged and
// skipped by calling this method again. That ends, because stepIdx grows each time and running
// past the last step completes the tutorial.
void APFtueManager::StartNewStep() {
    if (selectedStep) selectedStep->Destroy();
    if (stepIdx >= stageForCurrentLevel.StepsData.size()) return FTUEComplete();

    const APFTUEStepData& data = stageForCurrentLevel.StepsData[stepIdx];
    // FTUEComplete switches the object off, so it has to be switched on again for a new tutorial.
    Object().SetActive(true);
    selectedStep = &SceneObject::Create("FTUECurrentStep", &Object());
    // An unknown type throws here, and so does OnStepInit if Data has too few entries. A mistake
    // in the script thus costs one step and not the whole tutorial.
    try {
        const auto kind = std::ranges::find(levelSteps, data.StepType, &LevelStep::type);
        if (kind == std::end(levelSteps)) throw Exception("unknown kind of step");
        kind->add(*selectedStep).OnStepInit(data);
    } catch (const std::exception& error) {
        LogError("The tutorial of level {} can't show step {}: {}", stageForCurrentLevel.level, stepIdx, error.what());
        ++stepIdx;
        return StartNewStep();
    }
    // While the tutorial merely waits for the end of the level, the player needs the whole board.
    if (!IsStepPending()) ReturnToBoard(overlay.Get());
}

void APFtueManager::GotoNextStep() {
    // Must be read before StartNewStep replaces the step.
    const bool wasTutorialStep = IsStepPending();
    ++stepIdx;
    StartNewStep();
    // stepIdx has already moved on, so it gives the number of the finished step counted from 1.
    // After the first step of level 2, with the second one showing, the event is
    // "level_2_tutorial_1_done".
    if (wasTutorialStep && selectedStep && stageForCurrentLevel.level <= lastReportedLevel)
        LevelAnalytics::Get().LogLevelStep(
            fmt::format("level_{}_tutorial_{}_done", stageForCurrentLevel.level, stepIdx));
}

void APFtueManager::FTUEComplete() {
    // Progress only rises. With 4 stages completed, playing stage 2 again changes nothing, while
    // stage 5 raises it to 5.
    if (UserData& player = Player(); stageNumber > 0 && stageNumber > player.APFtueStagesCompleted)
        player.UpdateAPFtueStageProgress(stageNumber);
    if (selectedStep) selectedStep->Destroy();
    ReturnToBoard(overlay.Get());
    Object().SetActive(false);
}

// An action that the current step didn't ask for is ignored: a tap doesn't finish a step that
// wants a swap.
void APFtueManager::ProcessStepOver(eAPStepType type) {
    if (APFtueStep* step = GetCurrFTUEStep(); step && step->StepType == type) step->OnStepOver();
}

// --- called by the level

APFtueStep* APFtueManager::GetCurrFTUEStep() const { return selectedStep ? selectedStep->Get<APFtueStep>() : nullptr; }

// Waiting for the end of the level doesn't count, because it asks nothing of the player.
bool APFtueManager::IsStepPending() {
    const APFtueStep* step = GetCurrFTUEStep();
    return step && step->StepType != eAPStepType::WaitForLevelComplete;
}

// Without a step, everything is allowed. Otherwise the step decides, and the same holds for the
// other Allows methods.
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
