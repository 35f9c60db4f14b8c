#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks the player to accept the terms of service. There is no other way to close the popup.
class TermsConditionsPopup : public BasePopup {
public:
    static constexpr const char* acceptedKey = "TermsConditions";  // in the profile; set when the player has accepted

    static void Open(std::function<void()> accepted, PopupOptions options = {});

    void OnOK();
    void OnPrivacyPolicy();
    void OnTermsConditions();
};
BOOST_DESCRIBE_STRUCT(TermsConditionsPopup, (BasePopup), (OnOK, OnPrivacyPolicy, OnTermsConditions))

}  // namespace brisklane
