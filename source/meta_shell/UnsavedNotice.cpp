/*
 * Watches each frame whether the progress can be saved, and opens a message when that stops being
 * so. WarnIfUnsaved makes the same check at a moment the caller chooses. Both share one memory of
 * the last state, so whichever notices the change first shows the message.
 */
#include "meta_shell/UnsavedNotice.h"

#include "engine/core/Singleton.h"
#include "engine/data/SavedFiles.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/OneActionButtonPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(UnsavedNotice);

namespace {

const DialogTexts notice{"strNotSaved", "strNotSavedMsg", "strOkay"};

bool wasShown = false;
const OnProcessReset forget([] { wasShown = false; });

bool CheckUnsaved() {
    const SavedFiles& files = SavedFiles::Instance();
    // If the progress could not even be read, the player has already been told.
    const bool isUnsaved = files.AreAllRead() && !files.AreAllSaved();
    // True only on the change from saved to unsaved. The states unsaved, unsaved, saved, unsaved
    // give true, false, false, true.
    return !std::exchange(wasShown, isUnsaved) && isUnsaved;
}

}  // namespace

void UnsavedNotice::Update() {
    if (CheckUnsaved()) OneActionButtonPopup::Open(notice, {}, {.onTopFtue = true, .forceOpen = true});
}

void UnsavedNotice::WarnIfUnsaved(std::function<void()> onDone) {
    if (CheckUnsaved())
        OneActionButtonPopup::OpenLocked(notice, std::move(onDone));
    else
        onDone();
}

}  // namespace brisklane
