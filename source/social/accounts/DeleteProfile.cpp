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

void ShowFailure() {
    ShowLoading(false);
    PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
}

void StartAfresh(const char* title, const char* message) {
    ShowLoading(false);
    DeletePlayerData();
    OneActionButtonPopup::OpenLocked({title, message, "strPlayAgain"},
                                     [] {
                                         ShowLoading(true);
                                         RestartGame();
                                     },
                                     {.forceOpen = true});
}

void Delete() {
    ShowLoading(true);
    Account().DeleteProfile([](bool deleted) {
        LogInfo("DeleProfileCallback{}", ToText(deleted));
        if (!deleted) return ShowFailure();
        StartAfresh("strDeleteProfileCaps", "strDeleteProfileFeedback");
    });
}

}  // namespace

void ConfirmProfileDeletion() {
    const LanguageManager& texts = LanguageManager::Instance();
    const bool keepsAccount = AccountLinks().IsDisconnected();
    const bool canDisconnect = Account().HasProvider("facebook") || Account().HasProvider("google");
    const char* message = keepsAccount    ? "strEmptyDeviceConfirm"
                          : canDisconnect ? "strDeleteAccountConfirm"
                                          : "strDeleteProfileConfirm";
    ConfirmationPopup::Open({texts.GetTextFromID("strDeleteProfile"), texts.GetTextFromID(message),
                             texts.GetTextFromID("strDelete"), texts.GetTextFromID("strNo")},
                            [keepsAccount](bool confirmed) {
                                if (!confirmed) return;
                                keepsAccount ? BeginNewGame() : Delete();
                                Report();
                            },
                            {.forceOpen = true});
}

void BeginNewGame() {
    ShowLoading(true);
    AccountLinks().LeaveAccount([](bool left) {
        if (!left) return ShowFailure();
        StartAfresh("strNewGame", "strEmptyDeviceFeedback");
    });
}

}  // namespace brisklane
