#pragma once

namespace brisklane {

// From back to front.
enum DrawOrder {
    orderCell = 0,
    orderHiddenObject = 1,
    // Cells under a block. They cover hidden objects, because blocks have gaps at their edges.
    orderCoveredCell = 2,
    orderBlock = 3,
    orderConveyor = 4,
    orderOutline = 6,
    // Regions of vines and rocks, and the images on top of them.
    orderRegion = 7,
    orderRegionTop = 8,
    orderPortal = 9,
    orderPiece = 10,
    orderObstacle = 20,
    orderWall = 30,
    orderHint = 35,
    orderFlying = 40,
    // On the UI layer, above the dark background of a tutorial. Added to the order of highlighted objects.
    orderTutorial = 61,
};

}  // namespace brisklane
