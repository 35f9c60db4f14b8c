#pragma once

#include "engine/scene/Component.h"
#include "game/rewards/RewardRow.h"
#include "social/PlayerName.h"
#include "social/RankBadge.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

using namespace engine;

// Shows one item of the reward: coins if there are any, else a booster, else a timed booster. Hides `cell` if there is
// none.
void ShowPrize(RewardRow& cell, const GenericRewardData* reward, std::string_view boosterCount = "{0}");

class TournamentMemberPanel : public Component {
public:
    // `rewardData` is `nullptr` if the rank isn't rewarded.
    void FillDetail(const PlayerEntryData& data, const GenericRewardData* rewardData);

    WeakRef<SceneObject> highlighted;
    WeakRef<RankBadge> place;
    WeakRef<PlayerName> userName;
    WeakRef<Label> starsTxt;
    WeakRef<RewardRow> rewardPanel;
};
BOOST_DESCRIBE_STRUCT(TournamentMemberPanel, (Component), (highlighted, place, userName, starsTxt, rewardPanel))

}  // namespace brisklane
