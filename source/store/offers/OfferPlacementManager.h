#pragma once

#include <string>

#include "game/config/records/MiscellaneousData.h"

namespace brisklane {

// An offer that came up by itself rests there for a while before it does so again. Kept on the device.
namespace OfferPlacementManager {

void OfferShown(const std::string& offerId, ePlacementForOffer placement);
bool CanShowOffer(const std::string& offerId, ePlacementForOffer placement);
// It need not rest any more.
void OfferExpired(const std::string& offerId);
int CoolDownTimer(ePlacementForOffer placement);  // seconds

}  // namespace OfferPlacementManager

}  // namespace brisklane
