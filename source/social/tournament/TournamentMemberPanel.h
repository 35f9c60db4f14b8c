#pragma once

#include "engine/scene/Component.h"
#include "game/rewards/RewardRow.h"
#include "social/PlayerName.h"
#include "social/RankBadge.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

using namespace engine;

// Shows the first thing of a reward that there is: coins, a booster, a booster for a time. Hidden without any.
void ShowPrize(RewardRow& cell, const GenericRewardData* reward, std::string_view boosterCount = "{0}");

// A row in the standings of a contest.
class TournamentMemberPanel : public Component {
public:
    // `rewardData` is none past the last rank that is rewarded.
    void FillDetail(const PlayerEntryData& data, const GenericRewardData* rewardData);

    WeakRef<SceneObject> highlighted;  // behind the player's own row
    WeakRef<RankBadge> place;
    WeakRef<PlayerName> userName;
    WeakRef<Label> starsTxt;
    WeakRef<RewardRow> rewardPanel;
};
BOOST_DESCRIBE_STRUCT(TournamentMemberPanel, (Component), (highlighted, place, userName, starsTxt, rewardPanel))

}  // namespace brisklane
