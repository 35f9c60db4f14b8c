#include "privacy_growth/consent/WithdrawConsentPopup.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(WithdrawConsentPopup);

void WithdrawConsentPopup::Open(std::function<void()> withdrawn, PopupOptions options) {
    PopupManager::Open(eGamePopups::CONSENT_WITHDRAW_POPUP, {std::move(withdrawn)}, options);
}

void WithdrawConsentPopup::OnYes() {
    LocalDataManager::Instance().UserData.SetGDPRConsent(false);
    ConsentManager::Instance().SetGdprConsent(false);
    UserAttributionManager::Instance().SetGDPRConsent(false);
    const auto withdrawn = Given<std::function<void()>>(0);
    ClosePopup(false);
    if (withdrawn) withdrawn();
}

}  // namespace brisklane
