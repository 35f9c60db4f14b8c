#pragma once

#include <optional>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "game/BoostType.h"
#include "game/config/records/TutorialScripts.h"
#include "level_screens/tutorials/Spotlight.h"

namespace brisklane {

class TutorialOverlay;

// One step of the lesson in a level. It lives on an object of its own until the next one begins, and says what the
// player may do meanwhile.
class APFtueStep : public Component {
public:
    explicit APFtueStep(eAPStepType type) : StepType(type) {}
    const eAPStepType StepType;

    virtual void OnStepInit(const APFTUEStepData& /*data*/) {}
    void OnStepOver();

    virtual bool CanSwapItems(const Item& /*dragged*/, const Item& /*other*/) const { return false; }
    virtual bool CanTapSquare(const Square& /*square*/) const { return false; }
    virtual bool CanDoubleTapItem(const Item& /*item*/) const { return false; }
    virtual bool CanUseBooster(BoostType /*kind*/) const { return false; }

    // Where a finger goes to do what is asked, in the world: one place for a tap, two for a drag, none while nothing is
    // asked yet.
    virtual std::vector<Vec2> AskedTouch() const { return {}; }
};

// Frees everything until the level is won.
class APFtueWaitForLevelComplete : public APFtueStep {
public:
    APFtueWaitForLevelComplete() : APFtueStep(eAPStepType::WaitForLevelComplete) {}
    bool CanSwapItems(const Item&, const Item&) const override { return true; }
    bool CanTapSquare(const Square&) const override { return true; }
    bool CanDoubleTapItem(const Item&) const override { return true; }
    bool CanUseBooster(BoostType) const override { return true; }
};

// The gardener says a sentence over the darkened board, and what it is about stands out. Once the board can't do any
// more what the step asks for, it gives way to the next one: no lesson holds a player up.
class APFtueNarrationBase : public APFtueStep {
public:
    using APFtueStep::APFtueStep;
    void OnStepInit(const APFTUEStepData& data) override;
    std::vector<Vec2> AskedTouch() const override;
    void Update() override;
    void Destroyed() override;

protected:
    // The board rests, and the step is about to be shown.
    virtual void LookAround(LevelManager& /*level*/) {}
    // Whether the player can do what is asked, on a board at rest.
    virtual bool IsPossible(LevelManager& /*level*/) const { return true; }
    // Shows what the step is about, but for the cells, which are lit anyway.
    virtual void Show(TutorialOverlay& /*overlay*/) {}
    // Where a finger goes, in the world: one place for a tap, two for a drag.
    virtual std::vector<Vec2> Places() const { return {}; }

    void PointAtPlace(TutorialOverlay& overlay) const;

    bool shown = false;
    // Nothing is asked for: a tap anywhere goes on.
    bool onlySpeaks = false;
    std::vector<Coord> cells;  // that the sentence is about
    std::string pointerAnimName;
    float uiDelay = 0;
    Spotlight light;

private:
    Routine Appear(std::string position, std::string textId, float opacity);
    void LightCells(LevelManager& level);

    bool cellsAreLit = false;
};

}  // namespace brisklane
