#include "game/dialogs/OneActionButtonPopup.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(OneActionButtonPopup);

// Title, message, button, action; then perhaps the message's argument and a flag that locks the dialog.
void OneActionButtonPopup::Open(DialogTexts texts, std::function<void()> action, PopupOptions options) {
    PopupData data{texts.title, texts.message, texts.button, std::move(action)};
    if (texts.argument) data.push_back(std::move(texts.argument));
    PopupManager::Open(eGamePopups::ONE_ACTION_POPUP, std::move(data), options);
}

void OneActionButtonPopup::OpenLocked(DialogTexts texts, std::function<void()> action, PopupOptions options) {
    PopupManager::Open(eGamePopups::ONE_ACTION_POPUP,
                       {texts.title, texts.message, texts.button, std::move(action), texts.argument, true}, options);
}

void OneActionButtonPopup::InitData() {
    SetText(*titleText, Given<std::string>(0));
    SetText(*messageText, Given<std::string>(1));
    SetText(*buttonText, Given<std::string>(2));
    for (std::size_t place = 4; place < additionalData.size(); ++place) {
        if (additionalData[place].As<bool>())
            Lock();
        else
            FillIn(*messageText, additionalData[place]);
    }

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

void OneActionButtonPopup::Lock() {
    closeOnBack = false;
    darkLayer->interactable = false;
    closeBtn->SetActive(false);
}

}  // namespace brisklane
