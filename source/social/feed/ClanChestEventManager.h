#pragma once

#include <vector>

#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/Saved.h"
#include "social/feed/ClanChestEventInfo.h"
#include "social/tournament/EarlyStars.h"

namespace brisklane {

// The chests of the player's team: this week's, and earlier ones that the player should still see. They arrive together
// with the team.
//
// Stars wait in the profile until the player has a connection and a team. Then they move to the outbox.
class ClanChestEventManager : public Singleton<ClanChestEventManager>, public TeamChest {
public:
    ClanChestEventManager() { Register(); }

    // This week's chest. `std::nullopt` until `GetCurrentClanChestEventDetail` is called.
    std::optional<ClanChestEventInfo> EventInfo;

    void GetCurrentClanChestEventDetail();
    // Call this when the player opens a chest.
    static void ClanChestRewardCollected(ClanChestEventInfo& chest);
    // Returns the chest that the player should see first: one that can be opened, or one that was missed, or this
    // week's. `nullptr` if there is none.
    ClanChestEventInfo* Next();

    // Call this when the player's team has been loaded.
    void Apply(const UserTeamResponseData& response);
    // Forgets the chests of another account.
    void Reset();

    std::optional<std::string> Id() override;
    void PostScore(int stars) override;

private:
    void PostWaitingStars();

    std::vector<ClanChestEventInfo> earlier;
    std::optional<ClanChestEventInfo> latest;  // this week's chest, as the server has sent it
    EarlyStars earlyStars{"ClanChestStarsAhead"};
    // Stars that were won while they couldn't be sent, and the week for which they count.
    Saved<int> waitingStars{"StarsCollectedOffline", 0, {.lowest = 0}};
    Saved<std::string> waitingStarsWeek{"ClanChestEventID"};
};

inline ClanChestEventManager& TheTeamChest() { return ClanChestEventManager::Instance(); }

}  // namespace brisklane
