/*
 * Fills a row with a decoration's name, cost and picture, and handles its build button. The row
 * remembers just the name, so a tap looks the decoration up again and sees its present state. The
 * tap then pays and starts the placement, or reports missing supplies, and closes the popup in
 * either case.
 */
#include "progression/areas/popups/DecorationInfoPanel.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/BasePopup.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/DecorationThumbnail.h"
#include "progression/areas/popups/SuppliesNeeded.h"

namespace brisklane {

DESCRIBE_COMPONENT(DecorationInfoPanel);

void DecorationInfoPanel::FillDetail(const DecorationInfo& info, BasePopup& owner) {
    decorationName = info.Name;
    popup = &owner;
    nameTxt->text = info.DisplayName;
    costTxt->text = NumberText(info.Cost);
    // Without a thumbnail, the image keeps the sprite it already has.
    if (const Sprite picture = ThumbnailOf(*AreaManager::Instance().CurrentArea(), info)) decorImg->sprite = picture;
}

void DecorationInfoPanel::BuildBtnDelegate() {
    SoundBase::PlayOneShot(&SoundBase::click);
    buildBtnObj->interactable = false;
    const WeakRef area = AreaManager::Instance().CurrentArea();
    const DecorationInfo* info = area ? area->Decoration(decorationName) : nullptr;
    const WeakRef view = AreaController::Instance();
    // Nothing is paid if the decoration is already placed, a building is in progress, or there is
    // no hub to place it.
    if (info && !info->IsPlaced && view && !view->IsBuilding() && AreaHub::Instance()) {
        const DecorationInfo decoration = *info;
        if (AreaHub::Pay(decoration))
            AreaHub::Instance()->PrepareDecorationPlacement(decoration);
        else
            OpenSuppliesNeeded();
    }
    popup->ClosePopup(false);
}

}  // namespace brisklane
