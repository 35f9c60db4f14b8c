#include "progression/areas/MapScreen.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "engine/ui/ScrollView.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"
#include "meta_shell/MainUI.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaIcon.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/AreaView.h"
#include "progression/areas/MuralManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(MapScreen);

constexpr double slideSeconds = 0.23;  // until the map covers the whole screen

void MapScreen::Enabled() {
    Utility::AddScreensInQueue("MapScreen");
    UpdateMapThumbnails();
    StartRoutine(SlideIn());
}

// Destroys the icons, so that their pictures aren't drawn while the map is hidden.
void MapScreen::Disabled() {
    for (const WeakRef<AreaIcon>& icon : areaIconList)
        if (icon) icon->Object().Destroy();
    areaIconList.clear();
}

void MapScreen::Update() {
    // Helps to place areas on the map.
    if (Input::KeyPressed(Key::Space)) LogInfo("Map scrolled to {}", scrollRect->Position().y);
}

void MapScreen::UpdateMapThumbnails() {
    Disabled();
    const std::deque<AreaInfo>& areas = AreaManager::Instance().AreaList();
    const int current = AreaManager::Instance().CurrentPlace();
    for (int index = static_cast<int>(areas.size()) - 1; index >= 0; --index) {
        const AreaInfo& area = areas[static_cast<std::size_t>(index)];
        const bool isDone = index < current || (index == current && !AreaStory::HasOpenTasks());
        const WeakRef<SceneObject> icon = areaIcon.Create(scrollRect->content.Get());
        icon->Need<AreaIcon>().Show(area, isDone             ? AreaState::Completed
                                          : index == current ? AreaState::Current
                                                             : AreaState::Locked);
        areaIconList.emplace_back(icon->Get<AreaIcon>());
    }
}

// Scrolls to the current area; the first area is at the bottom. Then hides the mural when the map covers it.
Routine MapScreen::SlideIn() {
    const double covers = Clock::RealTime() + slideSeconds;
    co_await EndOfFrame();
    const int count = static_cast<int>(areaIconList.size());
    if (count == 0) co_return;
    const int current = AreaManager::Instance().CurrentAreaIndex();
    const int place = current + (current > count / 2 ? 1 : 0);
    scrollRect->SetVerticalPosition(std::clamp(static_cast<float>(place) / static_cast<float>(count), 0.0f, 1.0f));
    co_await RealSeconds(std::max(0.0, covers - Clock::RealTime()));
    if (MuralManager::Instance()) MuralManager::Instance()->SetVisible(false);
}

void MapScreen::OnScreenLeft() {
    StopRoutines();
    if (MuralManager::Instance()) MuralManager::Instance()->SetVisible(true);
}

void MapScreen::OnAreaItemDelegate(const std::string& areaName) {
    AreaManager& areas = AreaManager::Instance();
    const auto chosen = std::ranges::find(areas.AreaList(), areaName, &AreaInfo::AreaName);
    const auto place = chosen - areas.AreaList().begin();
    if (chosen == areas.AreaList().end() || place > areas.CurrentPlace()) return;
    SoundBase::PlayOneShot(&SoundBase::click);
    MainUI& home = *MainUI::Instance();
    // During a league, the home screen doesn't show the current area, so visit it like an earlier one. But first, the
    // home screen must offer everything that is left to do there, because a visit marks it as done.
    const bool isVisit = place < areas.CurrentPlace() || (League::Get().IsActive() && AreaStory::IsAreaDone());
    if (!isVisit) {
        home.RiderctToScreen(eGameScreens::HOME);
        if (!Player().IsFtueRunning() && AreaStory::Instance()) AreaStory::Instance()->InitPreSpeechAndTask(0.5f);
        return;
    }

    {
        const SaveTransaction visit;
        chosen->Complete();
    }
    home.LoadingPanel->SetActive(true);
    MuralManager::Instance()->LoadNewMural(areaName, [] {
        MainUI::Instance()->LoadingPanel->SetActive(false);
        MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
        AreaView::Instance()->LoadCompletedWorld();
        if (const WeakRef area = AreaController::Instance()) area->LoadCompletedProject();
    });
}

}  // namespace brisklane
