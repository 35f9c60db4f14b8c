/*
 * Tracks how much of each currency is still on its way to a counter. Copies share one count, and a
 * static list of weak pointers lets Sum find the counts that are still in use.
 */
#include "game/rewards/PendingAmount.h"

#include <algorithm>
#include <utility>

#include "engine/core/Singleton.h"

namespace brisklane {

std::vector<std::weak_ptr<PendingAmount::Count>> PendingAmount::all;

static const engine::OnProcessReset forget(PendingAmount::LandAll);

PendingAmount::PendingAmount(RewardKind currency, int amount)
    : count(std::make_shared<Count>(Count{currency, amount})) {
    // Drops entries whose last copy is gone, so that they don't pile up.
    std::erase_if(all, [](const auto& one) { return one.expired(); });
    all.push_back(count);
}

void PendingAmount::Land(int amount) const {
    // With 20 left, landing 50 subtracts only 20 and leaves 0.
    if (count) count->left -= std::min(amount, count->left);
}

void PendingAmount::TakeOver(const PendingAmount& other) const {
    if (count && other.count) count->left += std::exchange(other.count->left, 0);
}

int PendingAmount::Sum(RewardKind currency) {
    int sum = 0;
    for (const auto& one : all)
        if (const auto count = one.lock(); count && count->currency == currency) sum += count->left;
    return sum;
}

void PendingAmount::LandAll() {
    for (const auto& one : all)
        if (const auto count = one.lock()) count->left = 0;
    all.clear();
}

}  // namespace brisklane
