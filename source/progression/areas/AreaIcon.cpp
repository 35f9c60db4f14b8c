/*
 * Fills an entry of the map with the name, picture and progress of an area, and passes taps on to
 * `MapScreen`. `Show` must run before a tap, because it stores the name that `OnTapped` sends.
 */
#include "progression/areas/AreaIcon.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "progression/areas/AreaInfo.h"
#include "progression/areas/AreaPreview.h"
#include "progression/areas/MapScreen.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaIcon);

void AreaIcon::Show(const AreaInfo& area, AreaState state) {
    areaName = area.AreaName();
    locked->SetActive(state == AreaState::Locked);
    current->SetActive(state == AreaState::Current);
    completed->SetActive(state == AreaState::Completed);
    // Only the active variant is filled; the label and the picture in the other two keep what they
    // had.
    const SceneObject& shown = *(state == AreaState::Locked    ? locked
                                 : state == AreaState::Current ? current
                                                               : completed);
    shown.Need("AreaName").Need<Label>().text = area.DisplayName();
    // Show locked areas as completed, so that the player wants to get there.
    shown.Need("Picture").Need<AreaPreview>().Show(
        areaName, state == AreaState::Current ? AreaLook::Current : AreaLook::Finished);
    // The maximum is at least 1, so that an area without points doesn't give the slider an empty
    // range.
    progress->SetMax(static_cast<float>(std::max(area.TotalPopularityPoints(), 1)));
    progress->SetValue(static_cast<float>(area.CurrentPopularityPoints()));
    progressText->text = area.Progress();
}

void AreaIcon::OnTapped() {
    if (MapScreen::Instance()) MapScreen::Instance()->OnAreaItemDelegate(areaName);
}

}  // namespace brisklane
