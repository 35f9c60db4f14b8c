#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks for confirmation before signing the player out, then asks who plays next. If the same player continues, the
// account loses its links. For a new game, this device forgets the account, which stays as it is.
class LogoutConfirmation : public BasePopup {
public:
    // Updates the parent popup after unlinking.
    static void Open(WeakRef<BasePopup> parent, PopupOptions options = {});

    void InitData() override;
    void YesDelegate();

    WeakRef<TextBrisklane> logoutConfirmDescriptionText;

private:
    WeakRef<BasePopup> parent;
};
BOOST_DESCRIBE_STRUCT(LogoutConfirmation, (BasePopup), (logoutConfirmDescriptionText, YesDelegate))

}  // namespace brisklane
