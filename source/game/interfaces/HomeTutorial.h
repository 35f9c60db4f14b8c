#pragma once

#include "engine/core/ServiceInterface.h"
#include "game/config/records/TutorialScripts.h"

namespace brisklane {

// The lessons given on the home screens.
class HomeTutorial : public engine::ServiceInterface<HomeTutorial> {
public:
    // A step holds the screen: the back key only asks whether to quit.
    virtual bool HoldsScreen() { return false; }
    // Whether an optional lesson is still to be given.
    virtual bool CanTeach(eUnforcedFtueEvent /*lesson*/) { return false; }
    // Begins it after so many seconds; false when there is none to give.
    virtual bool Teach(eUnforcedFtueEvent /*lesson*/, double /*delay*/) { return false; }
    // The optional lesson that runs, if any.
    virtual eUnforcedFtueEvent Lesson() { return eUnforcedFtueEvent::None; }
    // Ends the lesson, since what it speaks of is gone.
    virtual void BreakOffLesson() {}
};

}  // namespace brisklane
