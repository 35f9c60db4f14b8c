// What the places that show special offers have in common.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "store/offers/OffersConfig.h"

namespace brisklane {

// The first text in the player's language, else the fallback.
std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback = {});

// What a product costs less than the one whose price is struck through, in whole percent. None where the catalogue
// knows no such difference.
std::optional<int> Discount(const OfferPack& pack);
// A text that names a percentage, "60% off" or "-60 %", with the true one.
std::string WithDiscount(std::string text, std::optional<int> percent);

// Starts the purchase of what the offer holds now, even if the document changes meanwhile.
void BuyOffer(const OfferConfigData& offer);

}  // namespace brisklane
