#pragma once

#include <boost/describe/enum.hpp>
#include <stop_token>

#include "engine/core/Event.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// What the phone knows of the player's will; names and numbers are its own.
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

// Some phones ask the player themselves whether an app may recognise them in others, and only once.
class TrackingPrompt {
public:
    using Status = ATTrackingManagerAuthorizationStatus;

    // The one of this device: a simulation.
    static TrackingPrompt& Instance();
    virtual ~TrackingPrompt() = default;

    virtual bool Exists() const = 0;
    virtual Status CurrentStatus() const = 0;
    // Asks a player who has not answered yet.
    virtual Task<Status> RequestAuthorization(std::stop_token stop) = 0;

    // --- the player is asked, and has answered
    Event<> OnUserInputShow;
    Event<Status> OnUserInputReceived;
};

}  // namespace brisklane
