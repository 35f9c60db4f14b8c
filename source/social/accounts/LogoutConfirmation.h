#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks for confirmation before signing the player out, then asks who plays next. If the same player continues, the
// account loses its links. For a new game, this device forgets the account, which stays as it is. Players who only want
// to change from one network to the other can connect that one first, and keep the account.
class LogoutConfirmation : public BasePopup {
public:
    // Updates the parent popup after unlinking.
    static void Open(WeakRef<BasePopup> parent, PopupOptions options = {});

    void InitData() override;
    void YesDelegate();
    void OnOtherNetwork();

    WeakRef<TextBrisklane> logoutConfirmDescriptionText;
    WeakRef<SceneObject> otherNetworkButton;
    WeakRef<Image> otherNetworkIcon;
    WeakRef<TextBrisklane> otherNetworkText;

private:
    WeakRef<BasePopup> parent;
};
BOOST_DESCRIBE_STRUCT(LogoutConfirmation, (BasePopup),
                      (logoutConfirmDescriptionText, otherNetworkButton, otherNetworkIcon, otherNetworkText,
                       YesDelegate, OnOtherNetwork))

}  // namespace brisklane
