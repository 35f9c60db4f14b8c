#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether ads may be chosen by the player's behaviour. Only an answer closes it.
class GDPRConsentPopup : public BasePopup {
public:
    // `settingsMenu` means that the player wants to change an earlier answer.
    static void Open(std::function<void()> answered, bool settingsMenu = false, PopupOptions options = {});

    void InitData() override;
    void OnYes() { SetConsent(true); }
    void OnNo() { SetConsent(false); }

    WeakRef<SceneObject> yesBtn, noBtn;
    WeakRef<SceneObject> continueBtn;  // replaces yesBtn and noBtn if the phone asks its own question next

private:
    void SetConsent(bool given);
};
BOOST_DESCRIBE_STRUCT(GDPRConsentPopup, (BasePopup), (yesBtn, noBtn, continueBtn, OnYes, OnNo))

}  // namespace brisklane
