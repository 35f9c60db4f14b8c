/*
 * Shows the team's feed and keeps its rows in step with the entries that the team manager holds.
 * `UpdatePanel` draws the team's header and the button for asking lives at once, then starts
 * `LoadEntries`, which waits for the server and only then changes the rows. Rows are kept by entry
 * id: known ones are refreshed, vanished ones destroyed and new ones created from a template
 * chosen by type. The coroutines hold the panel weakly and check it after each wait, because it
 * may be gone by then.
 */
#include "social/feed/ClanChatPanel.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/reports/TeamAction.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/ScrollView.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"
#include "social/InviteFriends.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/FeedRow.h"
#include "social/feed/TeamChatOptions.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanChatPanel);

namespace {

constexpr auto joinedMessageLifetime = std::chrono::minutes(60);
constexpr double onlineTimeout = 300;  // seconds since the last activity
constexpr double bonusDelay = 1;

const std::string& UserId() { return Account().UserId(); }

// The player counts as online whatever the record says. Others need the flag or recent activity:
// 299 seconds ago is online, 300 is not.
bool IsOnline(const ClanMemberInfo& member) {
    return member.IsOnline || member.ID == UserId() || member.LastActivityDuration < onlineTimeout;
}

Task<> RequestLives(WeakRef<ClanChatPanel> feed) {
    const bool requested = AWAIT(Teams().RequestLives());
    if (!feed) co_return;
    // The player's request has the user id as its entry id. Without this deletion, `ShowEntry`
    // would find the known id and refresh the old row instead of adding a new one.
    if (requested)
        feed->DeleteChatItem(UserId());  // the earlier request
    else
        TextFeedbackManager::ShowToast("strRequestFailed");
    // Runs after a failure too, so the button, which was disabled when the request started, again
    // follows the team's `NextAskLivesTime`.
    feed->UpdatePanel();
}

}  // namespace

void ClanChatPanel::Enabled() {
    if (Teams().MyClan()) UpdatePanel();
}

void ClanChatPanel::UpdatePanel() {
    const ClanInfo* team = Teams().MyClan();
    if (!team) return;
    ShowTeam(*team);
    // `DeleteList` only sets a flag that `ClearListItems` acts on, so this check has to come
    // first. Otherwise the rows of the previous team would stay until a later update.
    if (std::exchange(shownTeam, team->ClanId) != team->ClanId) DeleteList();
    ClearListItems();
    ShowAskLives(team->NextAskLivesTime);
    LoadEntries(this);
}

Task<> ClanChatPanel::LoadEntries(WeakRef<ClanChatPanel> feed) {
    const bool loaded = AWAIT(Teams().GetTeamActivities(UserId()));
    // After a failed load the existing rows stay as they are, and the join bonus waits for a later
    // successful load.
    if (!feed || !loaded) co_return;
    feed->UpdateChatList();
    feed->GiveJoinBonus();
    if (MainUI::Instance()) MainUI::Instance()->UpdateClanNotificationIndicator();
}

Task<> ClanChatPanel::ReloadTeam(WeakRef<ClanChatPanel> feed) {
    AWAIT(Teams().GetMyTeam());
    // The panel may still exist but be hidden. Then nothing is drawn here, and `Enabled` updates
    // it when it is shown again.
    if (feed && feed->IsActive()) feed->UpdatePanel();
}

void ClanChatPanel::ShowTeam(const ClanInfo& team) {
    ShowTeamBadge(*clanBadge, team.ClanBadge);
    clanNameTxt->text = team.ClanName;
    inviteBtn->SetActive(CanInviteFriends());
    onlineMemberCountTxt->text = LanguageManager::Instance().GetFormattedText(
        "strOnlinePlayerCount", std::ranges::count_if(team.Members, IsOnline), TeamManager::MAX_MEMBER_COUNT);
}

// --- the bonus for joining the first team

