#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks yes or no.
class ConfirmationPopup : public BasePopup {
public:
    // Finished texts, not ids.
    struct Texts {
        std::string title, message, yes, no;
    };
    // For a yes that leaves or loses something: it is red. `answered` hears yes or no; to close the dialog another way
    // means no.
    static void Open(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});
    // For a no that costs something. Only the two buttons close it, and the back key, which means yes.
    static void OpenLocked(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});

    void InitData() override;
    void ClosePopup(bool playSound) override;
    void ConfirmBtnDelegate() { Answer(true); }
    void CancelBtnDelegate() { Answer(false); }

    WeakRef<Label> titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt;
    WeakRef<SceneObject> closeBtnObj;
    WeakRef<Button> darkLayerBtn;

private:
    void Answer(bool confirmed, bool playSound = true);

    std::function<void(bool)> answered;
    bool isLocked = false;
};
BOOST_DESCRIBE_STRUCT(ConfirmationPopup, (BasePopup),
                      (titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt, closeBtnObj, darkLayerBtn, ConfirmBtnDelegate,
                       CancelBtnDelegate))

}  // namespace brisklane
