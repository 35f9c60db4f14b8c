#pragma once

namespace brisklane {

// Gives the coins for the first sign-in with a service, once the tutorial is over, and shows them.
void ShowFacebookConnectRewardPopup();
void ShowGoogleConnectRewardPopup();
void ShowAppleConnectRewardPopup();

}  // namespace brisklane
