/*
 * Asks the player a yes-or-no question and passes the answer to a callback. Open and OpenLocked
 * pack the same Contents and differ only in the lock value, which InitData later unpacks to set up
 * the dialog. Both buttons and ClosePopup end in CloseWith, which closes the dialog and then
 * reports the answer.
 */
#include "game/dialogs/ConfirmationPopup.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ConfirmationPopup);

namespace {

struct Contents {
    std::function<void(bool)> answered;
    std::string title, message, yes, no;
    PopupValue lock;  // locks the dialog if it has any value
};
BOOST_DESCRIBE_STRUCT(Contents, (), (answered, title, message, yes, no, lock))

}  // namespace

void ConfirmationPopup::Open(Texts texts, std::function<void(bool)> answered, PopupOptions options) {
    PopupManager::Open(
        eGamePopups::CONFIRMATION_POPUP,
        PackArguments(Contents{std::move(answered), texts.title, texts.message, texts.yes, texts.no, {}}), options);
}

void ConfirmationPopup::OpenLocked(Texts texts, std::function<void(bool)> answered, PopupOptions options) {
    PopupManager::Open(
        eGamePopups::CONFIRMATION_POPUP,
        PackArguments(Contents{std::move(answered), texts.title, texts.message, texts.yes, texts.no, true}), options);
}

const PopupSample sample({eGamePopups::CONFIRMATION_POPUP}, [](auto) {
    // Texts takes finished texts, so the ids are resolved here first.
    const auto text = [](const char* id) { return LanguageManager::Instance().GetTextFromID(id); };
    ConfirmationPopup::OpenLocked(
        {text("strOfferCloseConfirmTitle"), text("strOfferCloseConfirmMsg"), text("strWantIt"), text("strMissOut")},
        {});
});

void ConfirmationPopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    titleTxt->text = given.title;
    infoTxt->text = given.message;
    confirmBtnTxt->text = given.yes;
    cancelBtnTxt->text = given.no;
    answered = given.answered;
    isLocked = static_cast<bool>(given.lock);
    // A locked dialog loses its close button and the tap on the dark layer. It returns before the
    // swap below and so keeps the button styles of the template.
    if (isLocked) {
        closeBtnObj->SetActive(false);
        darkLayerBtn->interactable = false;
        return;
    }
    // Swap the button styles, because "yes" is the dangerous choice here and should be red.
    std::swap(confirmBtnTxt->outlineColor, cancelBtnTxt->outlineColor);
    std::swap(confirmBtnTxt->Object().NeedInParents<Image>().sprite,
              cancelBtnTxt->Object().NeedInParents<Image>().sprite);
}

// Closing without a button gives isLocked as the answer: true for a locked dialog, false for any
// other.
void ConfirmationPopup::ClosePopup(bool playSound) { CloseWith(isLocked, playSound); }

void ConfirmationPopup::CloseWith(bool confirmed, bool playSound) {
    // The callback is moved out first, so a further close finds it empty and cannot answer twice.
    // It runs after the base class has closed the dialog. The call names BasePopup because the
    // override would lead back here without end.
    const auto callback = std::exchange(answered, {});
    BasePopup::ClosePopup(playSound);
    if (callback) callback(confirmed);
}

}  // namespace brisklane
