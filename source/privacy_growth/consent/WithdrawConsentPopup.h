#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether the player wants to withdraw the consent.
class WithdrawConsentPopup : public BasePopup {
public:
    // Calls `withdrawn` if the player has withdrawn the consent.
    static void Open(std::function<void()> withdrawn, PopupOptions options = {});

    void OnYes();
    void OnNo() { ClosePopup(false); }
};
BOOST_DESCRIBE_STRUCT(WithdrawConsentPopup, (BasePopup), (OnYes, OnNo))

}  // namespace brisklane
