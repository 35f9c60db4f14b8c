/*
 * Shows a request to join the team and sends the owner's answer. FillDetail stores the applicant's
 * ID and the time of the request, which the buttons rely on. Either button starts the reply,
 * removes the row without waiting for it and then reports the action. Only an acceptance is
 * followed up: Accept waits for the reply, reloads the team and shows a toast if the player didn't
 * get in.
 */
#include <algorithm>

#include "analytics/reports/TeamAction.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "meta_shell/MainUI.h"
#include "social/PlayerName.h"
#include "social/feed/ClanChatPanel.h"
#include "social/feed/FeedRow.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

// Lets the team's owner accept or reject a player who wants to join.
class JoinRequestPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void YesBtnDelegate();
    void NoBtnDelegate();

    WeakRef<PlayerName> playerName;

private:
    void Remove();

    WeakRef<ClanChatPanel> chatPanel;
    std::string applicant;
    UtcTime requestedAt;
};
BOOST_DESCRIBE_STRUCT(JoinRequestPanel, (FeedRow), (playerName, YesBtnDelegate, NoBtnDelegate))

DESCRIBE_COMPONENT(JoinRequestPanel);

namespace {

// Tells the owner why a player couldn't join. Call it after the team has been loaded again.
void ExplainFailedJoin(const std::string& applicant, const std::string& status) {
    const ClanInfo* team = Teams().MyClan();
    if (team && std::ranges::count(team->Members, applicant, &ClanMemberInfo::ID) > 0) return;  // joined after all
    if (status == "NotFound") return TextFeedbackManager::ShowToast("strRequestIsGone");
    // A full team is named before its level requirement. With room left and RequiredLevel 20, the
    // toast names level 20; with RequiredLevel 1, the general failure toast below is used.
    if (team && status == "Forbidden") {
        if (team->MemberCount >= TeamManager::MAX_MEMBER_COUNT) return TextFeedbackManager::ShowToast("strClanIsFull");
        if (team->RequiredLevel > 1) return TextFeedbackManager::ShowToast("strTeamNeedsLevel", team->RequiredLevel);
    }
    TextFeedbackManager::ShowToast("strRequestFailed");
}

// Takes its arguments by value, since it goes on after the row that started it has been removed.
// The reload must come before the explanation, which reads the member list, the count and the
// level from the team.
Task<> Accept(std::string applicant, WeakRef<ClanChatPanel> feed) {
    const JoinReply reply = AWAIT(Teams().JoinTeamRequestResponse(applicant, true));
    AWAIT(ClanChatPanel::ReloadTeam(feed));
    if (!reply.isAccepted) ExplainFailedJoin(applicant, reply.status);
}

}  // namespace

void JoinRequestPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) {
    chatPanel = &feed;
    applicant = entry.MessageID;
    requestedAt = entry.SendTime;
    playerName->Show(entry.SenderName, entry.BattlePassId);
}

void JoinRequestPanel::YesBtnDelegate() {
    const ClanInfo* team = Teams().MyClan();
    if (!team) return;
    // A copy that already counts the applicant as a member, because the report doesn't wait for
    // the reply.
    TeamInfo teamInfo = Describe(*team);
    ++teamInfo.Members;
    Accept(applicant, chatPanel);
    Remove();
    ReportTeamAction(teamInfo, "join_accept");
}

void JoinRequestPanel::NoBtnDelegate() {
    const ClanInfo* team = Teams().MyClan();
    if (!team) return;
    const TeamInfo teamInfo = Describe(*team);
    const auto waited = std::chrono::duration_cast<std::chrono::seconds>(Clock::UtcNow() - requestedAt);
    Teams().JoinTeamRequestResponse(applicant, false);
    Remove();
    ReportTeamAction(teamInfo, "join_request_rejected", static_cast<int>(waited.count()));
}

void JoinRequestPanel::Remove() {
    chatPanel->DeleteChatItem(applicant);
    MainUI::Instance()->UpdateClanNotificationIndicator();
}

}  // namespace brisklane
