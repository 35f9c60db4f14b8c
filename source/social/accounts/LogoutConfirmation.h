#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks before the account loses its link with another service. The player stays on the account.
class LogoutConfirmation : public BasePopup {
public:
    // The parent is brought up to date when the link has ended.
    static void Open(WeakRef<BasePopup> parent, PopupOptions options = {});

    void InitData() override;
    void YesDelegate();

    WeakRef<TextBrisklane> logoutConfirmDescriptionText;

private:
    WeakRef<BasePopup> parent;
};
BOOST_DESCRIBE_STRUCT(LogoutConfirmation, (BasePopup), (logoutConfirmDescriptionText, YesDelegate))

}  // namespace brisklane
