#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether adverts may be chosen by what the player does. Nothing but an answer closes it.
class GDPRConsentPopup : public BasePopup {
public:
    // `settingsMenu`: the player wants to change the answer.
    static void Open(std::function<void()> answered, bool settingsMenu = false, PopupOptions options = {});

    void InitData() override;
    void OnYes() { Answer(true); }
    void OnNo() { Answer(false); }

    WeakRef<SceneObject> yesBtn, noBtn;
    WeakRef<SceneObject> continueBtn;  // in their place where the phone asks a question of its own next

private:
    void Answer(bool given);
};
BOOST_DESCRIBE_STRUCT(GDPRConsentPopup, (BasePopup), (yesBtn, noBtn, continueBtn, OnYes, OnNo))

}  // namespace brisklane
