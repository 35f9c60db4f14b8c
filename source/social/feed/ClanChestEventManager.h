#pragma once

#include "engine/core/Singleton.h"
#include "game/neighbours/LiveEvents.h"
#include "social/feed/ClanChestEventInfo.h"

namespace brisklane {

// Holds the team chest of these days, and lets won levels fill it.
class ClanChestEventManager : public Singleton<ClanChestEventManager>, public TeamChest {
public:
    ClanChestEventManager() { Register(); }

    // None until it was asked for.
    std::optional<ClanChestEventInfo> EventInfo;

    // Fetches it, or takes what is known of it without a connection. Answers in any case.
    void GetCurrentClanChestEventDetail(std::function<void()> callback);
    // Calls back once they are counted. Those that get lost on the way go out with the next ones.
    void UpdateClanChestStars(const std::string& teamId, int stars, std::function<void()> callback);
    // The player opens the chest.
    void ClanChestRewardCollected();

    // --- for won levels
    std::optional<Event> Running() override;
    void SendStars(int stars, std::function<void()> counted) override;
};

}  // namespace brisklane
