/*
 * Asks in the game's own popup, before the device's question about tracking, and takes the answers
 * from the consent manager.
 */
#pragma once

#include "privacy_growth/consent/ConsentProvider.h"

namespace brisklane {

class GameUiConsentProvider : public IConsentProvider {
public:
    Task<std::optional<bool>> LoadConsent(std::stop_token stop) override;
    Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) override;
    ConsentExecution ConsentExecutionOrder() const override { return ConsentExecution::BeforeAtt; }
};

}  // namespace brisklane
