#pragma once

#include "foundation/logging/Log.h"
#include "store/adverts/library/AdConfiguration.h"

namespace brisklane {

struct AdUserData;

// Tells the advert mediation and its networks who plays, with the protection that a child or a refused consent asks
// for, and starts it. Throws without an app key.
void StartMediation(const AdConfiguration& configuration, const AdUserData& user, const Log& logger);

}  // namespace brisklane
