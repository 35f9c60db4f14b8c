#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Has the player accept the terms of service. Nothing but that closes it.
class TermsConditionsPopup : public BasePopup {
public:
    static constexpr const char* acceptedKey = "TermsConditions";  // in the profile, once they are accepted

    static void Open(std::function<void()> accepted, PopupOptions options = {});

    void OnOK();
    void OnPrivacyPolicy();
    void OnTermsConditions();
};
BOOST_DESCRIBE_STRUCT(TermsConditionsPopup, (BasePopup), (OnOK, OnPrivacyPolicy, OnTermsConditions))

}  // namespace brisklane
