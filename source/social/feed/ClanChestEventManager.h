#pragma once

#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "social/feed/ClanChestEventInfo.h"

namespace brisklane {

// Holds the current team chest. The backend doesn't support team chests yet: an event only runs if the profile names
// one, and its stars never increase.
class ClanChestEventManager : public Singleton<ClanChestEventManager>, public TeamChest {
public:
    ClanChestEventManager() { Register(); }

    // `std::nullopt` until `GetCurrentClanChestEventDetail` is called.
    std::optional<ClanChestEventInfo> EventInfo;

    void GetCurrentClanChestEventDetail() { EventInfo.emplace(); }
    void ClanChestRewardCollected();

    std::optional<Event> Running() override;
};

}  // namespace brisklane
