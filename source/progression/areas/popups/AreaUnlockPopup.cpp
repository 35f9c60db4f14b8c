/*
 * Moves the player on to the next area. Open queues the popup with the area's name, and InitData
 * shows that area. OnUnlock starts a routine that changes the area, resets the task progress,
 * waits for the new mural and plays the arrival. The closing callback then refreshes the bar and
 * the hub and lets the story begin.
 */
#include "progression/areas/popups/AreaUnlockPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/SoundBase.h"
#include "progression/areas/AreaBar.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaPreview.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/MuralManager.h"
#include "progression/areas/TaskManager.h"
#include "progression/narration/NarrationController.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaUnlockPopup);

namespace {

// Unlock asks this again before it changes anything, so a popup for an area that is no longer next
// only closes.
bool IsNext(const std::string& name) {
    const WeakRef next = AreaManager::Instance().NextArea();
    return next && next->AreaName() == name && AreaStory::IsAreaDone();
}

}  // namespace

void AreaUnlockPopup::Open(const std::string& areaName) {
    PopupManager::Open(eGamePopups::AREA_UNLOCK_POPUP, {areaName},
                       {.atHub = true, .isWanted = [areaName] { return IsNext(areaName); }});
}

const PopupSample sample({eGamePopups::AREA_UNLOCK_POPUP},
                         [](auto) { AreaUnlockPopup::Open(AreaManager::Instance().AreaList().back().AreaName()); });

void AreaUnlockPopup::InitData() {
    const WeakRef next = AreaManager::Instance().FindArea(Argument<std::string>());
    if (!next) return;
    areaName->text = next->DisplayName();
    areaImg->Show(next->AreaName());
}

void AreaUnlockPopup::OnUnlock() {
    SoundBase::PlayOneShot(&SoundBase::lockOpen);
    unlockBtn->interactable = false;
    // Also do this if the player closes the popup before the mural is ready.
    OnClosing([] {
        if (AreaBar::Instance()) AreaBar::Instance()->MuralProgressUpdate(0, 0);
        AreaHub::Refresh();
        if (AreaStory::Instance()) AreaStory::Instance()->InitPreSpeechAndTask(0);
    });
    StartRoutine(Unlock());
}

Routine AreaUnlockPopup::Unlock() {
    AreaManager& areas = AreaManager::Instance();
    if (IsNext(Argument<std::string>())) {
        {
            // Puts both changes into one save, so the profile can't end up with the new area and
            // the task progress of the old one.
            const SaveTransaction move;
            areas.ChangeArea();
            TaskManager::Instance().ResetFlags();
        }
        // Has to follow the change of area, because PrepareCharacters takes its characters from
        // the project that is current at that moment.
        if (const WeakRef narration = NarrationController::Instance()) {
            narration->PrepareCharacters();
            narration->Announce(areas.CurrentArea()->DisplayName());
        }
        // Shared with the callback, which may still fire after the player has closed the popup and
        // the routine is gone.
        const auto isThere = std::make_shared<bool>(false);
        MuralManager::Instance()->LoadHomeMural([isThere] { *isThere = true; });
        AWAIT(Until([isThere] { return *isThere; }));
        SoundBase::PlayOneShot(&SoundBase::pathUnlock);
        if (const WeakRef view = AreaController::Instance()) view->PlayArrival();
    }
    ClosePopup(false);
}

}  // namespace brisklane
