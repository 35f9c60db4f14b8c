/*
 * Turns a store order into goods for the player. `Completed` fills in what an order lacks from the
 * catalogue and the current sale documents, and `GrantGoods` then hands over the contents and
 * tells offers and street sales about it. The pack type in the catalogue decides the path: a
 * season pass is activated, while other packs give a reward. The document checks log products that
 * couldn't be sold properly.
 */
#include "store/purchases/Goods.h"

#include <algorithm>
#include <fmt/core.h>
#include <map>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Suggest.h"
#include "engine/data/RemoteContent.h"
#include "game/config/DocumentErrors.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/StoreIAPData.h"
#include "game/profile/DeliveredOrders.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassSale.h"
#include "sdk/SimulatedStore.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersManager.h"
#include "store/street_sale/StreetSaleManager.h"

namespace brisklane {
namespace {

// Uses the first offer or street sale tier that sells the product. If it isn't sold any more, uses the catalogue.
void CompleteOffer(PurchaseOrder& order, const StoreIAPItem& item) {
    LogWarning("No record of the order for {}, using the current documents", order.ProductId);
    // The SaleId must become the offer's Id, because `OnPurchased` later uses it to find the offer
    // and end its sale.
    for (const OfferConfigData& offer : offersConfig->OffersList) {
        if (offer.OfferPacks.empty() || offer.OfferPacks[0].ProductIDAndroid != order.ProductId) continue;
        order.SaleId = offer.Id;
        order.Reward = offer.OfferPacks[0].PackItems;
        return;
    }
    for (const StreetSale& row : streetSaleConfig->StreetSale) {
        // Checks all tiers of a row, and the first row with a match wins.
        const auto tier = std::ranges::find(row.Data, order.ProductId, &StreetSaleData::SaleProductIDAndroid);
        if (tier == row.Data.end()) continue;
        order.SaleId = "street_sale_" + row.TargetType;
        order.Reward = tier->Reward;
        return;
    }
    // The SaleId stays as it was, since no running sale has to be ended.
    order.Reward = item.ComboRewardData;
}

// Doesn't give the pass of a past season again if it comes from other progress, because the player has used it there.
void ActivatePass(PurchaseOrder& order, bool isTransferred) {
    BattlePassManager& pass = BattlePassManager::Instance();
    const std::string season = pass.EventId();
    // Compares the ids as text, so season ids must sort by age: "10" would count as older than
    // "9". An order without a season isn't held back.
    if (isTransferred && !order.SaleId.empty() && order.SaleId < season) return;
    // An order that names another season is moved to the present one, and the caller sees the
    // change in its order.
    order.SaleId = season;
    if (DeliveredOrders::BelongsToOthers(order.TransactionId))
        pass.RestorePremiumPass();
    else
        pass.ActivatePremiumPass(order.TransactionId);
}

const DocumentCheck check("CORVANE_PASS_CONFIG", [] {
    // The pass is recognized by its pack type in the catalogue. Without an entry, `GrantGoods`
    // would treat the order as an ordinary pack and, finding no reward, give nothing.
    for (const std::string& product : {corvanePassConfig->TopTierIAPAndroid, corvanePassConfig->RestTierIAPAndroid})
        if (!FindInCatalogue(product)) LogWarning("{}", DescribeMissingProduct(product));
});

// Offers, street sales and the season pass have their contents in other documents.
const DocumentCheck contents("STORE_IAP_CONFIG", [] {
    // Must outlive `sold`, which only holds views of these ids.
    const std::map<std::string, double> prices = SimulatedStore::Prices();
    std::vector<std::string_view> sold;
    for (const auto& [id, price] : prices) sold.push_back(id);
    std::set<std::string> ids;
    for (const StoreIAPItem& item : LoadedGameConfigurations::Instance().storeIAPConfig->IAPItemsList) {
        if (!item.AddressableKey.empty() && !RemoteContent::Contains(item.AddressableKey, ".png"))
            CheckImage(item.AddressableKey);
        // `insert` reports false for an id that is already there. Lookups return the first
        // product, so the second could never be sold.
        if (!ids.insert(item.ProductIDAndroid).second) LogWarning("there are two products {}", item.ProductIDAndroid);
        if (!prices.contains(item.ProductIDAndroid))
            LogWarning("phone/prices.json has no price for {}; {}", item.ProductIDAndroid,
                       Suggest(item.ProductIDAndroid, sold));
        if (item.PackType != eStoreIAPItemType::OFFER_PACK && item.PackType != eStoreIAPItemType::BATTLE_PASS_PACK &&
            RewardItems(OrderOf(item).Reward).empty())
            LogWarning("{}: players would pay for an empty pack", item.ProductIDAndroid);
    }
});

}  // namespace

// The pointer leads into the loaded catalogue, so don't keep it beyond the life of that document.
// Returns `nullptr` for an unknown product or while there is no catalogue.
const StoreIAPItem* FindInCatalogue(const std::string& productId) {
    const auto& catalogue = LoadedGameConfigurations::Instance().storeIAPConfig;
    if (!catalogue) return nullptr;
    const auto found = std::ranges::find(catalogue->IAPItemsList, productId, &StoreIAPItem::ProductIDAndroid);
    return found == catalogue->IAPItemsList.end() ? nullptr : &*found;
}

std::string DescribeMissingProduct(const std::string& productId) {
    std::vector<std::string_view> ids;
    for (const StoreIAPItem& item : LoadedGameConfigurations::Instance().storeIAPConfig->IAPItemsList)
        ids.push_back(item.ProductIDAndroid);
    return fmt::format("the catalogue has no product {}; {}", productId, Suggest(productId, ids));
}

// Only a combo pack has a mixed reward. Other packs give coins, from the first entry alone: a
// Quantity of 500 becomes a CoinReward of 500. Without entries the reward stays empty.
PurchaseOrder OrderOf(const StoreIAPItem& pack) {
    PurchaseOrder order{.ProductId = pack.ProductIDAndroid, .SaleId = pack.InternalProductId};
    if (pack.PackType == eStoreIAPItemType::COMBO_PACK)
        order.Reward = pack.ComboRewardData;
    else if (!pack.ItemContent.empty())
        order.Reward.CoinReward = pack.ItemContent[0].Quantity;
    return order;
}

PurchaseOrder Completed(PurchaseOrder order) {
    const StoreIAPItem* item = FindInCatalogue(order.ProductId);
    // An unknown product leaves the order untouched. `GrantGoods` can still deliver it if the
    // reward was recorded.
    if (!item) return order;
    // A recorded price is kept, because the catalogue may have changed since the purchase.
    if (order.Price.empty()) order.Price = item->DefaultPrice;
    if (item->PackType == eStoreIAPItemType::BATTLE_PASS_PACK) {
        // A pass has no reward to fill in, only the season it is for.
        if (order.SaleId.empty()) order.SaleId = BattlePassManager::Instance().EventId();
    } else if (!RewardItems(order.Reward).empty()) {
        // Recorded contents take precedence over the documents, so the player gets what was
        // ordered even if the offer has changed since.
        return order;
    } else if (item->PackType == eStoreIAPItemType::OFFER_PACK) {
        CompleteOffer(order, *item);
    } else if (item->PackType != eStoreIAPItemType::NONE) {
        const PurchaseOrder pack = OrderOf(*item);
        order.SaleId = pack.SaleId;
        order.Reward = pack.Reward;
    }
    return order;
}

bool FinishSale(const std::string& productId) {
    const StoreIAPItem* item = FindInCatalogue(productId);
    // Stays false for other products, and unless `Finish` returns true.
    bool isThanked = false;
    if (item && item->PackType == eStoreIAPItemType::BATTLE_PASS_PACK)
        CatchAndLog("finishing the sale of the season pass", [&] { isThanked = PassSale::Instance().Finish(); });
    return isThanked;
}

// An empty `GrantedReward` means that the order is settled with nothing to show, while
// `std::nullopt` means that no contents are known. Call `Completed` first, since this function
// doesn't fill in a missing reward.
std::optional<GrantedReward> GrantGoods(PurchaseOrder& order, bool isTransferred) {
    const StoreIAPItem* item = FindInCatalogue(order.ProductId);
    // Comes before the test for an empty reward, which would otherwise turn away a pass.
    if (item && item->PackType == eStoreIAPItemType::BATTLE_PASS_PACK) {
        ActivatePass(order, isTransferred);
        return GrantedReward();
    }
    if (DeliveredOrders::BelongsToOthers(order.TransactionId)) return GrantedReward();
    if (RewardItems(order.Reward).empty()) return {};
    GrantedReward goods = GrantReward(order.Reward);
    // Both managers are told of each order granted here. The offers manager ignores a SaleId that
    // isn't one of its offers.
    OffersManager::Instance().OnPurchased(order.SaleId);
    StreetSales().OnPurchased(order);
    return goods;
}

}  // namespace brisklane
