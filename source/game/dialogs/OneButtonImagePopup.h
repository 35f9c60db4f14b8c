#pragma once

#include "engine/draw/Sprite.h"
#include "game/dialogs/DialogTexts.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

// Tells something with a picture and one button.
class OneButtonImagePopup : public BasePopup {
public:
    struct Content {
        DialogTexts texts;
        Sprite image;
        bool nativeSize = false;  // of the picture, in place of the template's
        // One of them is called when the dialog closes: by its button, or by any other way.
        std::function<void()> pressed = {}, closed = {};
    };
    static void Open(Content content, PopupOptions options = {});

    void InitData() override;
    void OnButtonClick();

    WeakRef<TextBrisklane> titleText, messageText, buttonText;
    WeakRef<Image> image;

private:
    std::function<void()> answer;
};
BOOST_DESCRIBE_STRUCT(OneButtonImagePopup, (BasePopup), (titleText, messageText, buttonText, image, OnButtonClick))

}  // namespace brisklane
