#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Credits that cover the whole screen, with links to the publisher's pages.
class CreditsPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

    std::string creditsText;  // the id of a text
    WeakRef<Label> textComponent;
};
BOOST_DESCRIBE_STRUCT(CreditsPopup, (BasePopup), (creditsText, textComponent))

}  // namespace brisklane
