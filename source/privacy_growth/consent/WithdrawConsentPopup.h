#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether the player wants to take the consent back.
class WithdrawConsentPopup : public BasePopup {
public:
    // `withdrawn` is called when the player has taken the consent back.
    static void Open(std::function<void()> withdrawn, PopupOptions options = {});

    void OnYes();
    void OnNo() { ClosePopup(false); }
};
BOOST_DESCRIBE_STRUCT(WithdrawConsentPopup, (BasePopup), (OnYes, OnNo))

}  // namespace brisklane
