#pragma once

#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "social/feed/ClanChestEventInfo.h"

namespace brisklane {

// Holds the team chest of these days. The backend has no word for it yet: an event runs when the profile names one, and
// no stars fill it.
class ClanChestEventManager : public Singleton<ClanChestEventManager>, public TeamChest {
public:
    ClanChestEventManager() { Register(); }

    // None until it was asked for.
    std::optional<ClanChestEventInfo> EventInfo;

    void GetCurrentClanChestEventDetail() { EventInfo.emplace(); }
    void ClanChestRewardCollected();

    std::optional<Event> Running() override;
};

}  // namespace brisklane
