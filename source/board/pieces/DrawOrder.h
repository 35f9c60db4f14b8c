#pragma once

namespace brisklane {

// From the back of the board to its front.
enum DrawOrder {
    orderCell = 0,
    orderHiddenObject = 1,
    orderBlock = 2,
    orderConveyor = 4,
    orderOutline = 6,
    orderPortal = 7,
    orderPiece = 10,
    orderObstacle = 20,
    orderWall = 30,
    orderHint = 35,
    orderFlying = 40,
};

}  // namespace brisklane
