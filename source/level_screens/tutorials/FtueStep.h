#pragma once

#include "engine/scene/Component.h"
#include "game/config/records/TutorialScripts.h"
#include "level_screens/tutorials/Spotlight.h"

namespace brisklane {

class TutorialOverlay;

// One step of a lesson on the home screens. It lives on an object of its own until the next one begins.
class FtueStep : public Component {
public:
    virtual void OnStepInit(const FTUEStepData& /*data*/) {}
    // The screen is free again, and the next step follows after `waitTime`.
    void OnStepOver();
    bool IsOver() const { return isOver; }
    void Destroyed() override { light.SwitchOff(); }

protected:
    static TutorialOverlay& Overlay();
    float waitTime = 0;
    Spotlight light;

private:
    bool isOver = false;
};

}  // namespace brisklane
