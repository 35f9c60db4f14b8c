#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Who made the game, over the whole screen, with links to the maker's pages.
class CreditsPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

    std::string creditsText;  // the text's id
    WeakRef<Label> textComponent;
};
BOOST_DESCRIBE_STRUCT(CreditsPopup, (BasePopup), (creditsText, textComponent))

}  // namespace brisklane
