#include "meta_shell/dialogs/GetUserNamePopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(GetUserNamePopup);

namespace {

constexpr std::string_view newAccount = "Guest";  // and a number

}  // namespace

void GetUserNamePopup::Open(PopupOptions options) { PopupManager::Open(PopupNamed("USER_NAME_POPUP"), {}, options); }

void GetUserNamePopup::OpenForGuest() {
    const std::string name = Player().PlayerName;
    const std::size_t number = name.starts_with(newAccount) ? newAccount.size() : 0;
    if (name.find_first_not_of("0123456789", number) == name.npos) Open();
}

void GetUserNamePopup::OnPopupOpenComplete() { inputField->Focus(); }

void GetUserNamePopup::OnTextChange(std::string text) {
    continueBtn->SetActive(!text.empty());
    continueDisbaledBtn->SetActive(text.empty());
}

void GetUserNamePopup::OnContinue() {
    const std::string name = inputField->Text();
    Player().SetPlayerName(name);
    ClosePopup(false);
    CustomAnalyticsEvent::SetUserProperty("player_name", name, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane
