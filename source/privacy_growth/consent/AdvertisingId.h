#pragma once

namespace brisklane {

// Tells analytics and the profile the device's advertising id; one of zeros for whoever withholds it. Again whenever
// the player has changed the consent: an answer that is still under way then counts for nothing.
void PublishAdvertisingId();

}  // namespace brisklane
