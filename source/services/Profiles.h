#pragma once

#include "services/frame/Router.h"

namespace services {

// Each player's saved game, as one text that only the game understands.
class Profiles {
public:
    Profiles(Store& store, Router& router);
};

}  // namespace services
