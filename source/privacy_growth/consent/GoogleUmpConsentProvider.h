#pragma once

#include <string_view>

#include "privacy_growth/consent/ConsentProvider.h"

namespace brisklane {

// Whether the player agreed to one of the purposes that matter to the game: the third to the sixth. Later ones than the
// tenth are not read. Throws an ArgumentException for anything but "0" and "1" in these.
bool HasGameConsent(std::string_view purposes);

// Has the phone's consent service ask, where the law wants that.
class GoogleUmpConsentProvider : public IConsentProvider {
public:
    GoogleUmpConsentProvider();
    Task<std::optional<bool>> LoadConsent(std::stop_token stop) override;
    Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) override;
    ConsentExecution ConsentExecutionOrder() const override { return ConsentExecution::AfterAtt; }
    bool AnalyticsShouldTrackLoadConsent() const override { return true; }
};

}  // namespace brisklane
