#include "meta_shell/UnsavedNotice.h"

#include "engine/data/SavedFiles.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/OneActionButtonPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(UnsavedNotice);

void UnsavedNotice::Update() {
    const SavedFiles& files = SavedFiles::Instance();
    // Who plays on without what can't be read has been told already.
    const bool refused = files.AreAllRead() && !files.AreAllSaved();
    if (!std::exchange(told, refused) && refused)
        OneActionButtonPopup::Open({"strNotSaved", "strNotSavedMsg", "strOkay"});
}

}  // namespace brisklane
