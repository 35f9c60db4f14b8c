#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"

namespace brisklane {

// A component of the first scene, next to the player's profile. Gives lower layers access to the player's team, and
// forgets the team when the profile changes.
class TeamServices : public engine::SceneSingleton<TeamServices>, public Team, public TeamNews {
public:
    std::optional<std::string> GiftBoxEventId() override;
    bool IsMember() override;
    void Visit() override;
    void ClaimLife(const LivesInvertoryItemInfo& gift, std::function<void(bool claimed)> callback) override;
    void Reset() override;

    int NotificationCount() override;
    engine::Task<> Fetch() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(TeamServices, (engine::Component), ())

}  // namespace brisklane
