/*
 * Shows the points of the current area on a bar, with its name and the chest for completing it.
 * `ShowArea` sets everything at once. After a change, `MuralProgressUpdate` starts `Fill`, which
 * moves the slider frame by frame and ends with `ShowArea` for the texts and the chest. The values
 * come from the current area, so its points have to be updated before the animation runs.
 */
#include "progression/areas/AreaBar.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "game/rewards/RewardTooltipPanel.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/TaskManager.h"
#include "progression/areas/popups/ProjectCompletedPopup.h"
#include "progression/areas/popups/TasksPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaBar);

constexpr float fillSeconds = 0.5f;

void AreaBar::Initialize() { ShowArea(); }

void AreaBar::ShowArea() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    if (!area) return;
    const int now = area->CurrentPopularityPoints(), total = area->TotalPopularityPoints();
    muralNameText->text = area->DisplayName();
    // A maximum of at least 1 keeps the slider's range from being empty for an area without
    // points.
    muralProgress->SetMax(static_cast<float>(std::max(total, 1)));
    muralProgress->SetValue(static_cast<float>(now));
    finishedText->text = now >= total ? LanguageManager::Instance().GetTextFromID("strThemeCompleted") : "";
    muralProgressText->text = area->Progress();
    chest->SetActive(!area->CompletionRewardGivin());
    muralNameText->Object().SetActive(!area->CompletionRewardGivin());
}

void AreaBar::MuralProgressUpdate(int deltaValue, float delay) {
    const auto update = [this, deltaValue, delay] { StartRoutine(Fill(deltaValue, delay)); };
    if (deltaValue == 0) return update();
    PopupManager::WhenFree(*this, update);  // the player must see the bar fill
}

Routine AreaBar::Fill(int deltaValue, float delay) {
    co_await Seconds(delay);
    const WeakRef area = AreaManager::Instance().CurrentArea();
    if (!area) co_return;
    // The bar starts from what it shows now, not from the points minus `deltaValue`, which only
    // decides whether there is an animation.
    const float before = muralProgress->Value(), now = static_cast<float>(area->CurrentPopularityPoints());
    // `left` runs from 1 to 0: on the way from 20 to 30 points, the bar is at 25 when `left` is
    // 0.5. The loop can stop short of 30, and `ShowArea` then sets the exact value.
    for (float left = deltaValue != 0 ? 1 : 0; left > 0; left -= Clock::FrameTime() / fillSeconds) {
        muralProgress->SetValue(std::lerp(now, before, left));
        co_await EndOfFrame();
    }
    ShowArea();
}

void AreaBar::OnChestTapped() {
    SoundBase::PlayOneShot(&SoundBase::click);
    if (const WeakRef area = AreaManager::Instance().CurrentArea()) tooltip->Show(area->RewardData());
}

void AreaBar::OnBarTapped() {
    SoundBase::PlayOneShot(&SoundBase::click);
    if (!TaskManager::Instance().CurrentTasks().empty())
        TasksPopup::Open();
    else if (AreaStory::IsAreaDone())
        ProjectCompletedPopup::Open([hub = AreaHub::Instance()] {
            if (hub) hub->OnNewAreaDelegate();
        });
}

}  // namespace brisklane
