/*
 * Finds out what a product gives, grants it, and looks after the record of what the player was
 * shown. Records are kept separately for offers, street sales and ordinary packs, while
 * BattlePassManager keeps those of the season pass. NotePack writes a pack's record, RefuseSale
 * and DeferSale pass on the store's answer, and Sale::Of reads the record back. GrantSale relies
 * on these records too, so ForgetSale must come after it.
 */
#include "store/purchases/Sale.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/StoreIAPData.h"
#include "game/rewards/GrantReward.h"
#include "progression/season_pass/BattlePassManager.h"
#include "store/offers/OffersManager.h"
#include "store/street_sale/StreetSaleManager.h"

namespace brisklane {
namespace {

// Stored records are found by these key prefixes. Changing them would lose the purchases that are
// still open on a device.
constexpr PendingPurchases packs{"ShopPending", "ShopIdPending"};
// The order matters: Sale::Of takes the first kind that has a record of the product.
constexpr const PendingPurchases* pending[] = {&OffersManager::Pending, &StreetSaleManager::Pending, &packs};

// The device has lost its record of what the player was shown, with the game deleted for instance: the documents still
// tell what the product holds.
void RestorePending(const std::string& productId) {
    const LoadedGameConfigurations& documents = LoadedGameConfigurations::Instance();
    LogWarning("What {} gives is taken from the documents", productId);
    // Offers take precedence over street sales, and an offer is recognised by its first pack
    // alone. If nothing matches, no record is made and GrantOffer returns false.
    for (const OfferConfigData& offer : documents.offersConfig->OffersList)
        if (!offer.OfferPacks.empty() && offer.OfferPacks[0].ProductIDAndroid == productId)
            return OffersManager::StorePendingPurchase(offer);
    for (const StreetSale& row : streetSaleConfig->StreetSale)
        for (const StreetSaleData& tier : row.Data)
            if (tier.SaleProductIDAndroid == productId)
                return StreetSaleManager::Pending.Store(productId, tier.Reward, "street_sale_" + row.TargetType);
}

// Asks for the reward instead of using Has, so that a record that can't be read is also restored
// from the documents.
bool GrantOffer(const std::string& productId) {
    if (!OffersManager::Pending.Reward(productId) && !StreetSaleManager::Pending.Reward(productId))
        RestorePending(productId);
    // Reads the records again, because restoring may have found nothing.
    if (OffersManager::Pending.Reward(productId))
        OffersManager::Instance().AddPendingPurchaseReward(productId);
    else if (StreetSaleManager::Pending.Reward(productId))
        StreetSaleManager::Instance().AddPendingPurchaseReward(productId);
    else
        return false;
    return true;
}

}  // namespace

// The result points into the catalogue's own list, so it is valid only as long as that list is
// unchanged. Null if there is no catalogue or it lacks the product.
const StoreIAPItem* FindInCatalogue(const std::string& productId) {
    const auto& catalogue = LoadedGameConfigurations::Instance().storeIAPConfig;
    if (!catalogue) return nullptr;
    const auto found = std::ranges::find(catalogue->IAPItemsList, productId, &StoreIAPItem::ProductIDAndroid);
    return found == catalogue->IAPItemsList.end() ? nullptr : &*found;
}

Sale Sale::Shown(const StoreIAPItem& pack) {
    if (pack.PackType == eStoreIAPItemType::COMBO_PACK) return {pack.InternalProductId, pack.ComboRewardData};
    // Any pack other than a combo counts as coins, taken from its first content entry: a quantity
    // of 500 there gives 500 coins, and later entries are ignored. An empty list gives 0.
    return {pack.InternalProductId, {.CoinReward = pack.ItemContent.empty() ? 0 : pack.ItemContent[0].Quantity}};
}

Sale Sale::Of(const StoreIAPItem& item) {
    const std::string& id = item.ProductIDAndroid;
    switch (item.PackType) {
        case eStoreIAPItemType::GEMS_PACK:
        case eStoreIAPItemType::COMBO_PACK:
            // The record comes before the catalogue, which may have changed since the purchase
            // began. An unreadable record falls back to the catalogue.
            if (const auto reward = packs.Reward(id)) return {packs.SaleId(id), *reward};
            return Shown(item);
        case eStoreIAPItemType::OFFER_PACK:
            // Has decides here, so an unreadable record still gives its sale id, with an empty
            // reward.
            for (const PendingPurchases* kind : pending)
                if (kind->Has(id)) return {kind->SaleId(id), kind->Reward(id).value_or(GenericRewardData())};
            return {};
        case eStoreIAPItemType::BATTLE_PASS_PACK:
            return {BattlePassManager::CheckPendingPurchase(id) ? BattlePassManager::Instance().EventId() : ""};
        default:
            return {};
    }
}

void NotePack(const StoreIAPItem& pack) {
    packs.Store(pack.ProductIDAndroid, Sale::Shown(pack).Reward, pack.InternalProductId);
}

// The caller doesn't say which kind the product is. Kinds without an older record of it ignore the
// call.
void RefuseSale(const std::string& productId) {
    for (const PendingPurchases* kind : pending) kind->Refused(productId);
}
void DeferSale(const std::string& productId) {
    for (const PendingPurchases* kind : pending) kind->Taken(productId);
}

bool GrantSale(const StoreIAPItem& item, const std::string& orderId) {
    switch (item.PackType) {
        case eStoreIAPItemType::GEMS_PACK:
        case eStoreIAPItemType::COMBO_PACK: {
            const GenericRewardData reward = Sale::Of(item).Reward;
            GrantReward(reward);
            // A reward without items is answered like an unknown pack type, with false.
            return !RewardItems(reward).empty();
        }
        case eStoreIAPItemType::OFFER_PACK:
            return GrantOffer(item.ProductIDAndroid);
        case eStoreIAPItemType::BATTLE_PASS_PACK:
            BattlePassManager::Instance().ActivatePremiumPass(orderId);
            return true;
        default:
            return false;
    }
}

// Goes by the records and not by the pack type. Removes just the first one found, in the same
// order as in pending, with the season pass last.
void ForgetSale(const StoreIAPItem& item) {
    const std::string& id = item.ProductIDAndroid;
    if (OffersManager::Pending.Has(id))
        OffersManager::DeletePendingPurchase(id);
    else if (StreetSaleManager::Pending.Has(id))
        StreetSaleManager::Pending.Delete(id);
    else if (packs.Has(id))
        packs.Delete(id);
    else if (BattlePassManager::CheckPendingPurchase(id))
        BattlePassManager::DeletePendingPurchase(id);
}

}  // namespace brisklane
