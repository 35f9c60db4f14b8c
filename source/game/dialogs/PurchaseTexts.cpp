/*
 * Turns the state of a purchase into what the player reads: a price label, a success message or an
 * error popup. ShowPurchaseError and ClosePendingPurchase share two message ids, by which a popup
 * opened earlier is found again once the goods arrive.
 */
#include "game/dialogs/PurchaseTexts.h"

#include "engine/scene/Scenes.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

// Messages about purchases whose goods may still arrive.
constexpr const char* needsApproval = "strDeferredPurchaseMsg";
constexpr const char* isUnconfirmed = "strIapUnconfirmed";

std::string PriceText(const std::string& productId) {
    const std::string price = Purchases::Get().GetProductPriceString(productId);
    return price.empty() ? LanguageManager::Instance().GetTextFromID("strBuy") : price;
}

void ShowPurchaseSuccess() { TextFeedbackManager::Celebrate("strPurchaseSuccessfull"); }

void ShowPurchaseError(PurchaseFailureReason reason, PopupOptions options) {
    using enum PurchaseFailureReason;
    // For example, DuplicateTransaction shows isUnconfirmed, which ClosePendingPurchase can close
    // later, while PurchasingUnavailable reaches the last branch, whose popup it leaves open.
    if (reason == ExistingPurchasePending)
        OneActionButtonPopup::Open({"strDeferredPurchase", needsApproval, "strOkay"}, {}, options);
    else if (reason == Unknown || reason == SignatureInvalid || reason == DuplicateTransaction)
        OneActionButtonPopup::Open({"strFailed", isUnconfirmed, "strOkay"}, {}, options);
    else
        OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"}, {}, options);
}

void ClosePendingPurchase() {
    for (OneActionButtonPopup* popup : Scenes::FindAll<OneActionButtonPopup>()) {
        const std::string& message = popup->messageText->stringID;
        // Other dialogs use the same popup class, so the message id decides which ones to close.
        if (message == needsApproval || message == isUnconfirmed) popup->ClosePopup(false);
    }
}

}  // namespace brisklane
