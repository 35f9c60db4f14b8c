#pragma once

namespace brisklane {

// From the back of the board to its front.
enum DrawOrder {
    orderCell = 0,
    orderHiddenObject = 1,
    // A cell under a block, which leaves gaps at its edge.
    orderCoveredCell = 2,
    orderBlock = 3,
    orderConveyor = 4,
    orderOutline = 6,
    // Thriving and undestroyable cells, and what grows on them.
    orderRegion = 7,
    orderRegionTop = 8,
    orderPortal = 9,
    orderPiece = 10,
    orderObstacle = 20,
    orderWall = 30,
    orderHint = 35,
    orderFlying = 40,
    // On the layer UI, over the dark layer of a lesson: added to the order of what the lesson shows.
    orderLesson = 61,
};

}  // namespace brisklane
