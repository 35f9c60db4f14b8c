#pragma once

#include "engine/core/Task.h"

namespace brisklane {

// Give the coins for the first sign-in with a service, and show them. Do nothing during the first tutorials.
void ShowFacebookConnectRewardPopup();
void ShowGoogleConnectRewardPopup();
void ShowAppleConnectRewardPopup();
// Gives all rewards that are due when the home screen opens, once the progress is saved online. They are shown one
// after the other, so that coins don't fly over the next message.
engine::Task<> ShowConnectRewardsInTurn();

}  // namespace brisklane
