/*
 * Asks for a player name, then saves it in the profile and as an analytics property. Start passes
 * an empty text to OnTextChange, so the popup begins with the disabled button in place of the
 * active one.
 */
#include "meta_shell/dialogs/GetUserNamePopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/popups/PopupManager.h"
#include "game/profile/GuestName.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(GetUserNamePopup);

void GetUserNamePopup::Open(PopupOptions options) { PopupManager::Open(PopupNamed("USER_NAME_POPUP"), {}, options); }

void GetUserNamePopup::OpenForGuest() {
    if (IsGuestName(Player().PlayerName.Get())) Open();
}

void GetUserNamePopup::OnPopupOpenComplete() { inputField->Focus(); }

void GetUserNamePopup::OnTextChange(std::string text) {
    continueBtn->SetActive(!IsBlank(text));
    continueDisbaledBtn->SetActive(IsBlank(text));
}

// Expects a name that isn't blank and doesn't test it again: OnTextChange shows continueBtn only
// for such a text.
void GetUserNamePopup::OnContinue() {
    const std::string name = inputField->Text();
    Player().SetPlayerName(name);
    ClosePopup(false);
    CustomAnalyticsEvent::SetUserProperty("player_name", name, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane
