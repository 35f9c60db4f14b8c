#pragma once

#include "engine/scene/SceneObject.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class MyClanPanel;
class RankBadge;
class PlayerName;

class ClanMemberPanel : public Component {
public:
    // `panel` is set only for members of the player's own team.
    void FillDetail(const ClanMemberInfo& member, WeakRef<MyClanPanel> panel = nullptr);
    void ItemClickDelegate();

    WeakRef<SceneObject> highlighted;
    WeakRef<RankBadge> rank;
    WeakRef<PlayerName> nameTxt;
    WeakRef<Label> memberTypeTxt, helpsTxt, levelTxt, starsTxt;

private:
    void ShowName();
    // True if the player leads the team, and this is another member.
    bool CanBeRemoved() const;
    std::string TypeText() const;

    ClanMemberInfo info;
    WeakRef<MyClanPanel> myClanPanel;
};
BOOST_DESCRIBE_STRUCT(ClanMemberPanel, (Component),
                      (highlighted, rank, nameTxt, memberTypeTxt, helpsTxt, levelTxt, starsTxt, ItemClickDelegate))

}  // namespace brisklane
