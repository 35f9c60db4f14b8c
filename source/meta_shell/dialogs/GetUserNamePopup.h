#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class GetUserNamePopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});
    // For players whom others are about to see. Asks only those who are still called a guest.
    static void OpenForGuest();

    void Start() override { OnTextChange({}); }
    void OnPopupOpenComplete() override;
    void OnTextChange(std::string text);
    void OnContinue();

    WeakRef<InputField> inputField;
    WeakRef<SceneObject> continueBtn, continueDisbaledBtn;
};
BOOST_DESCRIBE_STRUCT(GetUserNamePopup, (BasePopup),
                      (inputField, continueBtn, continueDisbaledBtn, OnTextChange, OnContinue))

}  // namespace brisklane
