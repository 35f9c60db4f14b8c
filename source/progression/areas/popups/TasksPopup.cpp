/*
 * Lists the open tasks of the current area below its name and build progress. InitData creates a
 * row for each task whose decoration the area has, passes itself to the row so that the build
 * button can close it, and then fits the frame to the rows.
 */
#include "progression/areas/popups/TasksPopup.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "game/rewards/RewardTooltipPanel.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/TaskManager.h"
#include "progression/areas/popups/DecorationInfoPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(TasksPopup);

constexpr int maxTasks = 3;
constexpr float rowHeight = 216;

void TasksPopup::Open() { PopupManager::Open(PopupNamed("AREA_TASKS_POPUP")); }

void TasksPopup::InitData() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    if (!area) return;
    headerTxt->text = area->DisplayName();
    // Uses at least 1, so that an area without points doesn't give the bar an empty range.
    buildProgressBar->SetMax(static_cast<float>(std::max(area->TotalPopularityPoints(), 1)));
    buildProgressBar->SetValue(static_cast<float>(area->CurrentPopularityPoints()));
    buildProgressText->text = area->Progress();
    for (const AreaTask& task : TaskManager::Instance().CurrentTasks())
        if (const DecorationInfo* decoration = area->Decoration(task.Name))
            decorationInfoPanelPrefab.Create(taskContents.Get())
                ->Need<DecorationInfoPanel>()
                .FillDetail(*decoration, *this);
    AnchoredRect place = frame->GetRect();
    // Takes off one row height for each missing row: a single row leaves 2 * 216 = 432 units less.
    // With three or more rows, nothing is taken off.
    place.size.y -=
        rowHeight * static_cast<float>(std::max(0, maxTasks - static_cast<int>(taskContents->ChildCount())));
    frame->SetRect(place);
}

void TasksPopup::ChestIconClick() {
    if (const WeakRef area = AreaManager::Instance().CurrentArea()) tooltip->Show(area->RewardData());
}

}  // namespace brisklane
