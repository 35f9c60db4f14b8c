#pragma once

#include <string>

#include "game/config/records/MiscellaneousData.h"

namespace brisklane {

// Enforces a pause before an offer opens by itself again at the same placement. Saved on this device.
namespace OfferPlacementManager {

void OfferShown(const std::string& offerId, ePlacementForOffer placement);
bool CanShowOffer(const std::string& offerId, ePlacementForOffer placement);
// Ends the offer's pauses.
void OfferExpired(const std::string& offerId);
int CoolDownTimer(ePlacementForOffer placement);  // seconds

}  // namespace OfferPlacementManager

}  // namespace brisklane
