#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class InputField;
}

namespace brisklane {

// Asks for the player's name.
class GetUserNamePopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    void Start() override { OnTextChange({}); }
    void OnPopupOpenComplete() override;
    void OnTextChange(std::string text);
    void OnContinue();

    Ref<InputField> inputField;
    Ref<SceneObject> continueBtn, continueDisbaledBtn;
};
BOOST_DESCRIBE_STRUCT(GetUserNamePopup, (BasePopup),
                      (inputField, continueBtn, continueDisbaledBtn, OnTextChange, OnContinue))

}  // namespace brisklane
