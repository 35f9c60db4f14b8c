#pragma once

namespace brisklane {

// Sends the device's advertising id to analytics, and saves it in the profile. If the player withholds the id, uses one
// of zeros. Call this again when the consent has changed: it ignores replies to earlier calls.
void PublishAdvertisingId();

}  // namespace brisklane
