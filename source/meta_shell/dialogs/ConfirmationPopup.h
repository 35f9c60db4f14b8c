#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace brisklane {

// Asks yes or no. Data: the callback, which hears the answer, or none; title, message, yes and no as finished texts;
// and perhaps any further value: then only the two buttons close it.
class ConfirmationPopup : public BasePopup {
public:
    struct Texts {
        std::string title, message, yes, no;
    };
    // `locked`: only the two buttons close it.
    static void Open(std::function<void(bool)> answer, Texts texts, bool locked = false);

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
