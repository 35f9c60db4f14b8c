#include "game/rewards/UndeliveredRewards.h"

#include "engine/core/Exception.h"
#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

std::vector<UndeliveredReward> UndeliveredRewards::Read() const {
    if (IsEmpty()) return {};
    try {
        return FromJson<std::vector<UndeliveredReward>>(list.Get());
    } catch (const JsonError&) {
        saved::LogUnreadable(key, list.Get());
        return {};
    }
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
