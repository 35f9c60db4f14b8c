#pragma once

namespace brisklane {

// Sends the device's advertising id to analytics, and saves it in the profile. If the id is withheld, sends zeros
// instead. Call this again when the consent has changed; replies to earlier calls are ignored.
void PublishAdvertisingId();

}  // namespace brisklane
