/*
 * Confirms and carries out the player's parting from an account, either by deleting it or by
 * leaving it and starting over. `AskForDeletion` refreshes the identity, picks the matching
 * question and, after a yes, hands a running operation to `StartAfresh`. That waits for the result
 * and touches the local data only if it succeeded, then restarts the game from a locked popup.
 * `keepsAccount` runs through all steps and decides texts, errors and what the device remembers.
 */
#include "social/accounts/DeleteProfile.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/QuvoBackendService.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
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

void ExplainFailure(bool keepsAccount) {
    // A failed deletion gets the connection popup in every case. When the account would be kept,
    // the popup appears only if the player could return to it; otherwise the message below says
    // that nobody can.
    if (!keepsAccount || RememberedLinks::CanReturnTo(Session().AuthService().User()))
        return PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
    if (BasePopup* settings = PopupManager::Instance()->TopPopup()) settings->UpdateContents();  // to offer the sign-in
    OneActionButtonPopup::Open({"strNewGame", "strNobodyCanReturn", "strOkay"}, {}, {.forceOpen = true});
}

// Begins a new game as soon as the player has left the account.
Task<> StartAfresh(Task<bool> leaving, bool keepsAccount) {
    const std::string account = Account().UserId();
    // Names the account that the device goes on remembering: the current one if it is kept,
    // otherwise the one remembered so far.
    const std::string linked = keepsAccount ? account : RememberedLinks::LinkedAccount();
    ShowLoading(true);
    const bool hasLeft = co_await leaving;
    ShowLoading(false);
    // Leaves before `DeletePlayerData`, so a failure costs the player no local progress.
    if (!hasLeft) co_return ExplainFailure(keepsAccount);
    DeletePlayerData();
    // Written after the deletion, so that the value outlasts it. Deleting account B while A is
    // remembered writes A back; deleting A itself writes nothing.
    if (keepsAccount || linked != account) {  // the next player may be a child, who must see the sign-in
        const SaveTransaction saving;
        RememberedLinks::LinkedAccount() = linked;
    }
    const char* title = keepsAccount ? "strNewGame" : "strDeleteProfileCaps";
    const char* message = keepsAccount ? "strEmptyDeviceFeedback" : "strDeleteProfileFeedback";
    OneActionButtonPopup::OpenLocked({title, message, "strPlayAgain"},
                                     [] {
                                         ShowLoading(true);
                                         RestartGame();
                                     },
                                     {.forceOpen = true});
}

Task<> AskForDeletion() {
    // Held weakly, because the popup can disappear during the request below.
    const WeakRef settings = PopupManager::Instance()->TopPopup();
    ShowLoading(true);
    const bool isKnown = AWAIT(Session().RefreshIdentityToken());  // another device may have linked the account since
    ShowLoading(false);
    // The player may have closed the settings.
    if (!settings || PopupManager::Instance()->TopPopup() != settings.Get()) co_return;
    if (!isKnown) co_return ExplainFailure(false);
    const LanguageManager& texts = LanguageManager::Instance();
    // Asked only after the refresh, so that links changed on another device count in the choice.
    const bool keepsAccount = AccountLinks().IsDisconnected();
    const bool canDisconnect = Account().HasProvider("facebook") || Account().HasProvider("google");
    const char* message = keepsAccount    ? "strEmptyDeviceConfirm"
                          : canDisconnect ? "strDeleteAccountConfirm"
                                          : "strDeleteProfileConfirm";
    ConfirmationPopup::Open({texts.GetTextFromID("strDeleteProfile"), texts.GetTextFromID(message),
                             texts.GetTextFromID("strDelete"), texts.GetTextFromID("strNo")},
                            [keepsAccount](bool confirmed) {
                                if (!confirmed) return;
                                StartAfresh(keepsAccount ? AccountLinks().LeaveAccount() : Account().DeleteProfile(),
                                            keepsAccount);
                                // Runs once `StartAfresh` first waits, so it counts confirmations,
                                // not completed deletions.
                                Report();
                            },
                            {.forceOpen = true});
}

}  // namespace

void ConfirmProfileDeletion() { AskForDeletion(); }

void BeginNewGame() { StartAfresh(AccountLinks().LeaveAccount(), true); }

}  // namespace brisklane
