/*
 * Shows a popup with a picture, texts and one button, and reports how it was closed. Open packs
 * the texts, the image and both callbacks into a single argument, which InitData unpacks to fill
 * the widgets. However the popup closes, the handler registered in InitData runs whatever
 * closeCallback holds at that moment.
 */
#include "game/dialogs/OneButtonImagePopup.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(OneButtonImagePopup);

namespace {

struct Contents {
    std::string title, message, button;
    Sprite image;
    bool nativeSize = false;
    std::function<void()> pressed, closed;
    PopupValue argument;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (title, message, button, image, nativeSize, pressed, closed, argument))

}  // namespace

void OneButtonImagePopup::Open(Content content, PopupOptions options) {
    DialogTexts& texts = content.texts;
    PopupManager::Open(
        eGamePopups::ONE_ACTION_IMAGE_POPUP,
        PackArguments(Contents{texts.title, texts.message, texts.button, content.image, content.nativeSize,
                               std::move(content.pressed), std::move(content.closed), texts.argument}),
        options);
}

const PopupSample sample({eGamePopups::ONE_ACTION_IMAGE_POPUP}, [](auto) {
    OneButtonImagePopup::Open({.texts = {"strFailed", "strIapFailed", "strOkay"}, .image = "ui/heart"});
});

void OneButtonImagePopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    SetText(*titleText, given.title);
    SetText(*messageText, given.message);
    SetText(*buttonText, given.button);
    image->sprite = given.image;
    // Needs the sprite from the line above, because the size is taken from it.
    if (given.nativeSize) image->SetNativeSize();
    FillIn(*messageText, given.argument);
    closeCallback = given.closed;
    OnClosing([this] {
        if (closeCallback) closeCallback();
    });
}

void OneButtonImagePopup::OnButtonClick() {
    // Has to happen before ClosePopup, because the closing handler reads closeCallback. It
    // replaces `closed`, so an empty `pressed` means that neither is called.
    closeCallback = UnpackArguments<Contents>().pressed;
    ClosePopup(true);
}

}  // namespace brisklane
