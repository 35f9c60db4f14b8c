#pragma once

#include <optional>
#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// What started purchases will give, by the store's id of the product: kept on the device until they have ended, so that
// one that is paid after a restart still delivers what was shown.
class PendingPurchases {
public:
    constexpr PendingPurchases(const char* rewardKey, const char* saleKey) : rewardKey(rewardKey), saleKey(saleKey) {}

    // On the disk when it returns.
    void Store(const std::string& productId, const GenericRewardData& reward, const std::string& saleId) const;
    bool Has(const std::string& productId) const;
    std::string SaleId(const std::string& productId) const;
    // None when missing or unreadable.
    std::optional<GenericRewardData> Reward(const std::string& productId) const;
    void Delete(const std::string& productId) const;

private:
    const char* rewardKey;
    const char* saleKey;
};

}  // namespace brisklane
