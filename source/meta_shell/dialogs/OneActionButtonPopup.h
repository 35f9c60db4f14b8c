#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Button;
}

namespace brisklane {

class TextBrisklane;

// Tells something and offers one button. Data: the text ids of title, message and button (an empty one keeps the
// template's text); what the button does, or none to close the dialog; and perhaps the message's argument, or a flag:
// then only the button closes it. A given action closes the dialog itself.
class OneActionButtonPopup : public BasePopup {
public:
    static void Open(std::string titleId, std::string messageId, std::string buttonId,
                     std::function<void()> action = {});

    void InitData() override;

    Ref<TextBrisklane> titleText, messageText, buttonText;
    Ref<Button> button, darkLayer;
    Ref<SceneObject> closeBtn;

private:
    void Lock();
};
BOOST_DESCRIBE_STRUCT(OneActionButtonPopup, (BasePopup),
                      (titleText, messageText, buttonText, button, darkLayer, closeBtn))

}  // namespace brisklane
