/*
 * Draws two feed rows about a member's premium pass: an announcement whose ticket leads to the
 * season pass, and a gift that can be claimed. The ticket checks the player's level before it
 * opens anything. The gift is identified by the entry's message ID, which FillDetail stores and
 * ClaimBtnDelegate uses to check for an earlier claim, record this one and remove the entry from
 * the feed.
 */
#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "social/PlayerName.h"
#include "social/feed/FeedRow.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

// Announces that a member has bought the season's premium pass. The ticket on it opens the season pass.
class BattlePassActivePanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void PremiumTicketDelegate();

    WeakRef<Image> ticket;
    WeakRef<PlayerName> playerName;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivePanel, (FeedRow), (ticket, playerName, PremiumTicketDelegate))

// A gift for the team, because a member has bought the season's premium pass. Every other member can claim it once.
class BattlePassRewardPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void ClaimBtnDelegate();

    WeakRef<PlayerName> playerName;
    WeakRef<Button> claimBtn;

private:
    std::string giftId;
};
BOOST_DESCRIBE_STRUCT(BattlePassRewardPanel, (FeedRow), (playerName, claimBtn, ClaimBtnDelegate))

DESCRIBE_COMPONENT(BattlePassActivePanel);
DESCRIBE_COMPONENT(BattlePassRewardPanel);

void BattlePassActivePanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    playerName->Show(entry.SenderName, entry.BattlePassId);
    // An empty icon leaves the picture that the image already has.
    if (const Sprite& icon = BattlePassManager::Instance().TicketIcon()) ticket->sprite = icon;
}

void BattlePassActivePanel::PremiumTicketDelegate() {
    const int unlockLevel = BattlePassManager::Instance().ConfigData().UnlockLevel;
    // With an unlock level of 15, level 14 gets the toast and level 15 goes on to the pass.
    if (Player().CurrentMatchThreeLevel < unlockLevel)
        return TextFeedbackManager::ShowToast("strBattlePassUnlockMsg", unlockLevel);
    MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
    BattlePassPopup::Open();
}

void BattlePassRewardPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    giftId = entry.MessageID;
    playerName->Show(entry.SenderName, entry.BattlePassId);
}

void BattlePassRewardPanel::ClaimBtnDelegate() {
    // Switched off first, so that a second tap can't start another claim.
    claimBtn->interactable = false;
    BattlePassManager& pass = BattlePassManager::Instance();
    // The stored claims decide, as the button's state belongs to this row only.
    if (pass.CheckClaimedTeamReward(giftId)) return;
    // A copy, because the analytics call at the end needs it again.
    const GenericRewardData reward = pass.ConfigData().TeamMemberReward;
    {
        // Recording the claim and granting the reward share this transaction. Keep them together,
        // or a claim could be saved without its reward, or the reverse.
        const SaveTransaction once;
        pass.AddClaimedTeamRewardId(giftId);
        GenericBoxRewardPopup::Open(RewardChest::Silver, {GrantReward(reward)}, {.forceOpen = true});
    }
    Teams().RemoveActivityItem(giftId);
    MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
    MainUI::Instance()->UpdateClanNotificationIndicator();
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "qzp_teamgift", 0);
}

}  // namespace brisklane
