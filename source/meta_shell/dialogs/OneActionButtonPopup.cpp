/*
 * Fills a dialog with three texts and gives its button an action. Open passes title, message,
 * button and action as positions 0 to 3. InitData also accepts a fifth value, which either locks
 * the dialog or completes the message.
 */
#include "meta_shell/dialogs/OneActionButtonPopup.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/dialogs/DialogTexts.h"

namespace brisklane {

DESCRIBE_COMPONENT(OneActionButtonPopup);

void OneActionButtonPopup::Open(std::string titleId, std::string messageId, std::string buttonId,
                                std::function<void()> action) {
    PopupManager::Open(eGamePopups::ONE_ACTION_POPUP,
                       {std::move(titleId), std::move(messageId), std::move(buttonId), std::move(action)});
}

void OneActionButtonPopup::InitData() {
    SetText(*titleText, Given<std::string>(0));
    SetText(*messageText, Given<std::string>(1));
    SetText(*buttonText, Given<std::string>(2));
    if (additionalData.size() > 4) {
        // As gives a pointer, so this tests the type and not the value: even `false` locks the
        // dialog, while the number 12 goes into the message.
        if (additionalData[4].As<bool>())
            Lock();
        else
            FillIn(*messageText, additionalData[4]);
    }

    // If InitData runs again, an old handler would fire along with the new one, and the button
    // would still be off from its last press.
    button->pressed.Clear();
    button->interactable = true;
    const auto action = Given<std::function<void()>>(3);
    button->pressed.Add(this, [this, action] {
        button->interactable = false;  // it works once
        SoundBase::PlayOneShot(&SoundBase::click);
        if (action)
            action();
        else
            ClosePopup(true);
    });
}

// Shuts the ways out other than the button: going back, tapping the dark layer and the close
// button.
void OneActionButtonPopup::Lock() {
    closeOnBack = false;
    darkLayer->interactable = false;
    closeBtn->SetActive(false);
}

}  // namespace brisklane
