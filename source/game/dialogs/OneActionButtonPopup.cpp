/*
 * Shows a message with a single action button. The Open functions pack the texts, the action and
 * two loose values into Contents, and InitData unpacks them, fills the labels and connects the
 * button. Lock takes away the other ways to close the dialog.
 */
#include "game/dialogs/OneActionButtonPopup.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(OneActionButtonPopup);

namespace {

struct Contents {
    std::string title, message, button;
    std::function<void()> action;
    // The argument of the message and a flag that locks the dialog, in any order.
    PopupValue further, furtherStill;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (title, message, button, action, further, furtherStill))

}  // namespace

void OneActionButtonPopup::Open(DialogTexts texts, std::function<void()> action, PopupOptions options,
                                eGamePopups popup) {
    PopupManager::Open(
        popup, PackArguments(Contents{texts.title, texts.message, texts.button, std::move(action), texts.argument, {}}),
        options);
}

void OneActionButtonPopup::OpenLocked(DialogTexts texts, std::function<void()> action, PopupOptions options) {
    PopupManager::Open(
        eGamePopups::ONE_ACTION_POPUP,
        PackArguments(Contents{texts.title, texts.message, texts.button, std::move(action), texts.argument, true}),
        options);
}

const PopupSample sample({eGamePopups::ONE_ACTION_POPUP}, [](auto) {
    OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
});

void OneActionButtonPopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    SetText(*titleText, given.title);
    SetText(*messageText, given.message);
    SetText(*buttonText, given.button);
    for (const PopupValue& further : {given.further, given.furtherStill}) {
        // As returns a pointer, so this asks whether the value is a flag at all and not whether
        // the flag is true. Anything else goes to FillIn, which ignores an empty value.
        if (further.As<bool>())
            Lock();
        else
            FillIn(*messageText, further);
    }

    // Removes earlier handlers and undoes the disabling by an earlier press, so that only the
    // action given now runs.
    button->pressed.Clear();
    button->interactable = true;
    button->pressed.Add(this, [this, action = given.action] {
        // Blocks the button at the first press, so a second tap cannot run the action again.
        button->interactable = false;
        SoundBase::PlayOneShot(&SoundBase::click);
        // The closing sound is requested only if there is no action. The dialog closes before the
        // action runs.
        BasePopup::ClosePopup(!action);
        if (action) action();
    });
}

void OneActionButtonPopup::Lock() {
    // Covers the back key, the dark layer and the close button. The action button stays usable.
    closeOnBack = false;
    darkLayer->interactable = false;
    closeBtn->SetActive(false);
}

}  // namespace brisklane
