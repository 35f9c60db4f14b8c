#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"

namespace brisklane {

// Stands beside the player's profile from the first scene on: answers what the lower rooms ask of the player's team,
// and forgets it with the profile.
class TeamAnswers : public engine::SceneSingleton<TeamAnswers>, public Team, public TeamNews {
public:
    std::optional<std::string> GiftBoxEventId() override;
    std::optional<TeamInfo> MyTeam() override;
    void Visit() override;
    void ClaimLife(const LivesInvertoryItemInfo& gift, std::function<void(bool claimed)> answer) override;
    void Reset() override;

    int NotificationCount() override;
    void Fetch(std::function<void()> answered) override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(TeamAnswers, (engine::Component), ())

}  // namespace brisklane
