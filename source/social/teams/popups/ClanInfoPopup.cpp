/*
 * Shows a team that the player may join, first with what the caller knows and then with the
 * backend's reply. `InitData` displays the argument and starts `Load`, which replaces `clanInfo`,
 * adds the members and buttons, and asks for the score last. The button handlers go through
 * `CheckCanJoin` and then start the free functions `Join` or `Apply`. These work on their own
 * copies, so they can finish after the popup is gone.
 */
#include "social/teams/popups/ClanInfoPopup.h"

#include "analytics/reports/TeamAction.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/dialogs/GetUserNamePopup.h"
#include "social/boards/LeaderboardManager.h"
#include "social/feed/ClanChestEventPopup.h"
#include "social/feed/JoinPopups.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/TeamFacts.h"
#include "social/teams/popups/TeamReport.h"
#include "social/teams/screen/ClanMemberPanel.h"
#include "social/teams/screen/ClanScreen.h"
#include "social/teams/screen/TeamRows.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanInfoPopup);

namespace {

// Does nothing if there is no team screen, so callers needn't check for one.
void ShowLoading(bool on) {
    if (ClanScreen::Instance()) ClanScreen::Instance()->ShowLoading(on);
}

void OnJoined() {
    SoundBase::PlayOneShot(AudioClip("team_joined"));
    if (MainUI::Instance()) {
        MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
        ClanScreen::Instance()->EnableClanPanel(true);
    }
    ReportTeamAction(Describe(*Teams().MyClan()), "joined");
    GetUserNamePopup::OpenForGuest();
}

// Don't use the popup here, because it may be closed before the reply arrives.
Task<> Join(std::string teamId) {
    // Must come before the request: joining can make the player leave the old team, and the full
    // chests are opened while that team is still the player's.
    ClanChestEventPopup::OpenFullChests();
    ShowLoading(true);
    const bool joined = AWAIT(Teams().JoinTeam(teamId));
    ShowLoading(false);
    if (joined) co_return OnJoined();
    TextFeedbackManager::ShowToast("strNoLBMsg");
    // The player may have left the old team.
    if (ClanScreen::Instance()) ClanScreen::Instance()->EnableClanPanel(false);
}

// Takes copies of the id and the description, because the player can close the popup while the
// request is under way. The status "Conflict" is told apart from other refusals, since it means
// that the player has applied before.
Task<> Apply(std::string teamId, TeamInfo team) {
    const JoinReply reply = AWAIT(Teams().JoinTeamRequest(teamId));
    if (reply.isAccepted) {
        TextFeedbackManager::ShowToast("strSuccessfullyApplied");
        ReportTeamAction(team, "join_request", 0, eAnalyticsEventReportingType::Both);
    } else if (reply.status == "Conflict") {
        TextFeedbackManager::ShowToast("strAlreadyApplied");
    }
}

Task<> OpenSample(eGamePopups popup) {
    const std::optional<std::vector<ClanInfo>> teams = AWAIT(Teams().SearchTeam(""));
    if (!teams) co_return;
    if (popup == eGamePopups::CLAN_INFO_POPUP) co_return ClanInfoPopup::Open(teams->front());
    // Takes the team to leave first and the team to join second. If the player has no team, the
    // last result plays the old one: with results A, B and C, the popup offers to switch from C to
    // A. The callback is empty, so confirming the sample joins nothing.
    SwitchClanPopup::Open([] {}, Teams().MyClan() ? *Teams().MyClan() : teams->back(), teams->front());
}

}  // namespace

void ClanInfoPopup::Open(const ClanInfo& team, PopupOptions options) {
    PopupManager::Open(eGamePopups::CLAN_INFO_POPUP, {team}, options);
}

const PopupSample sample({eGamePopups::CLAN_INFO_POPUP, eGamePopups::SWITCH_CLAN_POPUP},
                         [](eGamePopups popup) { OpenSample(popup); });

void ClanInfoPopup::InitData() {
    // The type must match what `Open` puts into the argument list.
    clanInfo = Argument<ClanInfo>();
    // Which button fits depends on the team's type, which the caller may not know. `AddMembers`
    // shows the right one after the reply.
    for (const auto& button : {joinBtnObj, applyBtnObj, reportTeamBtnObj}) button->SetActive(false);
    clanNameTxt->text = clanInfo.ClanName;
    facts->Show(clanInfo);
    facts->Object().SetActive(clanInfo.MemberCount > 0);  // leaderboards only know the name
    StartRoutine(Load());
}

