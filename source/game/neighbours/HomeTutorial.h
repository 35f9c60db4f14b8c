#pragma once

#include "engine/core/Neighbour.h"

namespace brisklane {

// The lessons given on the home screens.
class HomeTutorial : public engine::Neighbour<HomeTutorial> {
public:
    // A step holds the screen: the back key only asks whether to quit.
    virtual bool HoldsScreen() { return false; }
};

}  // namespace brisklane
