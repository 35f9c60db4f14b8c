#include "progression/areas/AreaIcon.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "progression/areas/AreaInfo.h"
#include "progression/areas/AreaPicture.h"
#include "progression/areas/MapScreen.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaIcon);

namespace {

constexpr float lockedHeight = 220;
constexpr float completedHeight = 490;  // there is no bar

}  // namespace

void AreaIcon::Show(const AreaInfo& area, AreaState state) {
    areaName = area.AreaName();
    locked->SetActive(state == AreaState::Locked);
    current->SetActive(state == AreaState::Current);
    completed->SetActive(state == AreaState::Completed);
    if (state != AreaState::Current) {
        RectPlace place = Object().GetRect();
        place.size.y = state == AreaState::Locked ? lockedHeight : completedHeight;
        Object().SetRect(place);
    }
    const SceneObject& shown = *(state == AreaState::Locked    ? locked
                                 : state == AreaState::Current ? current
                                                               : completed);
    shown.Find("AreaName")->Get<Label>()->text = area.DisplayName();
    if (const SceneObject* place = shown.Find("Picture")) picture = place->Get<AreaPicture>();
    progress->SetMax(static_cast<float>(std::max(area.TotalPopularityPoints(), 1)));
    progress->SetValue(static_cast<float>(area.CurrentPopularityPoints()));
}

void AreaIcon::ShowPicture() {
    if (picture) picture->Show(areaName);
}

void AreaIcon::OnTapped() {
    if (MapScreen::Instance()) MapScreen::Instance()->OnAreaItemDelegate(areaName);
}

}  // namespace brisklane
