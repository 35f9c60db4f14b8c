/*
 * Stores a list of rewards as JSON in one saved string. Add reads the whole list, appends to it
 * and writes it back, while Take reads it and empties the string.
 */
#include "game/rewards/OwedRewards.h"

#include "engine/core/Exception.h"
#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

std::vector<OwedReward> OwedRewards::Read() const {
    if (IsEmpty()) return {};
    try {
        return FromJson<std::vector<OwedReward>>(list.Get());
    } catch (const JsonError&) {
        saved::LogUnreadable(key, list.Get());
        // Text that can't be parsed counts as an empty list.
        return {};
    }
}

void OwedRewards::Add(OwedReward reward) {
    std::vector<OwedReward> all = Read();
    all.push_back(std::move(reward));
    list = ToJson(all);
}

std::vector<OwedReward> OwedRewards::Take() {
    std::vector<OwedReward> all = Read();
    if (!IsEmpty()) list = std::string();
    return all;
}

}  // namespace brisklane
