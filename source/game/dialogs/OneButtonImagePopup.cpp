#include "game/dialogs/OneButtonImagePopup.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(OneButtonImagePopup);

// Title, message, button, picture, whether in its own size, pressed, closed; perhaps the message's argument.
void OneButtonImagePopup::Open(Content content, PopupOptions options) {
    DialogTexts& texts = content.texts;
    PopupManager::Open(eGamePopups::ONE_ACTION_IMAGE_POPUP,
                       {texts.title, texts.message, texts.button, content.image, content.nativeSize,
                        std::move(content.pressed), std::move(content.closed), std::move(texts.argument)},
                       options);
}

void OneButtonImagePopup::InitData() {
    SetText(*titleText, Given<std::string>(0));
    SetText(*messageText, Given<std::string>(1));
    SetText(*buttonText, Given<std::string>(2));
    image->sprite = Given<Sprite>(3);
    if (Given<bool>(4)) image->SetNativeSize();
    if (additionalData.size() > 7) FillIn(*messageText, additionalData[7]);
}

void OneButtonImagePopup::OnButtonClick() {
    const auto callback = Given<std::function<void()>>(5);
    BasePopup::ClosePopup(true);
    if (callback) callback();
}

void OneButtonImagePopup::ClosePopup(bool playSound) {
    const auto callback = Given<std::function<void()>>(6);
    BasePopup::ClosePopup(playSound);
    if (callback) callback();
}

}  // namespace brisklane
