/*
 * Shows the player's own team, with actions to leave, edit or report it. `InitData` copies the
 * team to `clanInfo`, and the button handlers pass that copy on. Leaving takes two steps: a
 * confirmation, and then the free function `LeaveTeam`, which runs when this popup has already
 * been told to close.
 */
#include "social/teams/popups/MyClanInfoPopup.h"

#include "analytics/reports/TeamAction.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChestEventPopup.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/EditClanInfoPopup.h"
#include "social/teams/popups/TeamFacts.h"
#include "social/teams/popups/TeamReport.h"
#include "social/teams/screen/ClanScreen.h"

namespace brisklane {

DESCRIBE_COMPONENT(MyClanInfoPopup);

namespace {

Task<> LeaveTeam(TeamInfo team) {
    // Opens full chests while the player still belongs to the team.
    ClanChestEventPopup::OpenFullChests();
    // The screen may disappear during the request, so a weak reference is kept and tested again
    // afterwards.
    const WeakRef<ClanScreen> screen = ClanScreen::Instance();
    if (screen) screen->ShowLoading(true);
    // The report describes the team without the player: 12 members are reported as 11.
    --team.Members;
    const bool left = AWAIT(Teams().LeaveTeam());
    // Comes before the test of the screen, so that leaving is reported even if the screen is gone.
    if (left) ReportTeamAction(team, "left");
    if (!screen) co_return;
    screen->ShowLoading(false);
    if (left) screen->DisableClanPanel();
}

}  // namespace

void MyClanInfoPopup::Open(const ClanInfo& team) { PopupManager::Open(eGamePopups::MY_CLAN_INFO_POPUP, {team}); }

const PopupSample sample({eGamePopups::MY_CLAN_INFO_POPUP, eGamePopups::EDIT_CLAN_INFO_POPUP}, [](eGamePopups popup) {
    const ClanInfo* team = Teams().MyClan();
    if (!team) throw Exception("this player has no team");
    PopupManager::Open(popup, {*team});
});

void MyClanInfoPopup::InitData() {
    clanInfo = Argument<ClanInfo>();
    clanNameTxt->text = clanInfo.ClanName;
    facts->Show(clanInfo);
    // Ownership is decided by comparing ids, and exactly one of the two panels is shown.
    const bool isOwner = clanInfo.OwnerId == Account().UserId();
    ownerPanel->SetActive(isOwner);
    otherPlayerPanel->SetActive(!isOwner);
    reportButton->SetActive(CanReportTeams());
}

void MyClanInfoPopup::LeaveBtnDelegate() {
    const LanguageManager& texts = LanguageManager::Instance();
    // The callback holds a description made now rather than `this`, because the popup closes
    // before the player answers.
    ConfirmationPopup::Open({.title = texts.GetTextFromID("strLeaveClan"),
                             .message = texts.GetTextFromID("strWantToLeaveClan"),
                             .yes = texts.GetTextFromID("strYes"),
                             .no = texts.GetTextFromID("strNo")},
                            [team = Describe(clanInfo)](bool confirmed) {
                                if (confirmed) LeaveTeam(team);
                            });
    ClosePopup(true);
}

void MyClanInfoPopup::EditBtnDelegate() {
    EditClanInfoPopup::Open(clanInfo);
    ClosePopup(true);
}

void MyClanInfoPopup::ReportTeamDelegate() { ConfirmTeamReport(clanInfo); }

}  // namespace brisklane
