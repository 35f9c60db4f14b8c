// Facts about the player that third-party SDKs may know.
#pragma once

#include <string>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

class PlayerAge : public engine::ServiceInterface<PlayerAge> {
public:
    // Returns the age in whole years, or -1 if the player hasn't entered it. The default is 0, so that the player is
    // treated as a child.
    virtual engine::Task<int> CalculatedAge() { return engine::FinishedTask(0); }
};

class BackendFacade : public engine::ServiceInterface<BackendFacade> {
public:
    // The id of the player's account. Empty if the player is signed out.
    virtual std::string UserId() { return {}; }
    virtual bool AreAdsEnabled() { return true; }
    // True if the device has reported low memory since the game was started.
    virtual bool HasLowMemory() { return false; }
};

}  // namespace brisklane
