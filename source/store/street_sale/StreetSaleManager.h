#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "game/profile/PurchaseOrder.h"
#include "game/profile/Saved.h"
#include "game/timers/RecurringEvent.h"
#include "store/street_sale/StreetSaleConfigData.h"

namespace brisklane {

using namespace engine;

// Returns the next tier of a row. The last tier is followed by the first one that repeats, or by `std::nullopt`.
std::optional<int> NextTier(const StreetSale& row, int tier);
// Returns the tiers that the player sees, starting with `first`. Empty if the row doesn't have enough tiers.
std::vector<StreetSaleData> VisibleTiers(const StreetSale& row, int first);

// The weekly street sale, whose tiers are taken one after the other. The progress is saved only in the profile.
class StreetSaleManager : public Singleton<StreetSaleManager>, public RecurringEvent {
public:
    StreetSaleManager();

    static constexpr const char* freeTier = "None";  // replaces the product's id

    // False if no sale is running, or if its document has no tiers for the player.
    bool IsSaleActive() { return !SaleDataItems().empty(); }
    // Returns six tiers, of which the first can be taken now. Empty if no sale is running, or if the catalogue doesn't
    // have one of its products.
    std::vector<StreetSaleData> SaleDataItems();
    // Returns the name of the tier that can be taken now, such as "street_sale_spender_3".
    std::string RunningSaleId();
    // Identifies this week's sale, because tiers have the same names every week. Empty if no sale is running.
    std::string Round();

    // Call this when the first tier has been taken.
    void UpdateStreetSaleData();
    // Call this when the player has received the goods of an order. Moves on to the next tier if the order was for the
    // current one.
    void OnPurchased(const PurchaseOrder& order);

private:
    bool IsOpen() const override;
    std::optional<EventRound> RoundAt(LocalTime now) override;
    void Close(bool) override {}  // nothing to pay out: players already have what they paid for
    void Clear() override;
    void Begin(const EventRound& sale, bool isBack) override;
    bool IsCoolingDown(LocalTime now) const;
    const StreetSale* Row() const;

    Saved<bool> isActive{"IsStreetSaleActive"};
    Saved<int> targetIndex{"StreetSaleTargetIndex"};
    Saved<int> headIndex{"StreetSaleHeadIndex"};
    Saved<int> runningTier{"StreetSaleRunningTier", 1};
};

inline StreetSaleManager& StreetSales() { return StreetSaleManager::Instance(); }

}  // namespace brisklane
