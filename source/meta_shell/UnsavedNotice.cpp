#include "meta_shell/UnsavedNotice.h"

#include "engine/core/Singleton.h"
#include "engine/data/SavedFiles.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/OneActionButtonPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(UnsavedNotice);

namespace {

const DialogTexts notice{"strNotSaved", "strNotSavedMsg", "strOkay"};

bool told = false;
const OnProcessReset forget([] { told = false; });

bool IsDue() {
    const SavedFiles& files = SavedFiles::Instance();
    // If the progress could not even be read, the player has already been told.
    const bool refused = files.AreAllRead() && !files.AreAllSaved();
    return !std::exchange(told, refused) && refused;
}

}  // namespace

void UnsavedNotice::Update() {
    if (IsDue()) OneActionButtonPopup::Open(notice);
}

void UnsavedNotice::TellBefore(std::function<void()> goOn) {
    if (IsDue())
        OneActionButtonPopup::OpenLocked(notice, std::move(goOn));
    else
        goOn();
}

}  // namespace brisklane
