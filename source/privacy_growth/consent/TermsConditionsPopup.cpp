/*
 * Opens the terms popup with a callback as its argument. Acceptance is written to the profile
 * first, then the popup closes, and the callback runs last.
 */
#include "privacy_growth/consent/TermsConditionsPopup.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "meta_shell/dialogs/LegalPages.h"

namespace brisklane {

DESCRIBE_COMPONENT(TermsConditionsPopup);

void TermsConditionsPopup::Open(std::function<void()> accepted, PopupOptions options) {
    PopupManager::Open(eGamePopups::TERMS_CONDITIONS_POPUP, {std::move(accepted)}, options);
}

void TermsConditionsPopup::OnOK() {
    CustomDataManager::Instance()->SetString(acceptedKey, "OK");
    CustomDataManager::Instance()->SyncPendingData();
    // Copied before closing, so that the callback doesn't depend on the popup's state afterwards.
    const auto accepted = Argument<std::function<void()>>();
    ClosePopup(false);
    if (accepted) accepted();
}

void TermsConditionsPopup::OnPrivacyPolicy() { OpenPrivacyPolicy(); }
void TermsConditionsPopup::OnTermsConditions() { OpenTermsOfService(); }

}  // namespace brisklane
