#include "social/accounts/DeleteProfile.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "engine/core/Log.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

void ShowLoading(bool on) {
    if (MainUI::Instance()) MainUI::Instance()->LoadingPanel->SetActive(on);
}

void Report() {
    CustomAnalyticsEvent::LogEvent(
        "app_step", {{"type", "account_deletion"}, {"sub_type", "confirmation"}, {"step_no", 1}, {"steps", 1}},
        eAnalyticsEventReportingType::Firebase);
    AppStepParameters step;
    step.Type = "account_deletion";
    step.SubType = "confirmation";
    step.Steps = 1;
    step.StepNo = 1;
    AnalyticsPostEventHelper::PostAppStepEvent(step);
}

void DeleteProfileCallback(bool deleted, bool keepsAccount) {
    LogInfo("DeleProfileCallback{}", ToText(deleted));
    ShowLoading(false);
    if (!deleted) return PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
    DeletePlayerData();
    OneActionButtonPopup::OpenLocked(
        {keepsAccount ? "strNewGame" : "strDeleteProfileCaps",
         keepsAccount ? "strEmptyDeviceFeedback" : "strDeleteProfileFeedback", "strPlayAgain"},
        [] {
            ShowLoading(true);
            RestartGame();
        },
        {.forceOpen = true});
}

void Delete(bool keepsAccount) {
    ShowLoading(true);
    Account().DeleteProfile([keepsAccount](bool deleted) { DeleteProfileCallback(deleted, keepsAccount); });
    Report();
}

}  // namespace

void ConfirmProfileDeletion() {
    const LanguageManager& texts = LanguageManager::Instance();
    const bool keepsAccount = AccountLinks().IsDisconnected();
    ConfirmationPopup::Open({texts.GetTextFromID("strDeleteProfile"),
                             texts.GetTextFromID(keepsAccount ? "strEmptyDeviceConfirm" : "strDeleteProfileConfirm"),
                             texts.GetTextFromID("strDelete"), texts.GetTextFromID("strNo")},
                            [keepsAccount](bool confirmed) {
                                if (confirmed) Delete(keepsAccount);
                            },
                            {.forceOpen = true});
}

}  // namespace brisklane
