/*
 * Picks a text by language, and turns an offer into a purchase order whose outcome is shown to the
 * player.
 */
#include "store/shop/Selling.h"

#include "game/dialogs/PurchaseTexts.h"
#include "game/interfaces/Store.h"
#include "game/texts/InLanguage.h"

namespace brisklane {

std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback) {
    const LangKeyValue* text = InLanguage(texts, &LangKeyValue::Language);
    return text ? text->StringList : fallback;
}

void BuyOffer(const OfferConfigData& offer) {
    // Only the first pack is sold, and it is read without a check, so an offer must have at least
    // one.
    const OfferPack& pack = offer.OfferPacks[0];
    Purchases::Get().OnPurchaseClicked(
        {.ProductId = pack.ProductIDAndroid, .SaleId = offer.Id, .Reward = pack.PackItems, .Placement = "offer"},
        [](const PurchaseOutcome& outcome) {
            if (outcome.bought) return ShowPurchaseSuccess();
            ShowPurchaseError(outcome.reason, {.forceOpen = true});
        });
}

}  // namespace brisklane