void ClanChatPanel::GiveJoinBonus() {
    UserData& player = Player();
    // This flag is kept in the player's data rather than per team, so joining a second team gives
    // nothing.
    if (player.UserDataBooleans.JoinClanBonusGiven) return;
    const GenericRewardData bonus{.CoinReward = TeamRules().JoinBonus};
    {
        // The flag and the reward belong to one transaction, so that neither is saved without the
        // other. `GrantReward` runs in the lambda's capture, which is evaluated right here. Only
        // the popup waits for `bonusDelay`.
        const SaveTransaction once;
        player.JoinClanBonusGiven();
        CallLater(bonusDelay, [given = GrantReward(bonus)] {
            GenericPremiumRewardPopup::Open(given, LanguageManager::Instance().GetTextFromID("strJoiningReward"));
        });
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(bonus, "team_joining_bonus", 0);
}

// --- the feed

void ClanChatPanel::ClearListItems() {
    // The exchange also resets the flag, so one `DeleteList` clears the feed once and later
    // updates keep their rows.
    if (!std::exchange(clearAllItems, false)) return;
    for (const auto& [id, row] : rows) row.panel->Object().Destroy();
    rows.clear();
}

void ClanChatPanel::DeleteChatItem(const std::string& id) {
    // `extract` takes the row out of the map before its object is destroyed. An unknown id gives
    // an empty node, and nothing happens.
    const auto row = rows.extract(id);
    if (row) row.mapped().panel->Object().Destroy();
}

void ClanChatPanel::UpdateChatList() {
    if (!Object().IsActive()) return;
    std::vector<ChatMessageInfo> feed = Teams().TeamActivities();
    // New rows are created in this order, oldest first. The stable sort leaves entries with equal
    // times in the order in which they came.
    std::ranges::stable_sort(feed, {}, &ChatMessageInfo::SendTime);

    std::vector<std::string> gone;
    for (const auto& [id, row] : rows) {
        const auto entry = std::ranges::find(feed, id, &ChatMessageInfo::MessageID);
        // The type decides the template, so an entry that keeps its id but changes its type loses
        // its row here and gets a new one below. The ids are collected first because erasing
        // inside the loop would invalidate its iterator.
        if (entry == feed.end() || entry->MessageType != row.type) gone.push_back(id);
    }
    for (const std::string& id : gone) DeleteChatItem(id);

    bool changed = !gone.empty();
    // `|=` calls `ShowEntry` for every entry. A short-circuiting `||` would stop adding rows after
    // the first change.
    for (const ChatMessageInfo& entry : feed) changed |= ShowEntry(entry);
    emptyFeed->SetActive(rows.empty());
    // The feed scrolls only when rows came or went. A mere refresh of known rows leaves the
    // player's scroll position alone.
    if (changed) StartRoutine(ScrollAfterLayout());
}

// Returns true if it adds a row.
bool ClanChatPanel::ShowEntry(const ChatMessageInfo& entry) {
    // Known rows are handled before the age check in `TemplateFor`, so a shown join message stays
    // past its lifetime until its row is removed for another reason.
    if (const auto known = rows.find(entry.MessageID); known != rows.end()) {
        known->second.panel->UpdatePanel(entry);
        return false;
    }
    const Template* form = TemplateFor(entry);
    const WeakRef<SceneObject> made = form ? form->Create(chatListContents.Get()) : nullptr;
    if (!made) return false;
    FeedRow* panel = made->Get<FeedRow>();
    rows[entry.MessageID] = {panel, entry.MessageType};
    panel->FillDetail(entry, *this);
    return true;
}

// Returns `nullptr` if the entry is too old to be shown.
const Template* ClanChatPanel::TemplateFor(const ChatMessageInfo& entry) const {
    switch (entry.MessageType) {
        case eClanMessageType::AskLives:
            return &requestLifePanelPrefab;
        case eClanMessageType::JoinRequest:
            return &joinRequestPanelPrefab;
        case eClanMessageType::JoinedClan:
        case eClanMessageType::LeftClan:
            // A message sent 59 minutes ago gets a row, and one sent 60 minutes ago doesn't.
            return Clock::UtcNow() - entry.SendTime < joinedMessageLifetime ? &joinLeaveClanPanelPrefab : nullptr;
        case eClanMessageType::Announcement:
            return &announcementPanelPrefab;
        case eClanMessageType::BattlePass:
            return &battlePassActivePanelPrefab;
        case eClanMessageType::BattlePassReward:
            return &battlePassRewardPanelPrefab;
        default:
            return entry.SenderId == UserId() ? &selfChatMsgPanelPrefab : &otherChatMsgPanelPrefab;
    }
}

Routine ClanChatPanel::ScrollAfterLayout() {
    // Rows added or destroyed in this frame have to be laid out first, or the position would be
    // applied to the old content height.
    co_await EndOfFrame();
    chatScrollRect->SetVerticalPosition(0);
}

// --- requests for lives

void ClanChatPanel::ShowAskLives(UtcTime nextTime) {
    // Less than a second of waiting counts as none. With 30 seconds left, the disabled button and
    // the countdown are shown instead.
    const bool mayAsk = nextTime - Clock::UtcNow() < std::chrono::seconds(1);
    askLivesBtn->SetActive(mayAsk);
    askLivesDisabledBtn->SetActive(!mayAsk);
    if (mayAsk) return;
    askLivesTimer->AddListner([self = WeakRef(this)] {
        if (self) self->AskLifeWaitTimeUp();
    });
    askLivesTimer->SetUTCTime(nextTime);
}

void ClanChatPanel::AskLifeWaitTimeUp() {
    askLivesBtn->SetActive(true);
    askLivesDisabledBtn->SetActive(false);
}

void ClanChatPanel::AskLivesBtnDelegate() {
    const ClanInfo* team = Teams().MyClan();
    if (!team) return;
    const LivesManager* lives = LivesManager::Instance().Get();
    // Asking is refused once the inbox holds `AskLivesLimit` lives. With a limit of 5, the player
    // can ask with 4 but not with 5. If there is no lives manager, the check is skipped.
    if (lives && std::ssize(lives->LivesInventoryList()) >= TeamRules().AskLivesLimit)
        return TextFeedbackManager::ShowToast("strInboxFull", TeamRules().AskLivesLimit);
    // Described before the request starts, so that the report below doesn't depend on `team` still
    // pointing to the same data.
    const TeamInfo teamInfo = Describe(*team);
    // Disables the button at once, without waiting for the reply, so that a second tap can't send
    // another request. `RequestLives` later corrects it through `UpdatePanel`.
    ShowAskLives(Clock::UtcNow() + std::chrono::seconds(TeamRules().AskLivesWaitTime));
    if (options->AreStickersVisible()) options->ToggleStickersMenu();
    RequestLives(this);
    ReportTeamAction(teamInfo, "lives_requested");
}

void ClanChatPanel::InviteFriend() { InviteFriends(); }

}  // namespace brisklane
