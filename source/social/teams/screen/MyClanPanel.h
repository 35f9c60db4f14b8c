/*
 * Declares the panel for the player's own team, which works on its own copy of the team's data.
 */
#pragma once

#include "engine/core/Task.h"
#include "engine/ui/RecyclingList.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class ContextButton;

class MyClanPanel : public Component {
public:
    void UpdatePanel();
    void InfoBtnDelegate();
    bool IsOwner() const;
    // Shows a button next to the member's row that removes the member.
    void ShowKickButton(const ClanMemberInfo& member, const SceneObject& row);

    WeakRef<Image> clanBadge;
    WeakRef<Label> clanNameTxt, clanMemberCountTxt;
    WeakRef<RecyclingList> listContents;
    Template clanMemberPanelPrefab;
    WeakRef<ContextButton> kickBtnOption;

    // Fetches the team each time the panel is enabled, so changes made while it was hidden appear.
    void Enabled() override { UpdatePanel(); }
    void Disabled() override;

private:
    void AddMembers();
    void ConfirmKick(const ClanMemberInfo& member);
    // Static and given a weak reference, because the panel may be destroyed while the request
    // runs.
    static Task<> Kick(WeakRef<MyClanPanel> panel, std::string memberId);

    // As old as the last UpdatePanel. The rows and IsOwner rely on it.
    ClanInfo myClan;
};
BOOST_DESCRIBE_STRUCT(MyClanPanel, (Component),
                      (clanBadge, clanNameTxt, clanMemberCountTxt, listContents, clanMemberPanelPrefab, kickBtnOption,
                       InfoBtnDelegate))

}  // namespace brisklane
