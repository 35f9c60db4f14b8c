#pragma once

#include <boost/describe/enum.hpp>
#include <stop_token>

#include "engine/core/Event.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The player's choice about tracking. Names and numbers are those of the SDK.
enum class ATTrackingManagerAuthorizationStatus {
    ATTrackingManagerAuthorizationStatusNotDetermined = 0,
    ATTrackingManagerAuthorizationStatusRestricted = 1,
    ATTrackingManagerAuthorizationStatusDenied = 2,
    ATTrackingManagerAuthorizationStatusAuthorized = 3,
    ATTrackingManagerAuthorizationNotSupported = 99999,
};
BOOST_DESCRIBE_ENUM(ATTrackingManagerAuthorizationStatus, ATTrackingManagerAuthorizationStatusNotDetermined,
                    ATTrackingManagerAuthorizationStatusRestricted, ATTrackingManagerAuthorizationStatusDenied,
                    ATTrackingManagerAuthorizationStatusAuthorized, ATTrackingManagerAuthorizationNotSupported)

// The prompt of some devices that asks players whether an app may track them across other apps. It's shown only once.
class TrackingPrompt {
public:
    using Status = ATTrackingManagerAuthorizationStatus;

    static TrackingPrompt& Instance();
    virtual ~TrackingPrompt() = default;

    virtual bool Exists() const = 0;
    virtual Status CurrentStatus() const = 0;
    // Shows the prompt if the player hasn't made a choice yet.
    virtual Task<Status> RequestAuthorization(std::stop_token stop) = 0;

    // --- raised when the prompt is shown, and when the player has made a choice
    Event<> OnUserInputShow;
    Event<Status> OnUserInputReceived;
};

}  // namespace brisklane
