#include "store/shop/Selling.h"

#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/texts/InLanguage.h"
#include "store/offers/OffersManager.h"

namespace brisklane {

std::string PriceText(const std::string& productId) {
    const std::string price = Purchases::Get().GetProductPriceString(productId);
    return price.empty() ? LanguageManager::Instance().GetTextFromID("strBuy") : price;
}

std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback) {
    const LangKeyValue* text = InLanguage(texts, &LangKeyValue::Language);
    return text ? text->StringList : fallback;
}

void BuyOffer(const OfferConfigData& offer, Purchases::Callback callback) {
    OffersManager::StorePendingPurchase(offer);
    Purchases::Get().OnPurchaseClicked(offer.OfferPacks[0].ProductIDAndroid, std::move(callback), "offer");
}

void TellBought() { TextFeedbackManager::Tell("strPurchaseSuccessfull"); }

void TellPurchaseFailed(PurchaseFailureReason reason, PopupOptions options) {
    if (reason == PurchaseFailureReason::ExistingPurchasePending)
        OneActionButtonPopup::Open({"strDeferredPurchase", "strDeferredPurchaseMsg", "strOkay"}, {}, options);
    else
        OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"}, {}, options);
}

}  // namespace brisklane
