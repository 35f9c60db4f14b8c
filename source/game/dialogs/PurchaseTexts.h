// Texts and dialogs for everything that is sold for real money.
#pragma once

#include <string>

#include "game/popups/PopupData.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// Returns the price in the player's currency, or "Buy" if the store hasn't sent prices yet.
// `PurchaseService::Initialized` is raised when it has.
std::string PriceText(const std::string& productId);

void ShowPurchaseSuccess();
void ShowPurchaseError(PurchaseFailureReason reason, PopupOptions options);
// Closes the message that a payment still needs approval or confirmation. Call this when the goods have arrived.
void ClosePendingPurchase();

}  // namespace brisklane
