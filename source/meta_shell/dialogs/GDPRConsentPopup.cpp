#include "meta_shell/dialogs/GDPRConsentPopup.h"

#include "engine/scene/Describe.h"
#include "game/neighbours/Consent.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(GDPRConsentPopup);

void GDPRConsentPopup::Open(std::function<void()> answered, PopupOptions options) {
    PopupManager::Open(eGamePopups::GDPR_CONSENT_POPUP, {std::move(answered)}, options);
}

void GDPRConsentPopup::Answer(bool given) {
    LocalDataManager::Instance().UserData.SetGDPRConsent(Consent::Get().SetGdprConsent(given));
    const auto answered = Given<std::function<void()>>();
    ClosePopup(false);
    if (answered) answered();
}

}  // namespace brisklane
