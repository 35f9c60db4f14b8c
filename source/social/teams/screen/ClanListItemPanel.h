/*
 * Declares a list row for a team.
 */
#pragma once

#include "engine/scene/Component.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class ClanListItemPanel : public Component {
public:
    // May be called repeatedly with different teams, as the list reuses its rows.
    void FillDetail(const ClanInfo& team);
    void JoinBtnDelegate();

    WeakRef<Image> badgeImg;
    WeakRef<Label> clanNameTxt, clanDescTxt, membersCountTxt;

private:
    // The team on display, which `JoinBtnDelegate` passes to the popup.
    ClanInfo clanInfo;
};
BOOST_DESCRIBE_STRUCT(ClanListItemPanel, (Component),
                      (badgeImg, clanNameTxt, clanDescTxt, membersCountTxt, JoinBtnDelegate))

}  // namespace brisklane
