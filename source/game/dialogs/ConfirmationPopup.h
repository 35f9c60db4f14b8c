#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace brisklane {

// Asks yes or no.
class ConfirmationPopup : public BasePopup {
public:
    // Finished texts, not ids.
    struct Texts {
        std::string title, message, yes, no;
    };
    // `answered` hears yes or no, and nothing when the dialog is closed another way.
    static void Open(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});
    // Only the two buttons, and the back key, close it.
    static void OpenLocked(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});

    void InitData() override;
    void ConfirmBtnDelegate() { Answer(true); }
    void CancelBtnDelegate() { Answer(false); }

    Ref<Label> titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt;
    Ref<SceneObject> closeBtnObj;
    Ref<Button> darkLayerBtn;

private:
    void Answer(bool confirmed);
};
BOOST_DESCRIBE_STRUCT(ConfirmationPopup, (BasePopup),
                      (titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt, closeBtnObj, darkLayerBtn, ConfirmBtnDelegate,
                       CancelBtnDelegate))

}  // namespace brisklane
