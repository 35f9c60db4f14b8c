#include "social/accounts/DeleteProfile.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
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

// Begins a new game as soon as the player has left the account.
Task<> StartAfresh(Task<bool> leaving, const char* title, const char* message) {
    ShowLoading(true);
    const bool hasLeft = co_await leaving;
    ShowLoading(false);
    if (!hasLeft) co_return PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
    DeletePlayerData();
    OneActionButtonPopup::OpenLocked({title, message, "strPlayAgain"},
                                     [] {
                                         ShowLoading(true);
                                         RestartGame();
                                     },
                                     {.forceOpen = true});
}

}  // namespace

void ConfirmProfileDeletion() {
    const LanguageManager& texts = LanguageManager::Instance();
    const bool keepsAccount = AccountLinks().IsDisconnected();
    const bool canDisconnect = Account().HasProvider("facebook") || Account().HasProvider("google");
    // If the server has lost the links, the account stays, but its owner may have no other way back to it.
    const bool canReturn = keepsAccount && RememberedLinks::WasDisconnected(Account().UserId());
    const char* message = canReturn       ? "strEmptyDeviceConfirm"
                          : canDisconnect ? "strDeleteAccountConfirm"
                                          : "strDeleteProfileConfirm";
    ConfirmationPopup::Open({texts.GetTextFromID("strDeleteProfile"), texts.GetTextFromID(message),
                             texts.GetTextFromID("strDelete"), texts.GetTextFromID("strNo")},
                            [keepsAccount](bool confirmed) {
                                if (!confirmed) return;
                                if (keepsAccount)
                                    BeginNewGame();
                                else
                                    StartAfresh(Account().DeleteProfile(), "strDeleteProfileCaps",
                                                "strDeleteProfileFeedback");
                                Report();
                            },
                            {.forceOpen = true});
}

void BeginNewGame() { StartAfresh(AccountLinks().LeaveAccount(), "strNewGame", "strEmptyDeviceFeedback"); }

}  // namespace brisklane
