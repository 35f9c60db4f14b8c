#pragma once

#include "game/dialogs/DialogTexts.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

// Tells something and offers one button.
class OneActionButtonPopup : public BasePopup {
public:
    // The button closes the dialog, then does `action`.
    // `popup` is another one with this component.
    static void Open(DialogTexts texts, std::function<void()> action = {}, PopupOptions options = {},
                     eGamePopups popup = eGamePopups::ONE_ACTION_POPUP);
    // Nothing but the button leads on.
    static void OpenLocked(DialogTexts texts, std::function<void()> action = {}, PopupOptions options = {});

    void InitData() override;

    WeakRef<TextBrisklane> titleText, messageText, buttonText;
    WeakRef<Button> button, darkLayer;
    WeakRef<SceneObject> closeBtn;

private:
    void Lock();
};
BOOST_DESCRIBE_STRUCT(OneActionButtonPopup, (BasePopup),
                      (titleText, messageText, buttonText, button, darkLayer, closeBtn))

}  // namespace brisklane
