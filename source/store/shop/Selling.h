#pragma once

#include <optional>
#include <string>
#include <vector>

#include "store/offers/OffersConfig.h"

namespace brisklane {

// Returns the text in the player's language, else in English, else `fallback`.
std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback = {});

// Returns the discount on the crossed-out price in whole percent. `std::nullopt` if the catalogue has no higher price.
std::optional<int> Discount(const OfferPack& pack);
// Corrects the percentage in a text such as "60% off" or "-60 %".
std::string WithDiscount(std::string text, std::optional<int> percent);

// Buys what the offer contains now, even if the document changes before the player has paid.
void BuyOffer(const OfferConfigData& offer);

}  // namespace brisklane
