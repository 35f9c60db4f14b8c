/*
 * Withdraws consent when the player confirms. The stored answer changes first, then the profile
 * and whatever depends on it, then the analytics session; the callback runs after the popup has
 * closed.
 */
#include "privacy_growth/consent/WithdrawConsentPopup.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentServices.h"

namespace brisklane {

DESCRIBE_COMPONENT(WithdrawConsentPopup);

void WithdrawConsentPopup::Open(std::function<void()> withdrawn, PopupOptions options) {
    PopupManager::Open(eGamePopups::CONSENT_WITHDRAW_POPUP, {std::move(withdrawn)}, options);
}

void WithdrawConsentPopup::OnYes() {
    ConsentManager::Instance().SetGdprConsent(false);
    ConsentServices::ApplyGdprConsent(false);  // first, because each event contains the advertising id
    AnalyticsWrapper::UpdateSessionGDPR(false);
    // Taken before `ClosePopup`, while the popup is still open.
    const auto withdrawn = Argument<std::function<void()>>();
    ClosePopup(false);
    if (withdrawn) withdrawn();
}

}  // namespace brisklane
