#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "game/timers/EventWindow.h"
#include "store/purchases/PendingPurchases.h"
#include "store/street_sale/StreetSaleConfigData.h"

namespace brisklane {

using namespace engine;

// The tier after one of a row: after the last comes the first that repeats. None where the row just ends.
std::optional<int> NextTier(const StreetSale& row, int tier);
// What the player sees from a tier on; none at all when the row does not last for it.
std::vector<StreetSaleData> VisibleTiers(const StreetSale& row, int first);

// The weekly sale of tiers, which are taken one after the other. Its progress is the player's and stands in the profile
// alone.
class StreetSaleManager : public Singleton<StreetSaleManager> {
public:
    static constexpr PendingPurchases Pending{"StreetSalePending", "StreetSaleIdPending"};
    static constexpr const char* freeTier = "None";  // in place of a product

    // Goes on with the running sale, ends it or begins a new one.
    void CheckNewStreetSale();
    bool IsSaleActive() const { return !saleDataItems.empty(); }
    LocalMoment EndTime() const { return window.End(); }  // on the clock of all events
    // Six tiers; the first one is to be taken now.
    const std::vector<StreetSaleData>& SaleDataItems() const { return saleDataItems; }
    // Of the tier to be taken: "street_sale_spender_3".
    std::string RunningSaleId() const;

    // The first tier is taken.
    void UpdateStreetSaleData();
    // Gives what a started purchase holds, and moves on unless the sale already did.
    void AddPendingPurchaseReward(const std::string& productId);

private:
    bool IsCoolingDown() const;
    void Begin(LocalMoment end, int target);
    void Load();
    const StreetSale* Row() const;

    std::vector<StreetSaleData> saleDataItems;
    Saved<bool> isActive{"IsStreetSaleActive"};
    Saved<int> targetIndex{"StreetSaleTargetIndex"};
    Saved<int> headIndex{"StreetSaleHeadIndex"};
    Saved<int> runningTier{"StreetSaleRunningTier", 1};
    EventWindow window{"StreetSaleEndTime",
                       std::chrono::days(7),
                       {"IsStreetSaleActive", "StreetSaleTargetIndex", "StreetSaleHeadIndex", "StreetSaleRunningTier"}};
};

}  // namespace brisklane
