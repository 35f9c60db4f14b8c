#pragma once

#include <string>

namespace brisklane {

// The phone's service that brings messages to apps which don't run.
class PushMessaging {
public:
    // The one of this device: a simulation.
    static PushMessaging& Instance();
    virtual ~PushMessaging() = default;
    // The address of this app on this device: a secret between the maker's services. "" while there is none.
    virtual std::string DeviceToken() const = 0;
};

}  // namespace brisklane
