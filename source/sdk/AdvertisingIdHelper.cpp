#include "sdk/AdvertisingIdHelper.h"

#include "engine/core/Task.h"
#include "engine/device/Device.h"
#include "sdk/TrackingPrompt.h"

namespace brisklane {

namespace {

// Where the phone asks about tracking, it keeps the id to itself until the player allows that.
bool MayTrack() {
    using enum ATTrackingManagerAuthorizationStatus;
    const TrackingPrompt& prompt = TrackingPrompt::Instance();
    return !prompt.Exists() || prompt.CurrentStatus() == ATTrackingManagerAuthorizationStatusAuthorized;
}

}  // namespace

void AdvertisingIdHelper::RequestAdvertisingIdentifierAsync(Callback callback) const {
    Note("request");
    Delay(0.2).WhenDone([answer = Answer(), callback = std::move(callback)] {
        if (answer == "failed")
            callback("", false, "The service is missing");
        else if (answer == "limited" || !MayTrack())
            callback("00000000-0000-0000-0000-000000000000", false, "");
        else
            callback(Device::UniqueId(), true, "");
    });
}

}  // namespace brisklane
