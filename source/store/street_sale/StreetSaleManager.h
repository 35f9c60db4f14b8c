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

// The tier after one of a row: after the last comes the first that repeats. None where the row just ends.
std::optional<int> NextTier(const StreetSale& row, int tier);
// What the player sees from a tier on; none at all when the row does not last for it.
std::vector<StreetSaleData> VisibleTiers(const StreetSale& row, int first);

// The weekly sale of tiers, which are taken one after the other. Its progress is the player's and stands in the profile
// alone.
class StreetSaleManager : public Singleton<StreetSaleManager>, public RecurringEvent {
public:
    StreetSaleManager();

    static constexpr const char* freeTier = "None";  // in place of a product

    // Its document may have no tiers for the player.
    bool IsSaleActive() { return !SaleDataItems().empty(); }
    // Six tiers; the first one is to be taken now. None while no sale is running.
    std::vector<StreetSaleData> SaleDataItems();
    // Names the tier to be taken: "street_sale_spender_3".
    std::string RunningSaleId();
    // Tells one week's sale from the next, whose tiers have the same names. Empty while there is none.
    std::string Round();

    // The first tier is taken.
    void UpdateStreetSaleData();
    // The player has the goods of an order: moves on if it was for the tier to be taken.
    void NotePurchase(const PurchaseOrder& order);

private:
    bool IsOpen() const override;
    std::optional<EventRound> RoundAt(LocalMoment now) override;
    void Close(bool) override {}  // what was paid for is the player's already
    void Clear() override;
    void Begin(const EventRound& sale, bool isBack) override;
    bool IsCoolingDown(LocalMoment now) const;
    const StreetSale* Row() const;

    Saved<bool> isActive{"IsStreetSaleActive"};
    Saved<int> targetIndex{"StreetSaleTargetIndex"};
    Saved<int> headIndex{"StreetSaleHeadIndex"};
    Saved<int> runningTier{"StreetSaleRunningTier", 1};
};

}  // namespace brisklane
