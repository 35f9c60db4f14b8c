#pragma once

#include <functional>
#include <string>

#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The id by which advert networks know this device, simulated. Answers: "limited", the owner allows no tracking;
// "failed".
class AdvertisingIdHelper : public Simulation, public Singleton<AdvertisingIdHelper> {
public:
    // The error is empty when there is none.
    using Callback =
        std::function<void(const std::string& advertisingId, bool trackingEnabled, const std::string& error)>;

    AdvertisingIdHelper() : Simulation("advertising_id") {}
    // Answers once, later, on the main thread.
    void RequestAdvertisingIdentifierAsync(Callback callback) const;

    const std::string& Id() const;

private:
    mutable std::string id;
};

}  // namespace brisklane
