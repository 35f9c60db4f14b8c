#pragma once

#include <string_view>

#include "privacy_growth/consent/ConsentProvider.h"

namespace brisklane {

// True if the player has agreed to at least one of the purposes that the game needs: the third to the sixth. Reads only
// the first ten characters. Throws `ArgumentException` if one of them isn't "0" or "1".
bool HasGameConsent(std::string_view purposes);

// Lets the device's consent service ask the player, where the law requires that.
class GoogleUmpConsentProvider : public IConsentProvider {
public:
    GoogleUmpConsentProvider();
    Task<std::optional<bool>> LoadConsent(std::stop_token stop) override;
    Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) override;
    ConsentExecution ConsentExecutionOrder() const override { return ConsentExecution::AfterAtt; }
    bool AnalyticsShouldTrackLoadConsent() const override { return true; }
};

}  // namespace brisklane
