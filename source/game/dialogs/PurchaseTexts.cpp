#include "game/dialogs/PurchaseTexts.h"

#include "engine/scene/Scenes.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

constexpr const char* pendingTitle = "strDeferredPurchase";

std::string PriceText(const std::string& productId) {
    const std::string price = Purchases::Get().GetProductPriceString(productId);
    return price.empty() ? LanguageManager::Instance().GetTextFromID("strBuy") : price;
}

void ShowPurchaseSuccess() { TextFeedbackManager::ShowLowToast("strPurchaseSuccessfull"); }

void ShowPurchaseError(PurchaseFailureReason reason, PopupOptions options) {
    if (reason == PurchaseFailureReason::ExistingPurchasePending)
        OneActionButtonPopup::Open({pendingTitle, "strDeferredPurchaseMsg", "strOkay"}, {}, options);
    else
        OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"}, {}, options);
}

void ClosePendingPurchase() {
    for (OneActionButtonPopup* popup : Scenes::FindAll<OneActionButtonPopup>())
        if (popup->titleText->stringID == pendingTitle) popup->ClosePopup(false);
}

}  // namespace brisklane
