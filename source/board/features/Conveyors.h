#pragma once

#include <vector>

#include "board/level_text/FeatureTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

// Belts of cells that carry their pieces on every few moves.
class ConveyorManager {
public:
    explicit ConveyorManager(LevelManager& level) : level(level) {}

    void LoadConveyors();
    // Called once the cells stand and somebody can see the board.
    void CreatePictures();
    // The player has made a move, which counts for the belts.
    void OnMove();
    bool IsStepPending() const;
    // All belts that are due move on by a cell.
    Routine StepConveyors();

private:
    // An arrow on the belt rides from its place to the next one's, and is back when the step ends.
    struct Arrow {
        WeakRef<SceneObject> picture;
        Vec2 from, to;
        float angle = 0;
        float turn = 0;
    };
    struct Conveyor {
        ConveyorText text;
        int turnsSinceStep = 0;
        std::vector<Arrow> arrows;
    };
    // A piece on its way to the next cell.
    struct Ride {
        WeakRef<Item> item;
        Vec2 from, to;
    };
    bool IsStepPending(const Conveyor& conveyor) const;
    Routine Step(std::size_t number);
    std::vector<Ride> MovePieces(const Conveyor& conveyor);
    // The piece on the last cell leaves the belt at its end and comes in again at its start.
    void Reenter(const Conveyor& conveyor, Ride& ride);
    static void Pose(const Conveyor& conveyor, const std::vector<Ride>& rides, float part);

    void CreateBelt(const ConveyorPart& part);
    void CreateArrows(Conveyor& conveyor);
    Cell CellOf(const ConveyorPart& part) const;

    LevelManager& level;
    std::vector<Conveyor> conveyors;
};

}  // namespace brisklane
