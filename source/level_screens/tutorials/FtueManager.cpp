/*
 * Runs scripted tutorials one step at a time. `stageIdx` and `stepIdx` select an entry of the
 * script, `StartNewStep` turns it into a component on a new child object, and the step's
 * `OnStepOver` leads back to `GotoNextStep`. The stages for new players and the single tutorials
 * share this path; `currentUnforcedFtueEvent` decides which script `CurrentStage` reads and what
 * `GotoNextStage` saves. Whatever ends a tutorial goes through `FTUEComplete`, which resets this
 * state and deactivates the object until `BeginUnforced` activates it again.
 */
#include "level_screens/tutorials/FtueManager.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/OwnDocument.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/GuestName.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "level_screens/tutorials/FtueSteps.h"
#include "level_screens/tutorials/TutorialCheck.h"
#include "level_screens/tutorials/TutorialOverlay.h"

namespace brisklane {

DESCRIBE_COMPONENT(FtueManager);

namespace {

constexpr double focusDelay = 0.1;  // seconds

using HomeStep = TutorialStepKind<eStepType, FtueStep>;
// Each row ties a kind of step to the function that adds its component and to the checks of its
// data. The position of a check is the index that the step reads: in `Narration`, entry 4 holds
// seconds and becomes `waitTime`, and entry 6 names the object with the buttons. Keep both sides
// in step when entries move.
const HomeStep homeSteps[] = {
    {eStepType::Narration,
     HomeStep::Add<FtueNarration>,
     {CheckPosition, CheckTextId, CheckObject, CheckNothing, CheckSeconds, CheckNothing, CheckObject},
     5},
    {eStepType::ClickButton, HomeStep::Add<FtueOnButtonClick>, {CheckButton, CheckSeconds, CheckFlag, CheckNothing}, 3},
    {eStepType::WaitForLevelWin, HomeStep::Add<FtueLevelComplete>, {}},
    {eStepType::WaitPopupClose, HomeStep::Add<FtueWaitForClose>, {CheckPopup}},
    {eStepType::WaitPopupOpen, HomeStep::Add<FtueWaitForOpen>, {CheckPopup, CheckSeconds}, 1},
    {eStepType::GetUserName, HomeStep::Add<FtueGetName>, {}},
    {eStepType::Wait, HomeStep::Add<FtueWait>, {CheckSeconds, CheckNothing}, 2},
    {eStepType::WaitNarrationComplete, HomeStep::Add<FtueWaitForNarrationComplete>, {}},
};

const FTUEScriptData& Script() { return *LoadedGameConfigurations::Instance().ftueConfig; }

// Returns the first entry for the event, as a pointer into the loaded script, or `nullptr` if
// there is none.
const UnforcedScriptData* FindTutorial(eUnforcedFtueEvent tutorial) {
    const auto& tutorials = Script().UnforcedScript;
    const auto found = std::ranges::find(tutorials, tutorial, &UnforcedScriptData::FtueEvent);
    return found == tutorials.end() ? nullptr : &*found;
}

// Tutorials for other events never start.
constexpr eUnforcedFtueEvent shownTutorials[] = {
    eUnforcedFtueEvent::OnPreBoosterIntro, eUnforcedFtueEvent::OnQuestScreenVisit,
    eUnforcedFtueEvent::OnBattlePassIntro1, eUnforcedFtueEvent::OnBattlePassIntro2};
bool IsShown(eUnforcedFtueEvent tutorial) { return std::ranges::count(shownTutorials, tutorial) > 0; }

// The intro of pre-boosters also needs at least one `Stripes_Explosive` in stock. The other shown
// tutorials have no such condition.
bool CanInitUnforcedStep(eUnforcedFtueEvent tutorial) {
    return IsShown(tutorial) && (tutorial != eUnforcedFtueEvent::OnPreBoosterIntro ||
                                 Player().BoosterQuantity(BoostType::Stripes_Explosive) > 0);
}

// Walks through both scripts and passes each list of steps to `CheckSteps`, with a path that
// locates it, such as `UnforcedScript[2].StageData`.
const DocumentCheck homeTutorials("FTUE_SCRIPT_CONFIG", [] {
    for (int index = 0; const FTUEStage& stage : Script().StagesData)
        CheckSteps(homeSteps, stage.StepsData, fmt::format("StagesData[{}]", index++));
    for (int index = 0; const UnforcedScriptData& tutorial : Script().UnforcedScript) {
        const std::string path = fmt::format("UnforcedScript[{}]", index++);
        if (!IsShown(tutorial.FtueEvent)) LogWarning("{}.FtueEvent: the game never starts this tutorial", path);
        // `FindTutorial` stops at the first match, so a later entry for the same event has another
        // address than the one found.
        if (FindTutorial(tutorial.FtueEvent) != &tutorial)
            LogWarning("{}.FtueEvent: the game only shows the first tutorial for this event", path);
        CheckSteps(homeSteps, tutorial.StageData.StepsData, path + ".StageData");
    }
});

}  // namespace

void FtueManager::Start() { StartRoutine(Begin()); }

Routine FtueManager::Begin() {
    co_await EndOfFrame();
    // Wait until the player has seen the reward of a won level.
    if (Player().IsFtueRunning()) AWAIT(Until([] { return !MetaIngameDataBridge::Instance().LevelCompleted; }));
    // Another tutorial may have started in the meantime.
    if (selectedStep) co_return;
    // The saved number of finished stages is also the index of the next one: after two stages,
    // `StagesData[2]` follows. A negative number must become 0 first, because the conversion to
    // `size_t` would turn it into a huge index.
    stageIdx = static_cast<std::size_t>(std::max(0, Player().FtueStagesCompleted.Get()));
    if (Player().IsFtueRunning() && !LocalDataManager::Instance().SkipFtue)
        StartNewStep();
    else
        FTUEComplete();
}

// True if popups must wait for the tutorial. The tutorials for new players always hold the screen, except while they
// wait for a won level. A single tutorial does so only while it catches touches.
bool FtueManager::BlocksScreen() {
    if (LocalDataManager::Instance().SkipFtue) return false;
    if (currentUnforcedFtueEvent != eUnforcedFtueEvent::None) return overlay->cover->IsEnabled();
    // Between two steps, or before the first, there is no selected step, and popups still have to
    // wait.
    return Player().IsFtueRunning() && !(selectedStep && selectedStep->Get<FtueLevelComplete>());
}

// --- single tutorials

bool FtueManager::CanStartTutorial(eUnforcedFtueEvent tutorial) {
    return !LocalDataManager::Instance().SkipFtue && !Player().IsFtueRunning() &&
           !Player().IsUnforcedFtueEventComplete(tutorial) && CanInitUnforcedStep(tutorial) && FindTutorial(tutorial);
}

// `true` only means that the start is scheduled. The conditions are tested again after the delay,
// and the tutorial may still not start.
bool FtueManager::StartTutorial(eUnforcedFtueEvent tutorial, double delay) {
    if (!CanStartTutorial(tutorial)) return false;
    // `hasPopup` is kept beside the weak reference, because an empty reference alone can't tell a
    // popup that has closed from one that was never there. With no popup at the time of the call,
    // a popup that opens later doesn't prevent the start.
    BasePopup* top = PopupManager::Instance() ? PopupManager::Instance()->TopPopup() : nullptr;
    CallLater(delay, [this, tutorial, hasPopup = top != nullptr, explained = WeakRef(top)] {
        // In the meantime, the player may have closed the popup, or finished the tutorial.
        const bool isClosed = hasPopup && (!explained || explained.Get() != PopupManager::Instance()->TopPopup());
        if (!isClosed && CanStartTutorial(tutorial)) BeginUnforced(tutorial);
    });
    return true;
}

// The event must be set before `StartNewStep`, which would otherwise read a stage for new players.
void FtueManager::BeginUnforced(eUnforcedFtueEvent tutorial) {
    Object().SetActive(true);
    currentUnforcedFtueEvent = tutorial;
    stageIdx = stepIdx = 0;
    StartNewStep();
}

// Leaves without saving, so the same tutorial can start again later. `FinishEarly` goes through
// `GotoNextStage` instead, which marks it as complete.
void FtueManager::StopTutorial() {
    if (currentUnforcedFtueEvent != eUnforcedFtueEvent::None) FTUEComplete();
}

void FtueManager::FinishEarly() {
    if (currentUnforcedFtueEvent != eUnforcedFtueEvent::None) GotoNextStage();
}

// --- steps

FtueStep* FtueManager::CurrentStep() const { return selectedStep ? selectedStep->Get<FtueStep>() : nullptr; }

// `nullptr` tells `StartNewStep` that nothing is left to show. For new players, this happens when
// `stageIdx` has moved past the last stage.
const FTUEStage* FtueManager::CurrentStage() const {
    if (currentUnforcedFtueEvent != eUnforcedFtueEvent::None) {
        const UnforcedScriptData* tutorial = FindTutorial(currentUnforcedFtueEvent);
        return tutorial ? &tutorial->StageData : nullptr;
    }
    return stageIdx < Script().StagesData.size() ? &Script().StagesData[stageIdx] : nullptr;
}

// Removes the previous step first, then either creates the step at `stepIdx` or moves on if the
// stage has no more steps. An empty stage therefore counts as finished at once.
void FtueManager::StartNewStep() {
    EndStep();
    const FTUEStage* stage = CurrentStage();
    if (!stage) return FTUEComplete();
    if (stepIdx >= stage->StepsData.size()) return GotoNextStage();

    selectedStep = &SceneObject::Create("FTUECurrentStep", &Object());
    const FTUEStepData& data = stage->StepsData[stepIdx];
    // A step throws if its kind has no row in `homeSteps` or if required data is missing. It is
    // then logged and skipped without being reported. The nested call destroys its half-prepared
    // object through `EndStep`, and since `stepIdx` grows each time, the recursion stops at the
    // end of the stage at the latest.
    try {
        const auto kind = std::ranges::find(homeSteps, data.StepType, &HomeStep::type);
        if (kind == std::end(homeSteps)) throw Exception("unknown kind of step");
        kind->add(*selectedStep).OnStepInit(data);
    } catch (const std::exception& error) {
        LogError("The tutorial at the hub can't show step {} of stage {}: {}", stepIdx, stageIdx, error.what());
        ++stepIdx;
        StartNewStep();
    }
}

void FtueManager::EndStep() {
    if (selectedStep) selectedStep->Destroy();
    overlay->Clear();
    overlay->SetDarkLayerActiveOpacity(0);
}

// The report reads `stepIdx`, so it has to come before the increment.
void FtueManager::GotoNextStep() {
    if (currentUnforcedFtueEvent == eUnforcedFtueEvent::None) ReportStep();
    ++stepIdx;
    StartNewStep();
}

void FtueManager::GotoNextStage() {
    stepIdx = 0;
    if (currentUnforcedFtueEvent != eUnforcedFtueEvent::None) {
        // Must happen before `FTUEComplete`, which resets the event to `None`.
        Player().UnforcedFtueEventComplete(currentUnforcedFtueEvent);
        return FTUEComplete();
    }
    // The increment comes first, so the saved value is the number of finished stages: finishing
    // stage 0 saves 1, which `Begin` later uses as the index to resume from.
    Player().UpdateFtueStageProgress(static_cast<int>(++stageIdx));
    StartNewStep();
}

// Also called when no tutorial is due, just to deactivate the object. It saves nothing; progress
// is only written by `GotoNextStage`.
void FtueManager::FTUEComplete() {
    EndStep();
    currentUnforcedFtueEvent = eUnforcedFtueEvent::None;
    stageIdx = stepIdx = 0;
    Object().SetActive(false);
}

// Steps are numbered across all stages.
void FtueManager::ReportStep() const {
    // With stages of 4 and 3 steps, the second step of the second stage has `stepIdx` 1 and
    // `stageIdx` 1. `step` starts at 2 and gains the 4 steps of the earlier stage, which reports
    // step 6 of 7.
    int step = static_cast<int>(stepIdx) + 1;
    int steps = 0;
    for (std::size_t stage = 0; stage < Script().StagesData.size(); ++stage) {
        const int count = static_cast<int>(Script().StagesData[stage].StepsData.size());
        if (stage < stageIdx) step += count;
        steps += count;
    }
    const auto milliseconds = static_cast<std::int64_t>(Clock::RealTime() * 1000);
    CustomAnalyticsEvent::LogEvent(
        "app_step",
        {{"type", "ftue"}, {"sub_type", "new_user"}, {"step_no", step}, {"steps", steps}, {"total_ms", milliseconds}},
        eAnalyticsEventReportingType::Firebase);
    AppStepParameters parameters;
    parameters.Type = "ftue";
    parameters.SubType = "new_user";
    parameters.StepNo = step;
    parameters.Steps = steps;
    parameters.TotalMs = static_cast<int>(milliseconds);
    AnalyticsPostEventHelper::PostAppStepEvent(parameters);
}

// --- the player's name

void FtueManager::AskForName() {
    userNamePanel->SetActive(true);
    std::string name = Player().PlayerName;
    if (name.empty()) {
        name = "Guest";
        // Appends three numbers of two digits each, for example "Guest417309".
        for (int pair = 0; pair < 3; ++pair) name += std::to_string(Random::Effects().Range(10, 99));
    }
    userNameInputField->Suggest(name);
    // Sets the continue buttons to match the suggested name.
    UserNameChanged(name);
}

// Exactly one of the two buttons is active: the real one, or its disabled twin while the name is
// blank.
void FtueManager::UserNameChanged(std::string value) {
    continueBtn->SetActive(!IsBlank(value));
    continueBtnDisabled->SetActive(IsBlank(value));
}

// A blank name can't be confirmed, so the field takes the focus back after a short delay.
void FtueManager::UserNameEditDone(std::string value) {
    if (IsBlank(value))
        CallLater(focusDelay, [this] {
            // The panel may have been hidden during the delay.
            if (userNamePanel->IsActive()) userNameInputField->Focus();
        });
}

void FtueManager::UserNameEntered() {
    SoundBase::PlayOneShot(&SoundBase::click);
    const std::string name = userNameInputField->Text();
    // Saved before the step ends, because the next step can start within `OnStepOver` and may
    // greet the player by this name. Ending the step also destroys it, which hides the panel.
    Player().SetPlayerName(name);
    if (FtueStep* step = CurrentStep()) step->OnStepOver();
    CustomAnalyticsEvent::SetUserProperty("player_name", name, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane
