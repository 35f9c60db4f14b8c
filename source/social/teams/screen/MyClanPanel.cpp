/*
 * Shows the player's team with its members, and lets a member be removed. UpdatePanel copies the
 * team from the team manager into myClan, from which the header and the rows are filled. A removal
 * passes from ShowKickButton through ConfirmKick to Kick, which reloads the team and updates the
 * panel again.
 */
#include "social/teams/screen/MyClanPanel.h"

#include "analytics/reports/TeamAction.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/popups/ContextButton.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/MyClanInfoPopup.h"
#include "social/teams/screen/ClanMemberPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(MyClanPanel);

void MyClanPanel::UpdatePanel() {
    const ClanInfo* team = Teams().MyClan();
    // Without a team, the panel keeps what it showed last.
    if (!team) return;
    myClan = *team;
    ShowTeamBadge(*clanBadge, myClan.ClanBadge);
    clanNameTxt->text = myClan.ClanName;
    clanMemberCountTxt->text = MemberCountText(myClan);
    AddMembers();
}

void MyClanPanel::AddMembers() {
    const int count = static_cast<int>(myClan.Members.size());
    // Begin starts the list at the top, so it is used only while the list is empty. Later updates
    // just change the count.
    if (listContents->Count() > 0) return listContents->SetCount(count);
    // The callback reads myClan when a row is filled, so rows filled after an update get the new
    // members.
    listContents->Begin(clanMemberPanelPrefab, count, [this](SceneObject& row, int index) {
        row.Need<ClanMemberPanel>().FillDetail(myClan.Members[static_cast<std::size_t>(index)], this);
    });
}

void MyClanPanel::InfoBtnDelegate() {
    const ClanInfo* team = Teams().MyClan();  // the owner may have edited the team since
    if (!team) return;
    MyClanInfoPopup::Open(*team);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

void MyClanPanel::Disabled() {
    if (kickBtnOption) kickBtnOption->Close();
}

// --- removing members

bool MyClanPanel::IsOwner() const { return myClan.OwnerId == Account().UserId(); }

void MyClanPanel::ShowKickButton(const ClanMemberInfo& member, const SceneObject& row) {
    // The member is captured by value, because the caller's reference may not last until the
    // button is pressed.
    kickBtnOption->Show(row.WorldRect().Center(), [self = WeakRef(this), member] {
        if (self) self->ConfirmKick(member);
    });
}

void MyClanPanel::ConfirmKick(const ClanMemberInfo& member) {
    const LanguageManager& texts = LanguageManager::Instance();
    ConfirmationPopup::Open({.title = texts.GetTextFromID("strKickMember"),
                             .message = texts.GetFormattedText("strWantToKickOut", member.Name),
                             .yes = texts.GetTextFromID("strYes"),
                             .no = texts.GetTextFromID("strNo")},
                            [self = WeakRef(this), id = member.ID](bool confirmed) {
                                if (confirmed && self) Kick(self, id);
                            });
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

Task<> MyClanPanel::Kick(WeakRef<MyClanPanel> panel, std::string memberId) {
    // Described before the first wait, since the panel may be gone afterwards.
    TeamInfo team = Describe(panel->myClan);
    // The report gives the size after the removal: a team of 20 is reported with 19. myClan itself
    // changes only when the team is reloaded.
    --team.Members;
    const bool kicked = AWAIT(Teams().KickTeamMember(memberId));
    if (kicked) ReportTeamAction(team, "kick");
    AWAIT(Teams().GetMyTeam());  // even without a reply, because only the reply may have been lost
    if (panel) panel->UpdatePanel();
}

}  // namespace brisklane
