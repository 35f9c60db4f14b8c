#pragma once

#include "engine/ui/RecyclingList.h"
#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

class TeamFacts;

// A team with its members, for players who may join it.
class ClanInfoPopup : public BasePopup {
public:
    // An id and a name are enough: the rest is fetched.
    static void Open(const ClanInfo& team, PopupOptions options = {});
    void InitData() override;

    void JoinBtnDelegate();   // an open team
    void ApplyBtnDelegate();  // a closed one
    void ReportTeamDelegate();

    WeakRef<Label> clanNameTxt;
    WeakRef<TeamFacts> facts;
    WeakRef<SceneObject> joinBtnObj, applyBtnObj, reportTeamBtnObj;
    WeakRef<RecyclingList> listContents;
    Template clanMemberPanelPrefab;

private:
    void Take(ClanInfo team);
    void AddMembers();
    void FetchScore();
    // If not, the player is told why.
    bool MayJoin() const;

    ClanInfo clanInfo;
};
BOOST_DESCRIBE_STRUCT(ClanInfoPopup, (BasePopup),
                      (clanNameTxt, facts, joinBtnObj, applyBtnObj, reportTeamBtnObj, listContents,
                       clanMemberPanelPrefab, JoinBtnDelegate, ApplyBtnDelegate, ReportTeamDelegate))

}  // namespace brisklane
