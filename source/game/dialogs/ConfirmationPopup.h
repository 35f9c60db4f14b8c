#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class ConfirmationPopup : public BasePopup {
public:
    // The texts themselves, not text ids.
    struct Texts {
        std::string title, message, yes, no;
    };
    // For questions where "yes" leaves or loses something, so the "yes" button is red. `answered` receives the player's
    // choice. Closing the dialog without choosing means "no".
    static void Open(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});
    // For questions where "no" loses something. The player must press a button. The back key means "yes".
    static void OpenLocked(Texts texts, std::function<void(bool)> answered, PopupOptions options = {});

    void InitData() override;
    void ClosePopup(bool playSound) override;
    void ConfirmBtnDelegate() { CloseWith(true); }
    void CancelBtnDelegate() { CloseWith(false); }

    WeakRef<Label> titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt;
    WeakRef<SceneObject> closeBtnObj;
    WeakRef<Button> darkLayerBtn;

private:
    void CloseWith(bool confirmed, bool playSound = true);

    std::function<void(bool)> answered;
    bool isLocked = false;
};
BOOST_DESCRIBE_STRUCT(ConfirmationPopup, (BasePopup),
                      (titleTxt, infoTxt, confirmBtnTxt, cancelBtnTxt, closeBtnObj, darkLayerBtn, ConfirmBtnDelegate,
                       CancelBtnDelegate))

}  // namespace brisklane
