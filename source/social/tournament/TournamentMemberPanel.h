#pragma once

#include "engine/scene/Component.h"
#include "game/rewards/RewardRow.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

using namespace engine;

// Shows the first thing of a reward that there is: coins, a booster, a booster for a time. Hidden without any.
void ShowPrize(RewardRow& cell, const GenericRewardData* reward, std::string_view boosterCount = "{0}");

// A row in the standings of a contest.
class TournamentMemberPanel : public Component {
public:
    // None past the last rank that is rewarded.
    void FillDetail(const PlayerEntryData& data, const GenericRewardData* rewardData);

    // Of its own picture.
    Sprite normal, highlighted;  // the latter for the player's own row
    Ref<Label> rankTxt;
    Ref<SceneObject> goldBadge, silverBadge, bronzeBadge;
    Ref<Label> nameTxt;
    Ref<Label> goldenNameTxt;  // of who holds the season pass
    Ref<Label> starsTxt;
    Ref<RewardRow> rewardPanel;
};
BOOST_DESCRIBE_STRUCT(TournamentMemberPanel, (Component),
                      (normal, highlighted, rankTxt, goldBadge, silverBadge, bronzeBadge, nameTxt, goldenNameTxt,
                       starsTxt, rewardPanel))

}  // namespace brisklane
