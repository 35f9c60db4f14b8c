#pragma once

namespace brisklane {

// Moves all that the player has for a while along with the device's clock, if somebody has set it. Only an end that was
// lived through is an end: whoever sets the clock neither loses what is left nor gets anything again. To be called
// before such a time is read or begun.
void FollowClock();

}  // namespace brisklane
