#pragma once

#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Belts of cells that carry their pieces on every few moves.
class ConveyorManager {
public:
    explicit ConveyorManager(LevelManager& level) : level(level) {}

    void LoadConveyors();
    // When the cells stand and somebody looks.
    void CreatePictures();
    // A counted move of the player.
    void OnMove();
    bool IsStepPending() const;
    Routine StepConveyors();

private:
    LevelManager& level;
};

}  // namespace brisklane
