#include "social/feed/ClanChestEventManager.h"

namespace brisklane {

void ClanChestEventManager::ClanChestRewardCollected() {
    if (EventInfo) EventInfo->SetRewardCollected();
}

std::optional<TeamChest::Event> ClanChestEventManager::Running() {
    if (!EventInfo || !EventInfo->IsEventRunning()) return {};
    return Event{EventInfo->EventWeekId, EventInfo->IsTargetAchieved()};
}

}  // namespace brisklane
