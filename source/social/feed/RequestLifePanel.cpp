/*
 * Shows how many lives a member has received and lets the player send one. UpdatePanel draws the
 * row from a feed entry, both at first and after a reload. A tap on the help button checks the
 * team, the connection and the help limit, then starts Send and switches the buttons without
 * waiting. Send outlives the tap: it awaits the reply and either rewards the player on the row,
 * says that the life is still on its way, or reloads the team to explain the failure.
 */
#include <fmt/core.h>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/reports/TeamAction.h"
#include "backend/clients/QuvoTeamManager.h"
#include "engine/draw/Label.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GenericRewardData.h"
#include "game/texts/NumberText.h"
#include "game/utilities/Utility.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/TopHudManager.h"
#include "social/PlayerName.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChatPanel.h"
#include "social/feed/FeedRow.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

// A member's request for lives. The player gets some coins for sending one.
class RequestLifePanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void UpdatePanel(const ChatMessageInfo& entry) override;
    void HelpBtnDelegate();

    WeakRef<PlayerName> playerName;
    WeakRef<Slider> livesReceivedBar;
    WeakRef<Label> lifeReceivedCount;
    WeakRef<SceneObject> helpBtn, helpDisabledBtn;
    WeakRef<Label> helpRewardTxt;
    WeakRef<SceneObject> coinObject;

    void Enabled() override;

private:
    // Static and given weak references, because the row or the feed may be gone when the reply
    // arrives. The ID is a copy for the same reason.
    static Task<> Send(WeakRef<RequestLifePanel> row, WeakRef<ClanChatPanel> feed, std::string id);
    void ShowOutcome(bool sent);
    void ShowReward(int coins);

    WeakRef<ClanChatPanel> chatPanel;
    std::string requestId;
};
BOOST_DESCRIBE_STRUCT(RequestLifePanel, (FeedRow),
                      (playerName, livesReceivedBar, lifeReceivedCount, helpBtn, helpDisabledBtn, helpRewardTxt,
                       coinObject, HelpBtnDelegate))

DESCRIBE_COMPONENT(RequestLifePanel);

namespace {

bool IsPlayer(const ChatMessageInfo& entry) { return entry.SenderId == Account().UserId(); }

bool HasReachedHelpLimit(const ClanInfo& team) {
    // Both parts are needed: a count at the maximum no longer blocks once its reset time has
    // passed.
    return team.HelpCount >= TeamRules().MaxHelpPerHr && team.HelpCountResetTime > Clock::UtcNow();
}

void ShowHelpLimit(const ClanInfo& team) {
    const auto left = team.HelpCountResetTime - Clock::UtcNow();
    TextFeedbackManager::ShowToast("strHelpWaitTime",
                                   std::chrono::duration_cast<std::chrono::minutes>(left).count() + 1);
}

// The pointer leads into the team's activity list, so use it at once and look it up again after an
// await.
const ChatMessageInfo* FindRequest(const std::string& id) {
    const std::vector<ChatMessageInfo>& feed = Teams().TeamActivities();
    const auto request = std::ranges::find(feed, id, &ChatMessageInfo::MessageID);
    return request == feed.end() ? nullptr : &*request;
}

// Tells the player why the life wasn't sent. Call it after the team has been loaded again.
void ExplainUnsentLife(const std::string& id) {
    const ChatMessageInfo* request = FindRequest(id);
    const ClanInfo* team = Teams().MyClan();
    // A missing request can't be read, so it is ruled out first. A request that wants no more
    // lives is then given as the reason even if the limit has been reached too.
    if (!request) return TextFeedbackManager::ShowToast("strRequestIsGone");
    if (!request->IsHelpWanted()) return TextFeedbackManager::ShowToast("strOthersHelped");
    if (team && HasReachedHelpLimit(*team)) return ShowHelpLimit(*team);
    TextFeedbackManager::ShowToast("strRequestFailed");
}

}  // namespace

void RequestLifePanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) {
    chatPanel = &feed;
    UpdatePanel(entry);
}

void RequestLifePanel::Enabled() {
    helpRewardTxt->text = std::string();  // clear the reward for an earlier life
    WeakRef(Object().Get<Animator>())->SetTrigger("GoToDefault");
}

void RequestLifePanel::UpdatePanel(const ChatMessageInfo& entry) {
    requestId = entry.MessageID;
    // The player's own row takes the name from the local profile, not from the entry.
    const std::string own = Player().PlayerName;
    playerName->Show(IsPlayer(entry) ? own : entry.SenderName, entry.BattlePassId);
    livesReceivedBar->SetMax(ChatMessageInfo::livesInRequest);
    livesReceivedBar->SetValue(static_cast<float>(entry.LivesReceivedCount));
    lifeReceivedCount->text = fmt::format("{}/{}", entry.LivesReceivedCount, ChatMessageInfo::livesInRequest);
    // While a life is on its way, the button stays disabled even if a reload redraws the row. The
    // player's own request shows neither button; the others show exactly one.
    const bool canHelp = entry.IsHelpWanted() && !TeamClient().IsSendingLives(requestId);
    helpBtn->SetActive(!IsPlayer(entry) && canHelp);
    helpDisabledBtn->SetActive(!IsPlayer(entry) && !canHelp);
}

void RequestLifePanel::HelpBtnDelegate() {
    const ClanInfo* team = Teams().MyClan();
    if (!team) return;
    if (!Utility::CheckInternet()) return TextFeedbackManager::ShowToast("strNoInternet");
    if (HasReachedHelpLimit(*team)) return ShowHelpLimit(*team);
    const GenericRewardData reward{.CoinReward = TeamRules().LivesHelpReward};
    const TeamInfo helped = Describe(*team);
    Send(this, chatPanel, requestId);
    MainUI::Instance()->UpdateClanNotificationIndicator();
    // Switched at once, so that a second tap can't send another life before the reply.
    helpBtn->SetActive(false);
    helpDisabledBtn->SetActive(true);
    ReportTeamAction(helped, "life_sent");
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "life_sent", 0);
}

Task<> RequestLifePanel::Send(WeakRef<RequestLifePanel> row, WeakRef<ClanChatPanel> feed, std::string id) {
    const bool sent = AWAIT(Teams().SendLives(id));
    // A false result alone doesn't mean failure: while IsSendingLives still holds for this ID, the
    // life is pending, and the player is told so below.
    if (!sent && !TeamClient().IsSendingLives(id)) {
        AWAIT(ClanChatPanel::ReloadTeam(feed));
        co_return ExplainUnsentLife(id);
    }
    if (!sent) TextFeedbackManager::ShowToast("strLifeOnItsWay");
    if (row && row->IsActive()) row->ShowOutcome(sent);
}

void RequestLifePanel::ShowOutcome(bool sent) {
    if (sent) ShowReward(TeamRules().LivesHelpReward);
    // Looked up again, since the entry may have changed or left the feed during the wait. Without
    // one, the row stays as it is.
    if (const ChatMessageInfo* request = FindRequest(requestId)) UpdatePanel(*request);
}

void RequestLifePanel::ShowReward(int coins) {
    helpRewardTxt->text = "+" + NumberText(coins);
    Object().Need<Animator>().SetTrigger("Help");
    // Only animate the coins: the player has had them since the reply arrived.
    const RewardItem reward{.Amount = coins, .PendingAmount = PendingAmount(RewardKind::Coins, coins)};
    TopHudManager::Instance()
        ->Counter(RewardKind::Coins)
        .Collect(reward, *coinObject, {}, PopupManager::Instance()->popupParentObj.Get());
}

}  // namespace brisklane
