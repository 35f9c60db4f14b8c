#pragma once

#include <vector>

#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

// Conveyor belts that carry their pieces to the next cell every few moves.
class ConveyorManager {
public:
    explicit ConveyorManager(LevelManager& level) : level(level) {}

    void LoadConveyors();
    // Call this after creating the cells, and only if the board is rendered.
    void CreateImages();
    void OnMove();
    bool IsStepPending() const;
    Routine StepConveyors();

private:
    // An arrow on the belt. During a step, it moves to the place of the next arrow. Then it jumps back.
    struct Arrow {
        WeakRef<SceneObject> image;
        Vec2 from, to;
        float angle = 0;
        float turn = 0;
    };
    struct Conveyor {
        ConveyorText text;
        int turnsSinceStep = 0;
        std::vector<Arrow> arrows;
    };
    struct Ride {
        WeakRef<Item> item;
        Vec2 from, to;
    };
    bool IsStepPending(const Conveyor& conveyor) const;
    Routine Step(std::size_t number);
    std::vector<Ride> MovePieces(const Conveyor& conveyor);
    // Shows how the piece in the last cell leaves the belt at its end, and enters it again at its start.
    void Reenter(const Conveyor& conveyor, Ride& ride);
    static void Pose(const Conveyor& conveyor, const std::vector<Ride>& rides, float part);

    void CreateBelt(const ConveyorPart& part);
    void CreateArrows(Conveyor& conveyor);
    Cell CellOf(const ConveyorPart& part) const;

    LevelManager& level;
    std::vector<Conveyor> conveyors;
};

}  // namespace brisklane
