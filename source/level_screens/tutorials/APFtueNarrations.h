#pragma once

#include "level_screens/tutorials/APFtueStep.h"
#include "level_screens/tutorials/LessonSubject.h"

namespace brisklane {

// Explains something. A tap anywhere goes on.
class APFtueNarrationWithPoint : public APFtueNarrationBase {
public:
    APFtueNarrationWithPoint() : APFtueNarrationBase(eAPStepType::NarrationWithPoint) { onlySpeaks = true; }
    void OnStepInit(const APFTUEStepData& data) override;

private:
    void LookAround(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> Places() const override;

    LessonSubject pointedAt;
    LessonSubject spokenOf;
};

// A tool is used on a cell.
class APFtueNarrationWithTap : public APFtueNarrationBase {
public:
    APFtueNarrationWithTap() : APFtueNarrationBase(eAPStepType::NarrationWithTap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanTapSquare(const Square& square) const override;

private:
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override { PointAtPlace(overlay); }
    std::vector<Vec2> Places() const override;
};

// A power-up is fired where it stands.
class APFtueNarrationWithDoubleTap : public APFtueNarrationBase {
public:
    APFtueNarrationWithDoubleTap() : APFtueNarrationBase(eAPStepType::NarrationWithDoubleTap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanDoubleTapItem(const Item& item) const override;

private:
    void LookAround(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override { PointAtPlace(overlay); }
    std::vector<Vec2> Places() const override;
};

// Two pieces change places, in either direction. In place of them the script may name what a match is to reach; where
// the board has no such move, the gardener only speaks of it.
class APFtueNarrationWithSwap : public APFtueNarrationBase {
public:
    APFtueNarrationWithSwap() : APFtueNarrationBase(eAPStepType::NarrationWithSwap) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanSwapItems(const Item& dragged, const Item& other) const override;

private:
    void LookAround(LevelManager& level) override;
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> Places() const override;

    std::vector<std::string> things;  // that a match is to reach, in place of given cells
    Coord swapFrom;
    Coord swapTo;
};

// A tool is taken up. The lesson hands it out.
class APFtueNarrationWithPowerupSelect : public APFtueNarrationBase {
public:
    APFtueNarrationWithPowerupSelect() : APFtueNarrationBase(eAPStepType::NarrationWithPowerupSelect) {}
    void OnStepInit(const APFTUEStepData& data) override;
    bool CanUseBooster(BoostType kind) const override { return kind == boostType; }

private:
    bool IsPossible(LevelManager& level) const override;
    void Show(TutorialOverlay& overlay) override;
    std::vector<Vec2> Places() const override;

    BoostType boostType = BoostType::None;
};

}  // namespace brisklane
