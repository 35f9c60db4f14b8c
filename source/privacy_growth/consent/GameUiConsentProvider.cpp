#include "privacy_growth/consent/GameUiConsentProvider.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "meta_shell/dialogs/GDPRConsentPopup.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

Task<std::optional<bool>> GameUiConsentProvider::LoadConsent(std::stop_token) {
    return FinishedTask(ConsentManager::Instance().GetData().gdprConsent);
}

// Doesn't need to be cancelled: the question ends when its popup is destroyed with the scene.
Task<bool> GameUiConsentProvider::ShowConsentPopup(bool userAction, std::stop_token) {
    LogInfo("GameUiConsentProvider ShowConsentPopup {}", ToText(userAction));
    const TaskSource<bool> result;
    // The popup has saved the answer.
    GDPRConsentPopup::Open([result] { result.SetResult(ConsentManager::Instance().GetData().gdprConsent == true); },
                           userAction, {.forceOpen = true});
    return result.GetTask();
}

}  // namespace brisklane
