#include "privacy_growth/consent/GameUiConsentProvider.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "meta_shell/dialogs/GDPRConsentPopup.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

Task<std::optional<bool>> GameUiConsentProvider::LoadConsent() {
    return FinishedTask(ConsentManager::Instance().GetData().gdprConsent);
}

Task<bool> GameUiConsentProvider::ShowConsentPopup(bool userAction) {
    LogInfo("GameUiConsentProvider ShowConsentPopup {}", ToText(userAction));
    const TaskSource<bool> answer;
    // The popup has stored what was answered.
    GDPRConsentPopup::Open([answer] { answer.SetResult(ConsentManager::Instance().GetData().gdprConsent == true); },
                           {.forceOpen = true});
    return answer.GetTask();
}

}  // namespace brisklane
