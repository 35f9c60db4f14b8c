#pragma once

#include "engine/draw/Sprite.h"
#include "game/dialogs/DialogTexts.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class OneButtonImagePopup : public BasePopup {
public:
    struct Content {
        DialogTexts texts;
        Sprite image;
        bool nativeSize = false;  // shows the image at its own size, not at the template's
        // One of these is called when the dialog closes: `pressed` after the button, `closed` after anything else.
        std::function<void()> pressed = {}, closed = {};
    };
    static void Open(Content content, PopupOptions options = {});

    void InitData() override;
    void OnButtonClick();

    WeakRef<TextBrisklane> titleText, messageText, buttonText;
    WeakRef<Image> image;

private:
    std::function<void()> closeCallback;
};
BOOST_DESCRIBE_STRUCT(OneButtonImagePopup, (BasePopup), (titleText, messageText, buttonText, image, OnButtonClick))

}  // namespace brisklane
