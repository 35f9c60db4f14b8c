/*
 * Keeps the reward and the sale id shown for a product in the device's preferences, as two texts
 * whose keys are a prefix plus the product id. A second pair, under the id with ":older", holds
 * the earlier order while a newer one waits for the store's answer. Store may shift the previous
 * pair there, Refused brings it back, Taken discards it, and Delete clears both.
 */
#include "store/purchases/PendingPurchases.h"

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"

RECORD_JSON(brisklane::GenericRewardData)

namespace brisklane {

using namespace engine;

namespace {

std::string Older(const std::string& productId) { return productId + ":older"; }

}  // namespace

void PendingPurchases::Store(const std::string& productId, const GenericRewardData& reward,
                             const std::string& saleId) const {
    // An older pair is never overwritten here. If A, B and C are stored before the store answers,
    // A is set aside, C replaces B, and Refused returns to A.
    if (Has(productId) && !Has(Older(productId))) Move(productId, Older(productId));
    Preferences::SetText(rewardKey + productId, ToJson(reward));
    Preferences::SetText(saleKey + productId, saleId);
    Preferences::Save();
}

bool PendingPurchases::Has(const std::string& productId) const { return Preferences::Has(rewardKey + productId); }

std::string PendingPurchases::SaleId(const std::string& productId) const {
    return Preferences::GetText(saleKey + productId);
}

std::optional<GenericRewardData> PendingPurchases::Reward(const std::string& productId) const {
    const std::string text = Preferences::GetText(rewardKey + productId);
    if (text.empty()) return {};
    try {
        return FromJson<GenericRewardData>(text);
    } catch (const JsonError&) {
        // The text stays stored, so Has still returns true although there is no reward.
        LogCaught("reading what a purchase gives");
        return {};
    }
}

void PendingPurchases::Refused(const std::string& productId) const {
    if (!Has(Older(productId))) return;
    Move(Older(productId), productId);
    Preferences::Save();
}

void PendingPurchases::Taken(const std::string& productId) const {
    if (!Has(Older(productId))) return;
    Preferences::Delete(rewardKey + Older(productId));
    Preferences::Delete(saleKey + Older(productId));
    Preferences::Save();
}

void PendingPurchases::Delete(const std::string& productId) const {
    Taken(productId);
    Preferences::Delete(rewardKey + productId);
    Preferences::Delete(saleKey + productId);
    Preferences::Save();
}

// Doesn't save. The callers do that once, after their other changes.
void PendingPurchases::Move(const std::string& from, const std::string& to) const {
    for (const char* key : {rewardKey, saleKey}) {
        Preferences::SetText(key + to, Preferences::GetText(key + from));
        Preferences::Delete(key + from);
    }
}

}  // namespace brisklane
