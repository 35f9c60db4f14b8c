/*
 * Declares the panel of team facts that the popups for the player's own team and for other teams
 * embed.
 */
#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

struct ClanInfo;

class TeamFacts : public Component {
public:
    // Call it again after a change to `team`, because no reference is kept.
    void Show(const ClanInfo& team);

    WeakRef<Image> clanBadge;
    WeakRef<Label> clanDescTxt, clanMemberCountTxt, clanScoreTxt, weeklyHelpTxt, requiredLevelTxt, clanTypeTxt;
};
BOOST_DESCRIBE_STRUCT(TeamFacts, (Component),
                      (clanBadge, clanDescTxt, clanMemberCountTxt, clanScoreTxt, weeklyHelpTxt, requiredLevelTxt,
                       clanTypeTxt))

}  // namespace brisklane
