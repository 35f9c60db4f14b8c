/*
 * Holds weak pointers to the shared counts in one static list, so that Sum can add up what is
 * still awaited without keeping any count alive.
 */
#include "game/rewards/Awaited.h"

#include <algorithm>
#include <utility>

#include "engine/core/Singleton.h"

namespace brisklane {

std::vector<std::weak_ptr<Awaited::Count>> Awaited::all;

static const engine::OnProcessReset forget(Awaited::CountAll);

Awaited::Awaited(RewardKind currency, int amount) : count(std::make_shared<Count>(Count{currency, amount})) {
    std::erase_if(all, [](const auto& one) { return one.expired(); });
    all.push_back(count);
}

void Awaited::Land(int amount) const {
    if (count) count->left -= std::min(amount, count->left);
}

void Awaited::TakeOver(const Awaited& other) const {
    // Moves the amount instead of copying it, so nothing is awaited twice.
    if (count && other.count) count->left += std::exchange(other.count->left, 0);
}

int Awaited::Sum(RewardKind currency) {
    int sum = 0;
    for (const auto& one : all)
        if (const auto count = one.lock(); count && count->currency == currency) sum += count->left;
    return sum;
}

void Awaited::CountAll() {
    // Copies may outlive the list, so their counts drop to 0 before it is cleared.
    for (const auto& one : all)
        if (const auto count = one.lock()) count->left = 0;
    all.clear();
}

}  // namespace brisklane
