#pragma once

#include "privacy_growth/consent/ConsentProvider.h"

namespace brisklane {

// Asks with the game's own popup.
class GameUiConsentProvider : public IConsentProvider {
public:
    Task<std::optional<bool>> LoadConsent() override;
    Task<bool> ShowConsentPopup(bool userAction) override;
};

}  // namespace brisklane
