// What all places that sell for money have in common.
#pragma once

#include <string>
#include <vector>

#include "game/config/records/OffersConfig.h"
#include "game/neighbours/Store.h"
#include "game/popups/PopupData.h"

namespace brisklane {

// The price of the player's store, else "Buy".
std::string PriceText(const std::string& productId);

// The first text in the player's language, else the fallback.
std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback = {});

// Starts the purchase of what the offer holds now, even if the document changes meanwhile.
void BuyOffer(const OfferConfigData& offer, Purchases::Callback callback);

void TellBought();
void TellPurchaseFailed(PurchaseFailureReason reason, PopupOptions options);

}  // namespace brisklane
