#pragma once

#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// One order at the phone's store, from the tap to the goods. What the tap showed goes along with it: by the time it is
// paid, perhaps by a parent, something else may be shown.
struct PurchaseOrder {
    std::string ProductId;
    std::string TransactionId;  // the store's name for it; empty until it is paid
    std::string SaleId;         // the pack, the offer, the tier of the street sale or the season that was sold
    std::string Round;          // which street sale that was
    GenericRewardData Reward;   // none for a season pass
    std::string Price;          // in dollars
    std::string Placement;      // of the button, for the reports
};
BOOST_DESCRIBE_STRUCT(PurchaseOrder, (), (ProductId, TransactionId, SaleId, Round, Reward, Price, Placement))

}  // namespace brisklane
