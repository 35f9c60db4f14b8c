#pragma once

#include <string>

#include "engine/core/Task.h"
#include "foundation/logging/Log.h"
#include "game/neighbours/Adverts.h"

namespace brisklane {

// Shows an advert of the mediation. Done once it has left the screen, or could not come there; never inside a call.
Task<AdvertResult> PlayAdvert(AdUnitTypes unit, std::string placement, Log logger);

}  // namespace brisklane
