#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether adverts may be chosen by what the player does. Nothing but an answer closes it.
class GDPRConsentPopup : public BasePopup {
public:
    static void Open(std::function<void()> answered, PopupOptions options = {});

    void OnYes() { Answer(true); }
    void OnNo() { Answer(false); }

private:
    void Answer(bool given);
};
BOOST_DESCRIBE_STRUCT(GDPRConsentPopup, (BasePopup), (OnYes, OnNo))

}  // namespace brisklane
