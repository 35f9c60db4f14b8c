#include "analytics/reports/TeamAction.h"
#include "engine/scene/Describe.h"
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
    void Reply(bool accept, std::function<void(bool)> answered = {});

    WeakRef<ClanChatPanel> chatPanel;
    std::string applicant;
    UtcTime requestedAt;
};
BOOST_DESCRIBE_STRUCT(JoinRequestPanel, (FeedRow), (playerName, YesBtnDelegate, NoBtnDelegate))

DESCRIBE_COMPONENT(JoinRequestPanel);

void JoinRequestPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) {
    chatPanel = &feed;
    applicant = entry.MessageID;
    requestedAt = entry.SendTime;
    playerName->Show(entry.SenderName, entry.BattlePassId);
}

void JoinRequestPanel::YesBtnDelegate() {
    const ClanInfo* team = TeamManager::Instance().MyClan();
    if (!team) return;
    TeamInfo teamInfo = Describe(*team);
    ++teamInfo.Members;
    Reply(true, [feed = chatPanel](bool) {
        TeamManager::Instance().GetMyTeam([feed](bool) {
            if (feed && feed->IsActive()) feed->UpdatePanel();
        });
    });
    ReportTeamAction(teamInfo, "join_accept");
}

void JoinRequestPanel::NoBtnDelegate() {
    const ClanInfo* team = TeamManager::Instance().MyClan();
    if (!team) return;
    const TeamInfo teamInfo = Describe(*team);
    const auto waited = std::chrono::duration_cast<std::chrono::seconds>(Clock::UtcNow() - requestedAt);
    Reply(false);
    ReportTeamAction(teamInfo, "join_request_rejected", static_cast<int>(waited.count()));
}

// Also removes the row.
void JoinRequestPanel::Reply(bool accept, std::function<void(bool)> answered) {
    TeamManager::Instance().JoinTeamRequestResponse(applicant, accept, std::move(answered));
    chatPanel->DeleteChatItem(applicant);
    MainUI::Instance()->UpdateClanNotificationIndicator();
}

}  // namespace brisklane
