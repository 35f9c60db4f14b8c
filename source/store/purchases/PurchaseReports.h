#pragma once

#include <string>

namespace brisklane {

// Outcomes by the numbers of the reports.
enum class TransactionStatus { Failed = 0, Completed = 1, Cancelled = 3, Duplicate = 5, Deferred = 6 };

// What is reported of one purchase. Products that the phone's store or the catalogue lacks are not reported.
struct PurchaseReport {
    std::string productId;
    std::string placement;

    void PostClick() const;

    struct Outcome {
        TransactionStatus status = TransactionStatus::Failed;
        int code = 0;
        std::string orderId = {};
    };
    void PostOutcome(const Outcome& outcome) const;
    // Also to those who measure what a player is worth.
    void PostBought(const std::string& orderId, bool isFirst) const;
};

}  // namespace brisklane
