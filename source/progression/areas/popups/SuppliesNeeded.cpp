/*
 * Opens the general one-button popup under its own popup type; the button finds the home screen
 * when it is tapped, not before.
 */
#include "progression/areas/popups/SuppliesNeeded.h"

#include "game/dialogs/OneActionButtonPopup.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/HomeScreen.h"

namespace brisklane {

void OpenSuppliesNeeded() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    const auto play = [] {
        if (HomeScreen::Instance()) HomeScreen::Instance()->Play();
    };
    OneActionButtonPopup::Open({}, play, {}, eGamePopups::SUPPLIES_REQ_POPUP);
}

}  // namespace brisklane
