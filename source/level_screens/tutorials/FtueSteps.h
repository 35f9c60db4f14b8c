#pragma once

#include "game/GamePopups.h"
#include "level_screens/tutorials/FtueStep.h"

namespace brisklane {

class BasePopup;

// The gardener says something, and can highlight an object on the screen. Any tap continues. If the step offers
// buttons, the hand points to the first one, and the player can press them.
class FtueNarration : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    void OfferButtons(const std::string& name);

    WeakRef<Label> typed;  // appears letter by letter, one per frame
};

// The hand points at a button or a toggle until the player taps it. If the button is missing or disabled for too long,
// the next step starts. If a popup or a dialogue covers the button, the step waits for its end.
class FtueOnButtonClick : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    void Find();
    void Show();
    void Hide();

    std::string targetName;
    WeakRef<SceneObject> objToSelect;
    bool shown = false;
    float darkLayerOpacity = 0;
    bool flipPointer = false;
    float missingTime = 0;  // seconds without a usable button
};

class FtueWaitForClose : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;

private:
    Routine WaitForClose(eGamePopups popup);
};

// Waits a fixed time for a popup to open.
class FtueWaitForOpen : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
};

// Waits a fixed time while a popup opens. The next steps of a single tutorial explain that popup, so closing it ends
// the tutorial.
class FtueWait : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Update() override;

private:
    bool hasOpened = false;
    WeakRef<BasePopup> subject;
};

class FtueWaitForNarrationComplete : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;

private:
    Routine WaitForDialogue();
};

class FtueGetName : public FtueStep {
public:
    void OnStepInit(const FTUEStepData& data) override;
    void Destroyed() override;
};

// Lasts until the home screens are unloaded. Winning the level ends the stage.
class FtueLevelComplete : public FtueStep {};

}  // namespace brisklane
