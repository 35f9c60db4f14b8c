#pragma once

#include "level_screens/tutorials/APFtueStep.h"
#include "level_screens/tutorials/TutorialSubject.h"

namespace brisklane {

// Explains something. Any tap continues.
class APFtueNarrationWithPoint : public APFtueNarrationBase {
public:
    APFtueNarrationWithPoint() : APFtueNarrationBase(eAPStepType::NarrationWithPoint) { onlyExplains = true; }
    void OnStepInit(const APFTUEStepData& data) override;

private:
    void AdaptToBoard(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> PointerTargets() const override;

    TutorialSubject pointedAt;
    TutorialSubject explained;
};

// Asks the player to use a tool on a cell.
class APFtueNarrationWithTap : public APFtueNarrationBase {
public:
    APFtueNarrationWithTap() : APFtueNarrationBase(eAPStepType::NarrationWithTap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanTapSquare(const Square& square) const override;

private:
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override { ShowPointer(overlay); }
    std::vector<Vec2> PointerTargets() const override;
};

// Asks the player to fire a power-up by a double tap.
class APFtueNarrationWithDoubleTap : public APFtueNarrationBase {
public:
    APFtueNarrationWithDoubleTap() : APFtueNarrationBase(eAPStepType::NarrationWithDoubleTap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanDoubleTapItem(const Item& item) const override;

private:
    void AdaptToBoard(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override { ShowPointer(overlay); }
    std::vector<Vec2> PointerTargets() const override;
};

// Asks the player to swap two pieces, in either direction. The script can also name things that the match must reach.
// If the board has no such move, the gardener only explains these things.
class APFtueNarrationWithSwap : public APFtueNarrationBase {
public:
    APFtueNarrationWithSwap() : APFtueNarrationBase(eAPStepType::NarrationWithSwap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanSwapItems(const Item& dragged, const Item& other) const override;

private:
    void AdaptToBoard(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> PointerTargets() const override;

    std::vector<std::string> things;  // things for the match to reach; empty if the script gives cells
    Coord swapFrom;
    Coord swapTo;
};

// Asks the player to select a tool. The tool is free in this level.
class APFtueNarrationWithPowerupSelect : public APFtueNarrationBase {
public:
    APFtueNarrationWithPowerupSelect() : APFtueNarrationBase(eAPStepType::NarrationWithPowerupSelect) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanUseBooster(BoostType kind) const override { return kind == boostType; }

private:
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> PointerTargets() const override;

    BoostType boostType = BoostType::None;
};

}  // namespace brisklane
