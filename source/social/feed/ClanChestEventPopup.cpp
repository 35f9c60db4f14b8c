/*
 * Shows one chest with its stars, rewards, members and remaining time, and gives its reward when
 * the player opens it. `InitData` copies the chest that the manager puts first, and `UpdateTimer`
 * then chooses between the countdown, the finished panel and the open button. When the countdown
 * ends, `UpdateTimer` runs again and picks the final state. Opening goes through `OpenChest`,
 * which is shared by the button and by `OpenFullChests`.
 */
#include "social/feed/ClanChestEventPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/RewardTooltipPanel.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "social/RankBadge.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/feed/TeamChestIcon.h"
#include "social/teams/ClanInfo.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanChestEventPopup);
DESCRIBE_COMPONENT(ClanChestMemberPanel);

namespace {

std::string Text(const char* id) { return LanguageManager::Instance().GetTextFromID(id); }

void OpenChest(ClanChestEventInfo& chest) {
    const GenericRewardData reward = chest.Reward();
    {
        // Marking the chest as collected and granting its reward are one saved step. Otherwise an
        // interruption between them could lose the reward or let the chest be opened twice.
        const SaveTransaction once;
        ClanChestEventManager::ClanChestRewardCollected(chest);
        GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(reward)});
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "team_chest_opened", 0);
}

const PopupSample sample({eGamePopups::CLAN_CHEST_EVENT_POPUP}, [](eGamePopups popup) {
    ClanChestEventInfo& chest = TheTeamChest().EventInfo.emplace();
    chest.ClanName = "Alpha";
    chest.EventEndDateTime = Clock::UtcNow() + std::chrono::hours(30);
    chest.CurrentStars = 30;
    chest.TargetStars = 40;
    chest.RewardList = {{"Coin", 300}, {"Shovel", 1}};
    for (const char* name : {"Wren", "Otto", "Zora"}) {
        ClanMemberInfo& member = chest.Members.emplace_back(name, name);
        member.Rank = static_cast<int>(chest.Members.size());
        // Gives 12, 10 and 8 stars for ranks 1 to 3, which add up to the 30 set above.
        member.TotalStars = 14 - 2 * member.Rank;
    }
    PopupManager::Open(popup);
});

}  // namespace

void ClanChestMemberPanel::FillDetail(const ClanMemberInfo& member) {
    // The second argument tells the badge whether the member has any stars, so a rank without
    // stars can look different.
    place->Show(member.Rank, member.TotalStars > 0);
    nameTxt->text = member.Name;
    starsTxt->text = std::to_string(member.TotalStars);
    panelBg->sprite = member.ID == Account().UserId() ? highlighted : usual;
}

void ClanChestEventPopup::InitData() {
    const ClanChestEventInfo* next = TheTeamChest().Next();
    // With nothing from the manager, the popup falls back to the event saved in the profile, which
    // has no stars, rewards or members.
    chest = next ? *next : ClanChestEventInfo();
    const ClanInfo* team = Teams().MyClan();
    ShowTeamBadge(*clanBadge, team ? team->ClanBadge : "empty_Badge");
    clanNameTxt->text = chest->ClanName;
    starsBar->SetRange(0, static_cast<float>(chest->TargetStars));
    starsBar->SetValue(static_cast<float>(chest->CurrentStars));
    starsCountTxt->text = chest->ProgressText();
    for (const RewardItem& item : RewardItems(chest->Reward()))
        rewardPrefab.Create(rewards.Get())->Need<RewardRow>().Show(item);
    AddMembers();
    UpdateTimer();
}

// --- progress

void ClanChestEventPopup::UpdateTimer() {
    // Called before any branch because it also refreshes `TimeLeft`, which the countdown below
    // reads.
    const bool isRunning = chest->IsEventRunning();
    // Checked before the end of the week, so a full chest can still be opened after its time is
    // up.
    if (chest->IsTargetAchieved()) {
        if (chest->IsRewardCollected()) return Show(*finishPanel, Text("strAlreadyOpenedClanChest"));
        return Show(*openBtnObj, Text("strClanChestTargetAchieved"));
    }
    if (!isRunning) {
        // Recorded in the profile, so the manager's own copy of this chest is no longer a new
        // failure and `Next` stops offering it. The icon is refreshed afterwards to reflect that.
        chest->SetFailureSeen();
        if (TeamChestIcon::Instance()) TeamChestIcon::Instance()->Show();
        return Show(*finishPanel, Text("strClanChestFailed"));
    }

    // A chest that isn't full can still count as collected, if the player opened one in the same
    // week with another team.
    Show(*timerPanel, chest->IsRewardCollected() ? Text("strAlreadyOpenedClanChest")
                                                 : LanguageManager::Instance().GetFormattedText(
                                                       "strCollectStarsToOpenClanChest", chest->TargetStars));
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->Timeup();
    });
    timer->SetTime(chest->TimeLeft);
}

void ClanChestEventPopup::Show(const SceneObject& panel, const std::string& status) {
    // Compares addresses, so the panel passed in has to be one of these three. It becomes active
    // and the other two are hidden.
    for (const WeakRef<SceneObject>& each : {timerPanel, finishPanel, openBtnObj}) each->SetActive(each == &panel);
    clanChestStatusTxt->text = status;
}

void ClanChestEventPopup::AddMembers() {
    // The list calls back with a row and an index, so the row is filled from the popup's own copy
    // of the chest, which the manager can't change meanwhile.
    members->Begin(clanMemberPanelPrefab, static_cast<int>(chest->Members.size()), [this](SceneObject& row, int index) {
        row.Need<ClanChestMemberPanel>().FillDetail(chest->Members[static_cast<std::size_t>(index)]);
    });
}

// --- the reward

void ClanChestEventPopup::OpenChestDelegate() {
    // `CanBeOpened` reads the saved record, so a second tap finds the week collected and does
    // nothing.
    if (!chest || !chest->CanBeOpened()) return;
    ClosePopup(true);
    OpenChest(*chest);
}

void ClanChestEventPopup::OpenFullChests() {
    // Each pass marks its week as collected, so `Next` moves on to another chest and the loop
    // ends. Missed chests don't block full ones, because `Next` prefers a full chest to a missed
    // one.
    for (ClanChestEventInfo* next; (next = TheTeamChest().Next()) && next->CanBeOpened();) OpenChest(*next);
}

void ClanChestEventPopup::ChestIconClick() {
    if (chest) tooltip->Show(chest->Reward());
}

}  // namespace brisklane
