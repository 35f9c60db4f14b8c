/*
 * Asks a question and passes the answer to a callback. Open lays out the callback and the four
 * texts by position, 0 to 4, and InitData and Answer read them by the same positions, so these
 * must change together.
 */
#include "meta_shell/dialogs/ConfirmationPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ConfirmationPopup);

void ConfirmationPopup::Open(std::function<void(bool)> answer, Texts texts, bool locked) {
    PopupData data{std::move(answer), texts.title, texts.message, texts.yes, texts.no};
    // Only the presence of a sixth value counts, not its content.
    if (locked) data.emplace_back(true);
    PopupManager::Open(eGamePopups::CONFIRMATION_POPUP, std::move(data));
}

void ConfirmationPopup::InitData() {
    titleTxt->text = Given<std::string>(1);
    infoTxt->text = Given<std::string>(2);
    confirmBtnTxt->text = Given<std::string>(3);
    cancelBtnTxt->text = Given<std::string>(4);
    if (additionalData.size() <= 5) return;
    closeBtnObj->SetActive(false);
    darkLayerBtn->interactable = false;
}

void ConfirmationPopup::Answer(bool confirmed) {
    const auto callback = Given<std::function<void(bool)>>(0);
    // This works in a locked dialog too, because it calls the handler directly and not through
    // darkLayerBtn.
    OnDarkLayerClicked();
    if (callback) callback(confirmed);
}

}  // namespace brisklane
