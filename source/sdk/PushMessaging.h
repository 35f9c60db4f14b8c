#pragma once

#include <string>

namespace brisklane {

// The device's push service, which can reach apps that aren't running.
class PushMessaging {
public:
    static PushMessaging& Instance();
    virtual ~PushMessaging() = default;
    // The address for messages to this app on this device, or "" if there is none. Keep it secret: only the publisher's
    // servers may know it.
    virtual std::string DeviceToken() const = 0;
};

}  // namespace brisklane
