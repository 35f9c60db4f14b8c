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

// A step of a tutorial in a level. It has an object of its own until the next step starts, and decides what the player
// may do until then.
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

    // Returns the place to tap, or the start and the end of a drag, in world units. Empty if the step isn't asking for
    // anything yet.
    virtual std::vector<Vec2> RequestedTouch() const { return {}; }
};

// Allows everything until the level is won.
class APFtueWaitForLevelComplete : public APFtueStep {
public:
    APFtueWaitForLevelComplete() : APFtueStep(eAPStepType::WaitForLevelComplete) {}
    bool CanSwapItems(const Item&, const Item&) const override { return true; }
    bool CanTapSquare(const Square&) const override { return true; }
    bool CanDoubleTapItem(const Item&) const override { return true; }
    bool CanUseBooster(BoostType) const override { return true; }
};

// The gardener explains something over the darkened board, and the things that she talks about are highlighted. If the
// board no longer allows what the step asks for, the next step starts, so that players never get stuck.
class APFtueNarrationBase : public APFtueStep {
public:
    using APFtueStep::APFtueStep;
    void OnStepInit(const APFTUEStepData& data) override;
    std::vector<Vec2> RequestedTouch() const override;
    void Update() override;
    void Destroyed() override;

protected:
    // Called once, on a settled board, before the step is shown.
    virtual void AdaptToBoard(LevelManager& /*level*/) {}
    // True if the player can do what the step asks for. Called on a settled board.
    virtual bool IsPossible(LevelManager& /*level*/) const { return true; }
    // Shows everything except the text and the cells, which are shown anyway.
    virtual void Show(TutorialOverlay& /*overlay*/) {}
    // Where the hand points: the place to tap, or the start and the end of a drag, in world units.
    virtual std::vector<Vec2> PointerTargets() const { return {}; }

    void ShowPointer(TutorialOverlay& overlay) const;

    bool shown = false;
    // The step only explains something, and any tap continues.
    bool onlyExplains = false;
    std::vector<Coord> cells;  // cells to highlight
    std::string pointerAnimName;
    float uiDelay = 0;
    Spotlight spotlight;

private:
    Routine Appear(std::string position, std::string textId, float opacity);
    void HighlightCells(LevelManager& level);

    bool areCellsHighlighted = false;
};

}  // namespace brisklane
