#pragma once

#include "engine/core/ServiceInterface.h"
#include "game/config/records/TutorialScripts.h"

namespace brisklane {

class HomeTutorial : public engine::ServiceInterface<HomeTutorial> {
public:
    // True while a tutorial step blocks the screen. The back key then only asks whether to quit.
    virtual bool BlocksScreen() { return false; }
    // True if this optional tutorial can start now. False if the player has already seen it.
    virtual bool CanStartTutorial(eUnforcedFtueEvent /*tutorial*/) { return false; }
    // Starts an optional tutorial after `delay` seconds. If a popup is on top now, it must still be on top then.
    // Returns `false` if there is nothing to show.
    virtual bool StartTutorial(eUnforcedFtueEvent /*tutorial*/, double /*delay*/) { return false; }
    // The optional tutorial that is running, or None.
    virtual eUnforcedFtueEvent CurrentTutorial() { return eUnforcedFtueEvent::None; }
    // Stops the tutorial. Call this if the object that it explains no longer exists.
    virtual void StopTutorial() {}
};

}  // namespace brisklane
