// What everybody says who sells for money.
#pragma once

#include <string>

#include "game/popups/PopupData.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// The price of the player's store, else "Buy". PurchaseService::Initialized tells when prices are there.
std::string PriceText(const std::string& productId);

void TellBought();
void TellPurchaseFailed(PurchaseFailureReason reason, PopupOptions options);

}  // namespace brisklane
