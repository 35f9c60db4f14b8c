/*
 * Shows the current area in its finished look, and on a tap runs the callback given to Open while
 * the popup is still open, then closes.
 */
#include "progression/areas/popups/ProjectCompletedPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"
#include "progression/areas/AreaManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ProjectCompletedPopup);

void ProjectCompletedPopup::Open(std::function<void()> then) {
    PopupManager::Open(PopupNamed("PROJECT_COMPLETED_POPUP"), {std::move(then)});
}

void ProjectCompletedPopup::InitData() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    if (!area) return;
    areaName->text = area->DisplayName();
    picture->Show(area->AreaName(), AreaLook::Finished);
    // Announces a new area only if one follows; after the last area, the button just says to
    // continue.
    buttonText->SetStringId(AreaManager::Instance().NextArea() ? "strNewArea" : "strContinue");
}

void ProjectCompletedPopup::OnTapToOpen() {
    if (const auto then = Argument<std::function<void()>>()) then();
    ClosePopup(true);
}

}  // namespace brisklane
