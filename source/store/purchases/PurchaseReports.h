#pragma once

#include <string>

#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// Outcomes by the numbers of the reports.
enum class TransactionStatus { Failed = 0, Completed = 1, Cancelled = 3, Duplicate = 5, Deferred = 6 };

// What is reported of one purchase. Products that the phone's store or the catalogue lacks are not reported.
struct PurchaseReport {
    PurchaseOrder order;

    void PostClick() const;

    struct Outcome {
        TransactionStatus status = TransactionStatus::Failed;
        int code = 0;
    };
    void PostOutcome(const Outcome& outcome) const;
    // Also to those who measure what a player is worth.
    void PostBought(bool isFirst) const;
};

}  // namespace brisklane
