#pragma once

#include <string>
#include <vector>

#include "store/offers/OffersConfig.h"

namespace brisklane {

// Returns the text in the player's language, else in English, else `fallback`.
std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback = {});

// Buys what the offer contains now, even if the document changes before the player has paid.
void BuyOffer(const OfferConfigData& offer);

}  // namespace brisklane
