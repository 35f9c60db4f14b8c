#include "sdk/AdvertisingIdHelper.h"

#include "engine/core/Task.h"
#include "engine/device/Device.h"

namespace brisklane {

void AdvertisingIdHelper::RequestAdvertisingIdentifierAsync(Callback callback) const {
    Note("request");
    Delay(0.2).WhenDone([answer = Answer(), callback = std::move(callback)] {
        if (answer == "failed")
            callback("", false, "The service is missing");
        else if (answer == "limited")
            callback("00000000-0000-0000-0000-000000000000", false, "");
        else
            callback(Device::UniqueId(), true, "");
    });
}

}  // namespace brisklane
