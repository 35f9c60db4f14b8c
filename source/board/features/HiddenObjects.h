#pragma once

#include "board/goals/GoalItemHolder.h"
#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

class HiddenObjectManager : public GoalItemHolder {
public:
    explicit HiddenObjectManager(LevelManager& level) : level(level) {}

    void LoadHiddenObjects();
    void CreateImages();
    // Reveals all objects whose cells are clear. Returns true if there were any.
    bool CheckIfHiddenObjectsRevealed();
    bool HasHiddenObjectBelow(const Square& square) const;
    // Returns the objects that haven't been revealed yet.
    std::vector<HiddenObjectText> Remaining() const;
    bool HasPendingTarget(const Square& square, TargetType type) const override {
        return type == TargetType::HIDDEN_OBJECT && HasHiddenObjectBelow(square);
    }
    float GetPartialCompletion(TargetType type) const override;

private:
    struct HiddenObject {
        HiddenObjectText text;
        WeakRef<SceneObject> image;
    };
    std::vector<Square*> SquaresOf(const HiddenObject& object) const;
    Vec2 MiddleOf(const HiddenObject& object) const;
    void Reveal(const HiddenObject& object);

    LevelManager& level;
    std::vector<HiddenObject> hiddenObjects;
};

}  // namespace brisklane
