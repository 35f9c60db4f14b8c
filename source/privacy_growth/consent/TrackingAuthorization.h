#pragma once

#include "sdk/TrackingPrompt.h"

namespace brisklane {

// Has the phone ask the player about tracking, and reports what is said. Throws NotAllowedException for a child.
Task<ATTrackingManagerAuthorizationStatus> RequestATTrackingAuthorization(std::stop_token stop);

}  // namespace brisklane
