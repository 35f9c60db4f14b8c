/*
 * Shows release notes with a button to the store, and stays open if the update is forced. Open
 * packs both values into one Contents record. InitData and ClosePopup each unpack it again, so the
 * popup keeps no flag of its own.
 */
#include "meta_shell/dialogs/AppUpdatePopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/dialogs/StorePage.h"

namespace brisklane {

DESCRIBE_COMPONENT(AppUpdatePopup);

namespace {

struct Contents {
    std::string releaseNotes;
    bool forceUpdate = false;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (releaseNotes, forceUpdate))

}  // namespace

void AppUpdatePopup::Open(const std::string& releaseNotes, bool forceUpdate) {
    PopupManager::Open(eGamePopups::APP_UPDATE, PackArguments(Contents{releaseNotes, forceUpdate}),
                       {.forceOpen = true});
}

void AppUpdatePopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    textMain->text = given.releaseNotes;
    closeButton->SetActive(!given.forceUpdate);
    updateButton->SetActive(HasStorePage());
}

void AppUpdatePopup::OnDownload() { OpenStorePage(); }

// Hiding the button covers only one way out. A forced update also drops the request here, whoever
// makes it.
void AppUpdatePopup::ClosePopup(bool playSound) {
    if (!UnpackArguments<Contents>().forceUpdate) BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
