#include "social/accounts/LogoutConfirmation.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/ConnectAccount.h"

namespace brisklane {

DESCRIBE_COMPONENT(LogoutConfirmation);

void LogoutConfirmation::Open(Ref<BasePopup> parent, PopupOptions options) {
    PopupManager::Open(eGamePopups::LOGOUT_CONFIRMATION, {parent}, options);
}

void LogoutConfirmation::InitData() {
    parent = Given<Ref<BasePopup>>();
    logoutConfirmDescriptionText->SetStringId(BackendServiceManager::Instance().HasProvider("facebook")
                                                  ? "strLogoutConfirmDesc"
                                                  : "strGoogleLogoutConfirmDesc");
}

void LogoutConfirmation::YesDelegate() {
    ClosePopup(false);
    DisconnectAccount([parent = parent] {
        if (parent) parent->UpdateContents();
    });
}

}  // namespace brisklane
