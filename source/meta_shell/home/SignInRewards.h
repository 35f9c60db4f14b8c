#pragma once

namespace brisklane {

// Gives the coins for the first sign-in with a service, once the tutorial is over, and shows them.
void ShowFacebookConnectRewardPopup();
void ShowGoogleConnectRewardPopup();
void ShowAppleConnectRewardPopup();
// All that are due at a start, one after the other: what one brings would fly over the message of the next.
void ShowConnectRewardsInTurn();

}  // namespace brisklane