Routine ClanInfoPopup::Load() {
    std::optional<ClanInfo> team = AWAIT(Teams().GetTeam(clanInfo.ClanId));
    // Without a reply, the message stays where the members would be, and the buttons stay hidden,
    // so nobody can join on incomplete data.
    if (!team) co_return status->SetStringId("strNoLBMsg");
    if (team->MemberCount == 0) {  // the team was deleted after the list was loaded
        TextFeedbackManager::ShowToast("strTeamIsGone");
        co_return ClosePopup(false);
    }
    team->Score = clanInfo.Score;  // keep it until it has been loaded again
    clanInfo = std::move(*team);
    // Comes before the request for the score, so that the members and buttons don't have to wait
    // for the leaderboard.
    AddMembers();
    const std::optional<int> score = AWAIT(LeaderboardManager::Instance().GetTeamScore(clanInfo.ClanId));
    // Without a new score, the one from the caller stays on display.
    if (!score) co_return;
    clanInfo.Score = *score;
    facts->Show(clanInfo);
}

// Needs the loaded team in `clanInfo`, because the type and the members are read from it.
void ClanInfoPopup::AddMembers() {
    status->Object().SetActive(false);
    facts->Object().SetActive(true);
    facts->Show(clanInfo);
    // Each type other than `Open` gets the button to apply, so exactly one of the two buttons is
    // visible.
    const bool isOpen = clanInfo.ClanType == eClanType::Open;
    joinBtnObj->SetActive(isOpen);
    applyBtnObj->SetActive(!isOpen);
    reportTeamBtnObj->SetActive(CanReportTeams());
    ShowRows<ClanMemberPanel>(*listContents, clanMemberPanelPrefab, clanInfo.Members);
}

// --- joining

bool ClanInfoPopup::CheckCanJoin() const {
    // The first rule that fails decides the message. Say teams unlock at level 20, and this one is
    // full and requires level 30. A player at level 10 reads about the unlock level, and one at
    // level 25 that the team is full. With a free place, the latter would read that the level is
    // too low.
    const int unlockLevel = TeamRules().UnlockLevel;
    const int level = Player().CurrentMatchThreeLevel;
    if (level < unlockLevel)
        TextFeedbackManager::ShowToast("strPassLevelUnlockClan", unlockLevel);
    else if (clanInfo.MemberCount >= TeamManager::MAX_MEMBER_COUNT)
        TextFeedbackManager::ShowToast("strClanIsFull");
    else if (level < clanInfo.RequiredLevel)
        TextFeedbackManager::ShowToast("strLevelNotEnoughForThisClan");
    else
        return true;
    return false;
}

void ClanInfoPopup::JoinBtnDelegate() {
    if (!CheckCanJoin()) return;
    const ClanInfo* mine = Teams().MyClan();
    // Leaves the popup open, unlike the two cases below, which close it.
    if (mine && mine->ClanId == clanInfo.ClanId) return TextFeedbackManager::ShowToast("strAlreadyInClan");
    // The callback captures only the id, because this popup closes before the player answers.
    if (mine)
        SwitchClanPopup::Open([id = clanInfo.ClanId] { Join(id); }, *mine, clanInfo);
    else
        Join(clanInfo.ClanId);
    ClosePopup(true);
}

// Unlike joining, applying never offers to switch: a player who has a team must leave it first.
// The popup stays open after the request is sent.
void ClanInfoPopup::ApplyBtnDelegate() {
    if (!CheckCanJoin()) return;
    if (const ClanInfo* mine = Teams().MyClan())
        return TextFeedbackManager::ShowToast(mine->ClanId == clanInfo.ClanId ? "strAlreadyInClan"
                                                                              : "strLeaveBeforeJoiningNew");
    Apply(clanInfo.ClanId, Describe(clanInfo));
}

void ClanInfoPopup::ReportTeamDelegate() { ConfirmTeamReport(clanInfo); }

}  // namespace brisklane
