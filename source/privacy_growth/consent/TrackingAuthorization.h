#pragma once

#include "sdk/TrackingPrompt.h"

namespace brisklane {

// Makes the device ask the player about tracking, and reports the answer. Throws `NotAllowedException` for children.
Task<ATTrackingManagerAuthorizationStatus> RequestATTrackingAuthorization(std::stop_token stop);

}  // namespace brisklane
