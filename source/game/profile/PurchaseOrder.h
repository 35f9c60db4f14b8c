#pragma once

#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// An order in the app store, from the tap until the goods are delivered. It stores what the player saw when tapping,
// because the offer may have changed by the time it's paid, for example by a parent.
struct PurchaseOrder {
    std::string ProductId;
    std::string TransactionId;  // the order id of the app store; empty until it's paid
    std::string SaleId;         // the id of the pack, offer, street sale tier or season
    std::string Round;          // the id of the street sale
    GenericRewardData Reward;   // empty for a season pass
    std::string Price;          // in dollars
    std::string Placement;      // the place of the button, for analytics
    std::string Buyer;          // the account that ordered it, if its progress isn't on this device
};
BOOST_DESCRIBE_STRUCT(PurchaseOrder, (), (ProductId, TransactionId, SaleId, Round, Reward, Price, Placement, Buyer))

}  // namespace brisklane
