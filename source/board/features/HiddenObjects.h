#pragma once

#include "board/goals/HoldsGoals.h"
#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

// Things that lie below the blocks until all of their cells are clear.
class HiddenObjectManager : public HoldsGoals {
public:
    explicit HiddenObjectManager(LevelManager& level) : level(level) {}

    void LoadHiddenObjects();
    void CreatePictures();
    // True when this call uncovered one.
    bool CheckIfHiddenObjectsRevealed();
    bool HasHiddenObjectBelow(const Square& square) const;
    bool HasPendingTarget(const Square& square, TargetType type) const override {
        return type == TargetType::HIDDEN_OBJECT && HasHiddenObjectBelow(square);
    }
    float GetPartialCompletion(TargetType type) const override;

private:
    struct HiddenObject {
        HiddenObjectText text;
        WeakRef<SceneObject> picture;
    };
    // Column by column. Holes of the board hide nothing.
    std::vector<Square*> SquaresOf(const HiddenObject& object) const;
    Vec2 MiddleOf(const HiddenObject& object) const;
    void Reveal(const HiddenObject& object);

    LevelManager& level;
    // Those still hidden.
    std::vector<HiddenObject> hiddenObjects;
};

}  // namespace brisklane
