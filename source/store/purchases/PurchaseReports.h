#pragma once

#include <string>

#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// The numbers are those in the reports.
enum class TransactionStatus { Failed = 0, Completed = 1, Cancelled = 3, Duplicate = 5, Deferred = 6 };

// Reports a purchase to analytics. Does nothing if the store or the catalogue doesn't have the product.
struct PurchaseReport {
    PurchaseOrder order;

    void PostClick() const;

    struct Outcome {
        TransactionStatus status = TransactionStatus::Failed;
        int code = 0;
    };
    void PostOutcome(const Outcome& outcome) const;
    // Also notifies the audience and attribution services.
    void PostBought(bool isFirst) const;
};

}  // namespace brisklane
