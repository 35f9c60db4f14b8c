/*
 * Declares the popup for the player's own team, which offers different panels to the owner and to
 * other members.
 */
#pragma once

#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

class TeamFacts;

class MyClanInfoPopup : public BasePopup {
public:
    static void Open(const ClanInfo& team);
    void InitData() override;

    // Only asks for confirmation. The request starts when the player agrees.
    void LeaveBtnDelegate();
    void EditBtnDelegate();
    void ReportTeamDelegate();

    WeakRef<Label> clanNameTxt;
    WeakRef<TeamFacts> facts;
    WeakRef<SceneObject> ownerPanel, otherPlayerPanel, reportButton;

private:
    // A copy from the time of opening, which later replies don't update.
    ClanInfo clanInfo;
};
BOOST_DESCRIBE_STRUCT(MyClanInfoPopup, (BasePopup),
                      (clanNameTxt, facts, ownerPanel, otherPlayerPanel, reportButton, LeaveBtnDelegate,
                       EditBtnDelegate, ReportTeamDelegate))

}  // namespace brisklane
