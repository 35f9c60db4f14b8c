#pragma once

#include "game/GamePopups.h"
#include "level_screens/tutorials/FtueStep.h"

namespace brisklane {

class BasePopup;

// The gardener says a sentence, perhaps about something on the screen. A tap goes on.
class FtueNarration : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    WeakRef<Label> typed;  // one letter a frame
};

// The hand points at a button or a toggle until it is tapped. One that does not come, or goes, holds nobody up. While a
// popup or a talk lies over it, that comes first.
class FtueOnButtonClick : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    void Find();
    void Show();
    void Conceal();

    std::string targetName;
    WeakRef<SceneObject> objToSelect;
    bool shown = false;
    float darkLayerOpacity = 0;
    bool flipPointer = false;
    float missedFor = 0;  // seconds
};

class FtueWaitForClose : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;

private:
    Routine WaitForClose(eGamePopups popup);
};

// Gives a popup the time to open.
class FtueWaitForOpen : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
};

// What follows in a single lesson speaks of the popup that opens meanwhile: who closes that has heard enough.
class FtueWait : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    bool hasOpened = false;
    WeakRef<BasePopup> subject;
};

// Waits until nobody talks any more.
class FtueWaitForNarrationComplete : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;

private:
    Routine WaitForSilence();
};

class FtueGetName : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Destroyed() override;
};

// Stays until the home screens go. The won level ends the stage.
class FtueLevelComplete : public FtueStep {};

}  // namespace brisklane
