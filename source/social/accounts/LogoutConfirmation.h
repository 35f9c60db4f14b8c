#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks for confirmation before unlinking the account from another service. The player keeps the account.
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
