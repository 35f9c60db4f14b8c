#include "progression/areas/popups/SuppliesNeeded.h"

#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/HomeScreen.h"

namespace brisklane {

void OpenSuppliesNeeded() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PopupManager::Open(eGamePopups::SUPPLIES_REQ_POPUP, {"", "", "", [] {
                                                             if (HomeScreen::Instance()) HomeScreen::Instance()->Play();
                                                             PopupManager::Instance()->PopFromStack();
                                                         }});
}

}  // namespace brisklane
