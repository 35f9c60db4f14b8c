#pragma once

namespace brisklane {

// Coins for the first sign-in with a service, offered once the tutorial is over.
void ShowFacebookConnectRewardPopup();
void ShowGoogleConnectRewardPopup();
void ShowAppleConnectRewardPopup();

}  // namespace brisklane
