/*
 * Keeps rewards as a JSON list in one saved string, which Add rewrites as a whole and Take
 * empties.
 */
#include "game/rewards/UndeliveredRewards.h"

#include "engine/core/Records.h"
#include "game/profile/SavedRecord.h"

namespace brisklane {

using namespace engine;

std::vector<UndeliveredReward> UndeliveredRewards::Read() const {
    // If no record can be read, callers get an empty list, so Add starts a new one.
    return ReadSavedRecord<std::vector<UndeliveredReward>>(key, list).value_or(std::vector<UndeliveredReward>());
}

void UndeliveredRewards::Add(UndeliveredReward reward) {
    std::vector<UndeliveredReward> all = Read();
    all.push_back(std::move(reward));
    list = ToJson(all);
}

std::vector<UndeliveredReward> UndeliveredRewards::Take() {
    std::vector<UndeliveredReward> all = Read();
    if (!IsEmpty()) list = std::string();
    return all;
}

}  // namespace brisklane
