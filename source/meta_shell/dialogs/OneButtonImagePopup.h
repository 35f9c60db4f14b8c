#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Image;
}

namespace brisklane {

class TextBrisklane;

// Tells something with a picture and one button. Data: the text ids of title, message and button (an empty one keeps
// the template's text); the picture, a Sprite; whether it is shown in its own size; what happens behind the button and
// behind the closing, or none; and perhaps the message's argument.
class OneButtonImagePopup : public BasePopup {
public:
    void InitData() override;
    void OnButtonClick();
    void ClosePopup(bool playSound) override;

    Ref<TextBrisklane> titleText, messageText, buttonText;
    Ref<Image> image;
};
BOOST_DESCRIBE_STRUCT(OneButtonImagePopup, (BasePopup), (titleText, messageText, buttonText, image, OnButtonClick))

}  // namespace brisklane
