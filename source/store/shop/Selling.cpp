#include "store/shop/Selling.h"

#include <cstdlib>

#include "game/config/records/StoreIAPData.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/interfaces/Store.h"
#include "game/texts/InLanguage.h"
#include "store/offers/OffersManager.h"
#include "store/purchases/Goods.h"

namespace brisklane {

namespace {

// Returns the price in dollars, or 0 if the catalogue doesn't have the product.
double Dollars(const std::string& productId) {
    const StoreIAPItem* item = FindInCatalogue(productId);
    std::string price = item ? item->DefaultPrice : "";
    std::erase_if(price, [](char sign) { return sign == '$' || sign == ','; });
    return std::strtod(price.c_str(), nullptr);
}

}  // namespace

std::string TextOf(const std::vector<LangKeyValue>& texts, std::string fallback) {
    const LangKeyValue* text = InLanguage(texts, &LangKeyValue::Language);
    return text ? text->StringList : fallback;
}

std::optional<int> Discount(const OfferPack& pack) {
    const double price = Dollars(pack.ProductIDAndroid), before = Dollars(pack.StrikeProductIDAndroid);
    if (price <= 0 || before <= price) return std::nullopt;
    return static_cast<int>(100 * (1 - price / before));
}

std::string WithDiscount(std::string text, std::optional<int> percent) {
    constexpr std::string_view digits = "0123456789";
    const std::size_t sign = text.find('%');
    const std::size_t last = sign == std::string::npos ? sign : text.find_last_of(digits, sign);
    if (!percent || last == std::string::npos) return text;
    const std::size_t before = text.find_last_not_of(digits, last);
    const std::size_t first = before == std::string::npos ? 0 : before + 1;
    return text.replace(first, last + 1 - first, std::to_string(*percent));
}

void BuyOffer(const OfferConfigData& offer) {
    const OfferPack& pack = offer.OfferPacks[0];
    Purchases::Get().OnPurchaseClicked(
        {.ProductId = pack.ProductIDAndroid, .SaleId = offer.Id, .Reward = pack.PackItems, .Placement = "offer"},
        [](const PurchaseOutcome& outcome) {
            if (outcome.bought) return ShowPurchaseSuccess();
            ShowPurchaseError(outcome.reason, {.forceOpen = true});
        });
}

}  // namespace brisklane
