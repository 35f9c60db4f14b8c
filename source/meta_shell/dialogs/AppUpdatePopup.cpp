#include "meta_shell/dialogs/AppUpdatePopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/dialogs/StorePage.h"

namespace brisklane {

DESCRIBE_COMPONENT(AppUpdatePopup);

void AppUpdatePopup::Open(const std::string& releaseNotes, bool forceUpdate) {
    PopupManager::Open(eGamePopups::APP_UPDATE, {releaseNotes, forceUpdate}, {.forceOpen = true});
}

void AppUpdatePopup::InitData() {
    textMain->text = Given<std::string>(0);
    closeButton->SetActive(!Given<bool>(1));
}

void AppUpdatePopup::OnDownload() { OpenStorePage(); }

void AppUpdatePopup::ClosePopup(bool playSound) {
    if (!Given<bool>(1)) BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
