#pragma once

#include <functional>
#include <string>

#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulated advertising id of this device. Simulated replies: "limited" (the user doesn't allow tracking) and
// "failed".
class AdvertisingIdHelper : public Simulation, public Singleton<AdvertisingIdHelper> {
public:
    // `error` is empty on success.
    using Callback =
        std::function<void(const std::string& advertisingId, bool trackingEnabled, const std::string& error)>;

    AdvertisingIdHelper() : Simulation("advertising_id") {}
    // Calls `callback` once, later, on the main thread.
    void RequestAdvertisingIdentifierAsync(Callback callback) const;

    const std::string& Id() const;

private:
    mutable std::string id;
};

}  // namespace brisklane
