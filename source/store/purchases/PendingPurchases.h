#pragma once

#include <optional>
#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// What started purchases will give, by the store's id of the product: kept on the device until they have ended, so that
// one that is paid after a restart still delivers what was shown.
//
// The store has one open order of a product at most. Who taps again meanwhile may see something else for the same
// product: that counts only once the store has taken the new order.
class PendingPurchases {
public:
    constexpr PendingPurchases(const char* rewardKey, const char* saleKey) : rewardKey(rewardKey), saleKey(saleKey) {}

    // On the disk when it returns.
    void Store(const std::string& productId, const GenericRewardData& reward, const std::string& saleId) const;
    // The store's answer to it: refused, because an older order is still open; or taken, so that none is.
    void Refused(const std::string& productId) const;
    void Taken(const std::string& productId) const;
    bool Has(const std::string& productId) const;
    std::string SaleId(const std::string& productId) const;
    // None when missing or unreadable.
    std::optional<GenericRewardData> Reward(const std::string& productId) const;
    void Delete(const std::string& productId) const;

private:
    void Move(const std::string& from, const std::string& to) const;

    const char* rewardKey;
    const char* saleKey;
};

}  // namespace brisklane
