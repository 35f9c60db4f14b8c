/*
 * Asks whether to withdraw consent: yes withdraws it and runs the callback, no only closes the
 * popup.
 */
#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class WithdrawConsentPopup : public BasePopup {
public:
    static void Open(std::function<void()> withdrawn, PopupOptions options = {});

    void OnYes();
    void OnNo() { ClosePopup(false); }
};
BOOST_DESCRIBE_STRUCT(WithdrawConsentPopup, (BasePopup), (OnYes, OnNo))

}  // namespace brisklane
