/*
 * Pays for completed quest milestones and fills the popups that present the quest. PayMilestones()
 * takes rewards from QuestManager, grants them and opens a popup for each merged reward; a reward
 * in a chest goes on to a second popup when the player claims it. The intro and the milestone list
 * read the loaded quest in InitData(), and stay unfilled if there is none.
 */
#include "progression/quests/QuestPopups.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/screen_parts/MakeMeVisibleInScroll.h"
#include "game/screen_parts/RemoteImage.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "progression/CollectBar.h"
#include "progression/MergeRewards.h"
#include "progression/quests/QuestManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(QuestRewardPopup);
DESCRIBE_COMPONENT(QuestIntroPopup);
DESCRIBE_COMPONENT(QuestMilestonePanel);
DESCRIBE_COMPONENT(QuestMilestonesPopup);

namespace {

std::string Translated(const std::string& id) { return LanguageManager::Instance().GetTextFromID(id); }

// Shows the coins of the last milestone, or its first other item if it has none.
void ShowGrandPrize(Label& amount, Image& picture) {
    // Cleared first, so that a quest without milestones or rewards shows no amount.
    amount.text.clear();
    const std::vector<QuestMilestoneData>& milestones = Quests().EventData()->Milestones;
    if (milestones.empty()) return;
    const std::vector<RewardItem> items = RewardItems(milestones.back().Reward);
    if (items.empty()) return;
    // Coins are shown in preference to other items only if they come first in this list.
    const RewardItem& prize = items.front();
    amount.text = (prize.Kind == RewardKind::Boosters ? "x" : "") + prize.AmountText();
    // For coins, the picture keeps the sprite it already has.
    if (prize.Kind != RewardKind::Coins) picture.sprite = prize.SpritePath();
}

void Pay(const UndeliveredReward& owed, eGamePopups popup) {
    // The reward is granted while the arguments are built, so the player has it before the popup
    // is opened.
    GenericRewardPopup::Open({.reward = GrantReward(owed.Reward), .title = Translated(owed.Name), .popup = popup});
    ReportPaid(owed);
}

}  // namespace

void PayMilestones() {
    // Has to run before `Owed` is read: updating the round can close an old quest, and Close()
    // adds its rewards there.
    const bool isRunning = Quests().IsEventValid();
    if (Quests().Owed.IsEmpty() && (!isRunning || Quests().UnpaidRewards().empty())) return;
    // Keeps taking and granting in one save. Saved separately, a reward could be marked as paid
    // but never granted.
    const SaveTransaction payment;
    for (const UndeliveredReward& owed : Quests().Owed.Take()) Pay(owed, eGamePopups::GENERIC_REWARD_POPUP);
    if (!isRunning) return;
    // Rewards that complete the quest use the generic popup, like those of earlier quests; the
    // quest's own popup is for milestones along the way.
    const bool isFinished = Quests().IsFinished();
    if (const auto reward = Quests().TakeRewards())
        Pay(*reward, isFinished ? eGamePopups::GENERIC_REWARD_POPUP : eGamePopups::QUEST_REWARD_POPUP);
}

void QuestRewardPopup::InitData() {
    GenericRewardPopup::InitData();
    chestReward = chestReward && reward.Items().size() > 1;  // a single item is shown without a chest, as in the list
    claimBtn->Object().SetActive(chestReward);
    goldChest->SetActive(chestReward);
}

void QuestRewardPopup::OnPopupOpenComplete() {
    // With a chest, the base class's step is left out, and the popup waits for OnClaim().
    if (!chestReward) GenericRewardPopup::OnPopupOpenComplete();
}

void QuestRewardPopup::OnClaim() {
    // Disabled at once, so a second tap can't open another chest popup.
    claimBtn->interactable = false;
    CallAfterClosing({});  // follows after the chest instead
    GenericBoxRewardPopup::Open(RewardChest::Gold, {.reward = reward, .closed = closed, .chest = goldChest},
                                {.forceOpen = true});
    CloseWhenCovered();
}

// --- the goal

void QuestIntroPopup::InitData() {
    if (!Quests().EventData()) return;
    const QuestData& quest = *Quests().EventData();
    title->text = Translated(quest.TitleTextId);
    infoText->text = Translated(quest.InfoTextId);
    ShowGrandPrize(*grandPrizeText, *grandPrizePicture);
    posterPanel->sprite = Sprite::Find("quests/" + quest.Id);
    if (posterPanel->sprite) return;
    // Without a bundled poster, the quest's item picture is put in place before the remote poster
    // is requested.
    posterPanel->sprite = QuestSprite(quest);
    ShowRemoteImage(quest.Id, posterPanel);
}

void QuestIntroPopup::PlayDelegate() {
    // Registered before the stack is emptied, because that closes this popup too.
    CallAfterClosing([] {
        if (HomeScreen::Instance()) HomeScreen::Instance()->Play();
    });
    PopupManager::Instance()->PopAllFromStack();
}

// --- the milestones

void QuestMilestonesPopup::InitData() {
    // The row is only a template, so it's hidden even when there is no quest to list.
    row->SetActive(false);
    if (!Quests().EventData()) return;
    title->text = Translated(Quests().EventData()->TitleTextId);
    ShowGrandPrize(*grandPrizeText, *grandPrizePicture);
    picture->sprite = QuestSprite(*Quests().EventData());
    for (int milestone = 0; milestone < std::ssize(Quests().EventData()->Milestones); ++milestone) AddRow(milestone);
}

void QuestMilestonesPopup::AddRow(int milestone) {
    const QuestMilestoneData& data = Quests().EventData()->Milestones[static_cast<std::size_t>(milestone)];
    SceneObject& made = CopyObject(*row, row->Parent());
    // Each new row goes above the earlier ones, so three milestones are listed as 3, 2, 1.
    made.SetSiblingIndex(0);
    made.SetActive(true);
    auto& panel = made.Need<QuestMilestonePanel>();
    const int current = Quests().MilestoneIndex;
    panel.looks->Show(milestone, current);
    panel.number->text = std::to_string(milestone + 1);
    // If `current` is 1, row 0 has a tick, row 1 shows the collected items and row 2 an empty bar.
    // In a finished quest, `current` equals the number of milestones, so every row has a tick.
    panel.tick->SetActive(milestone < current);
    panel.bar->Object().SetActive(milestone >= current);
    panel.bar->Show(milestone == current ? Quests().CollectedTarget.Get() : 0, data.TargetQuantity);
    panel.reward->Show(data.Reward, &data == &Quests().EventData()->Milestones.back());
    made.Need<Button>().SetEnabled(panel.reward->IsChest());
    // The handler keeps its own copy of the reward, since a reference into the quest's data would
    // dangle if the quest were loaded again while the popup is open.
    if (panel.reward->IsChest())
        made.Need<Button>().pressed.Add(WeakRef<WeakRefTarget>(this),
                                        [this, slot = panel.reward, reward = data.Reward] {
                                            ShowTooltip(*viewTooltip, slot->Object(), MergeRewards({reward}));
                                        });
    // Delayed because InitData() still has to add the later rows, and each of them pushes this one
    // down.
    if (milestone == current)
        CallLater(0, [shown = WeakRef(&made)] { shown->Need<MakeMeVisibleInScroll>().SnapMeImmidate(); });
}

void QuestMilestonesPopup::InfoDelegate() {
    PopupManager::Open(eGamePopups::QUEST_INTRO_POPUP, {}, {.forceOpen = true});
}

}  // namespace brisklane
