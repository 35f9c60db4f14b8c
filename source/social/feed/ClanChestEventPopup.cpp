#include "social/feed/ClanChestEventPopup.h"

#include <fmt/format.h>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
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

// May be empty: if the home screens restart while the popup is waiting to open, they reset the chest.
std::optional<ClanChestEventInfo>& Chest() { return ClanChestEventManager::Instance().EventInfo; }

std::string Text(const char* id) { return LanguageManager::Instance().GetTextFromID(id); }

const PopupSample sample({eGamePopups::CLAN_CHEST_EVENT_POPUP}, [](eGamePopups popup) {
    ClanChestEventInfo& chest = Chest().emplace();
    chest.ClanName = "Alpha";
    chest.EventEndDateTime = Clock::UtcNow() + std::chrono::hours(30);
    chest.CurrentStars = 30;
    chest.TargetStars = 40;
    chest.RewardList = {{"Coin", 300}, {"Shovel", 1}};
    for (const char* name : {"Wren", "Otto", "Zora"}) {
        ClanMemberInfo& member = chest.Members.emplace_back(name, name);
        member.Rank = static_cast<int>(chest.Members.size());
        member.TotalStars = 14 - 2 * member.Rank;
    }
    PopupManager::Open(popup);
});

}  // namespace

void ClanChestMemberPanel::FillDetail(const ClanMemberInfo& member) {
    place->Show(member.Rank);
    nameTxt->text = member.Name;
    starsTxt->text = std::to_string(member.TotalStars);
    panelBg->sprite = member.ID == BackendServiceManager::Instance().UserId() ? highlighted : usual;
}

void ClanChestEventPopup::InitData() {
    if (!Chest()) Chest().emplace();
    const ClanInfo* team = TeamManager::Instance().MyClan();
    ShowTeamBadge(*clanBadge, team ? team->ClanBadge : "empty_Badge");
    clanNameTxt->text = Chest()->ClanName;
    starsBar->SetRange(0, static_cast<float>(Chest()->TargetStars));
    starsBar->SetValue(static_cast<float>(Chest()->CurrentStars));
    starsCountTxt->text = fmt::format("{}/{}", Chest()->CurrentStars, Chest()->TargetStars);
    UpdateTimer();
}

// --- progress

void ClanChestEventPopup::UpdateTimer() {
    const bool isRunning = Chest()->IsEventRunning();
    if (Chest()->IsTargetAchieved()) {
        if (Chest()->IsRewardCollected()) return Show(*finishPanel, Text("strAlreadyOpenedClanChest"));
        return Show(*openBtnObj, Text("strClanChestTargetAchieved"));
    }
    if (!isRunning) return Show(*finishPanel, Text("strClanChestFailed"));

    Show(*timerPanel, Chest()->IsRewardCollected() ? Text("strAlreadyOpenedClanChest")
                                                   : LanguageManager::Instance().GetFormattedText(
                                                         "strCollectStarsToOpenClanChest", Chest()->TargetStars));
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->Timeup();
    });
    timer->SetTime(Chest()->TimeLeft);
}

void ClanChestEventPopup::Show(const SceneObject& panel, const std::string& status) {
    for (const WeakRef<SceneObject>& each : {timerPanel, finishPanel, openBtnObj}) each->SetActive(each == &panel);
    clanChestStatusTxt->text = status;
}

void ClanChestEventPopup::AddMembers() {
    members->Begin(clanMemberPanelPrefab, static_cast<int>(Chest()->Members.size()), [](SceneObject& row, int index) {
        if (Chest() && index < std::ssize(Chest()->Members))
            row.Get<ClanChestMemberPanel>()->FillDetail(Chest()->Members[static_cast<std::size_t>(index)]);
    });
}

// --- the reward

void ClanChestEventPopup::OpenChestDelegate() {
    if (!Chest() || !Chest()->CanBeOpened()) return;
    const GenericRewardData reward = Chest()->Reward();
    ClosePopup(true);
    {
        const SaveTransaction once;
        ClanChestEventManager::Instance().ClanChestRewardCollected();
        GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(reward)});
    }
    if (TeamChestIcon::Instance()) TeamChestIcon::Instance()->Show();
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "team_chest_opened", 0);
}

void ClanChestEventPopup::ChestIconClick() {
    if (Chest()) tooltip->Show(Chest()->Reward());
}

}  // namespace brisklane
