#include "store/purchases/PendingPurchases.h"

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"

RECORD_JSON(brisklane::GenericRewardData)

namespace brisklane {

using namespace engine;

void PendingPurchases::Store(const std::string& productId, const GenericRewardData& reward,
                             const std::string& saleId) const {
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
        LogCaught("reading what a purchase gives");
        return {};
    }
}

void PendingPurchases::Delete(const std::string& productId) const {
    Preferences::Delete(rewardKey + productId);
    Preferences::Delete(saleKey + productId);
    Preferences::Save();
}

}  // namespace brisklane
