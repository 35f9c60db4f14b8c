/*
 * Decides which step of an area's story comes next. `Continue` acts only when no task is open, and
 * picks a dialogue or the reward by the two speech flags in `TaskManager`. The speech after a set
 * leads to `SetCompleted` and straight on to the speech before the next set, whose end opens that
 * set's tasks. When no set is left, the chest follows. `isDialogueRunning` keeps `Continue` from
 * starting a step during a dialogue, and full-screen mode lasts until the last dialogue in a row
 * has ended.
 */
#include "progression/areas/AreaStory.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/MainUI.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaView.h"
#include "progression/areas/TaskManager.h"
#include "progression/areas/popups/AreaCompletedRewardPopup.h"
#include "progression/narration/NarrationController.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaStory);

constexpr float beforeCompletion = 0.6f;
constexpr float untilChestCovers = 0.4f;  // seconds after it starts to open

bool AreaStory::HasOpenTasks() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    return area && area->CurrentPopularityPoints() < area->TotalPopularityPoints() &&
           TaskManager::Instance().CurrentTaskSet();
}

bool AreaStory::IsBeginning() {
    const TaskManager& tasks = TaskManager::Instance();
    return HasOpenTasks() && AreaManager::Instance().CurrentPlace() == 0 && tasks.CurrentTaskSetIndex() == 0 &&
           !tasks.IsPreSpeechCompleted();
}

bool AreaStory::IsAreaDone() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    return area && !HasOpenTasks() && area->CompletionRewardGivin();
}

bool AreaStory::IsRunning() {
    const WeakRef narration = NarrationController::Instance();
    // No open tasks although a set remains means that the story is between two steps, so this is
    // true even before the narration becomes active.
    return (narration && narration->IsActive()) || (HasOpenTasks() && TaskManager::Instance().CurrentTasks().empty());
}

void AreaStory::InitPreSpeechAndTask(float delay) {
    // Calls itself again with 0, so that the check for open popups happens after the delay and not
    // before it.
    if (delay > 0) return CallLater(delay, [this] { InitPreSpeechAndTask(0); });
    PopupManager::WhenFree(*this, [this] { Continue(); });
}

void AreaStory::Continue() {
    const TaskManager& tasks = TaskManager::Instance();
    if (tasks.CurrentTasks().empty() && !isDialogueRunning) {
        if (!tasks.IsPreSpeechCompleted())
            CheckAndShowPreSpeechAndTask();
        else if (!tasks.IsPostSpeechCompleted())
            CheckAndShowPostSpeechAndCompleteTaskSet();
        else
            ShowProjectCompletionPopup();
    }
    // At the beginning of the game, the hub waits for a dialogue, which published data may lack.
    if (!isDialogueRunning && AreaView::Instance()) AreaView::Instance()->HideFullScreenMode();
    AreaHub::Refresh();
}

bool AreaStory::PlayDialogue(const std::vector<NarrationSpeechInfo>& speeches, std::function<void()> then,
                             bool mayContinue) {
    const WeakRef narration = NarrationController::Instance();
    const WeakRef view = AreaView::Instance();
    // On false, `then` hasn't been called and never will be. The caller must take the next step
    // itself.
    if (speeches.empty() || !narration || !view || narration->IsActive()) return false;
    view->ShowFullScreenMode();
    isDialogueRunning = true;
    // The flag is cleared before `then`, because `then` may start the next dialogue and set it
    // again. In that case the hub stays hidden until that dialogue ends too. `then` runs even if
    // this object is gone, so that a finished set still counts.
    const auto ended = [self = WeakRef(this), then = std::move(then)] {
        if (self) self->isDialogueRunning = false;
        then();
        if (self && !self->isDialogueRunning) self->ReturnToHub();
    };
    narration->Activate(speeches, ended, mayContinue);
    return true;
}

void AreaStory::OpenTasks() {
    {
        // The flag and the tasks belong together: with the flag set but no open tasks, `Continue`
        // would take the set for finished and skip it.
        const SaveTransaction step;
        TaskManager::Instance().SetPreSpeechCompleted(true);
        TaskManager::Instance().FindNewTasks();
    }
    SoundBase::PlayOneShot(&SoundBase::TaskGenerate);
    AreaHub::Refresh();
}

bool AreaStory::CheckAndShowPreSpeechAndTask() {
    if (!HasOpenTasks()) {
        CallLater(beforeCompletion, [this] { ShowProjectCompletionPopup(); });
        return false;
    }
    const auto open = [self = WeakRef(this)] {
        if (self) self->OpenTasks();
    };
    // False only means that no dialogue has started. The tasks are open by then.
    if (PlayDialogue(TaskManager::Instance().CurrentTaskSet()->PreSpeech, open)) return true;
    open();
    return false;
}

bool AreaStory::CheckAndShowPostSpeechAndCompleteTaskSet() {
    const TaskSet* set = TaskManager::Instance().CurrentTaskSet();
    if (!set) return CheckAndShowPreSpeechAndTask();
    // Remembers the index, so that the set is completed only if it is still the current one when
    // the dialogue ends.
    const auto complete = [self = WeakRef(this), setIndex = TaskManager::Instance().CurrentTaskSetIndex()] {
        if (TaskManager::Instance().CurrentTaskSetIndex() == setIndex) TaskManager::Instance().SetCompleted();
        return self && self->CheckAndShowPreSpeechAndTask();
    };
    return PlayDialogue(set->PostSpeech, complete, true) || complete();
}

bool AreaStory::IsChestDue() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    return area && !HasOpenTasks() && !area->CompletionRewardGivin();
}

void AreaStory::ShowProjectCompletionPopup() {
    AreaHub::Refresh();
    // Checks again, because this also runs after a delay and when the reward has already been
    // given.
    if (IsChestDue()) AreaCompletedRewardPopup::Open(*AreaManager::Instance().CurrentArea());
}

void AreaStory::ReturnToHub() {
    const auto showHub = [] {
        if (AreaView::Instance()) AreaView::Instance()->HideFullScreenMode();
    };
    if (!IsChestDue()) return showHub();
    // The chest waits until nothing covers the hub.
    CallLater(beforeCompletion, [] {
        if (MainUI::Instance()) MainUI::Instance()->DeactivateFadeLayer();
    });
    // The fade layer goes after 0.6 s, and the hub comes back after 0.6 + 0.4 = 1 s, behind the
    // chest.
    CallLater(beforeCompletion + untilChestCovers, showHub);
}

}  // namespace brisklane
