#pragma once

#include "engine/ui/RecyclingList.h"
#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

class TeamFacts;
class TextBrisklane;

// Shows a team and its members to players who may join it.
class ClanInfoPopup : public BasePopup {
public:
    // `team` needs only an id and a name. The popup loads the rest.
    static void Open(const ClanInfo& team, PopupOptions options = {});
    void InitData() override;

    void JoinBtnDelegate();   // for an open team
    void ApplyBtnDelegate();  // for a closed team
    void ReportTeamDelegate();

    WeakRef<Label> clanNameTxt;
    WeakRef<TeamFacts> facts;
    WeakRef<SceneObject> joinBtnObj, applyBtnObj, reportTeamBtnObj;
    WeakRef<TextBrisklane> status;  // in place of the members while they are missing
    WeakRef<RecyclingList> listContents;
    Template clanMemberPanelPrefab;

private:
    Routine Load();
    void AddMembers();
    // If the player may not join, shows the reason and returns false.
    bool CheckCanJoin() const;

    ClanInfo clanInfo;
};
BOOST_DESCRIBE_STRUCT(ClanInfoPopup, (BasePopup),
                      (clanNameTxt, facts, joinBtnObj, applyBtnObj, reportTeamBtnObj, status, listContents,
                       clanMemberPanelPrefab, JoinBtnDelegate, ApplyBtnDelegate, ReportTeamDelegate))

}  // namespace brisklane
