#pragma once

#include "game/dialogs/DialogTexts.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class OneActionButtonPopup : public BasePopup {
public:
    // The button closes the dialog and then calls `action`. Pass `popup` to use another template with this component.
    static void Open(DialogTexts texts, std::function<void()> action = {}, PopupOptions options = {},
                     eGamePopups popup = eGamePopups::ONE_ACTION_POPUP);
    // The player must press the button: there is no other way to close the dialog.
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
