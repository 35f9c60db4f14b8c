#pragma once

#include "engine/scene/Component.h"
#include "game/config/records/TutorialScripts.h"
#include "level_screens/tutorials/Spotlight.h"

namespace brisklane {

class TutorialOverlay;

// A step of a tutorial on the home screens. It has an object of its own until the next step starts.
class FtueStep : public Component {
public:
    virtual void OnStepInit(const FTUEStepData& /*data*/) {}
    // Clears the screen, and starts the next step after `waitTime`.
    void OnStepOver();
    bool IsOver() const { return isOver; }
    void Destroyed() override { spotlight.SwitchOff(); }

protected:
    static TutorialOverlay& Overlay();
    // Lets the hand tap on an object, even while it moves.
    static void PointAt(SceneObject& target, bool flipPointer = false);
    float waitTime = 0;
    Spotlight spotlight;

private:
    bool isOver = false;
};

}  // namespace brisklane
