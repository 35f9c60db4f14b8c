#pragma once

#include "engine/scene/SceneObject.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class MyClanPanel;
class PlaceMark;
class PlayerName;

// A member of a team, in the list of its members.
class ClanMemberPanel : public Component {
public:
    // With a panel in the player's own team.
    void FillDetail(const ClanMemberInfo& member, Ref<MyClanPanel> panel = nullptr);
    void ItemClickDelegate();

    Ref<SceneObject> highlighted;  // behind the player's own row
    Ref<PlaceMark> rank;
    Ref<PlayerName> nameTxt;
    Ref<Label> memberTypeTxt, helpsTxt, levelTxt, starsTxt;

private:
    void ShowName();
    std::string TypeText() const;

    ClanMemberInfo info;
    Ref<MyClanPanel> myClanPanel;
};
BOOST_DESCRIBE_STRUCT(ClanMemberPanel, (Component),
                      (highlighted, rank, nameTxt, memberTypeTxt, helpsTxt, levelTxt, starsTxt, ItemClickDelegate))

}  // namespace brisklane
