#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class GetUserNamePopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});
    // Asks for a name if the player is still called a guest. Call this before other players see the name.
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
