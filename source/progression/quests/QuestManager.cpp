#include "progression/quests/QuestManager.h"

#include <algorithm>

#include "board/goals/GoalKinds.h"
#include "board/panel/GoalIcon.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "progression/StepProgress.h"

namespace brisklane {

namespace {

template <class Key>
std::optional<int> CountOf(const std::map<Key, int>& counts, Key key) {
    const auto found = counts.find(key);
    return found == counts.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace

// --- the quest of these days

void QuestManager::CheckNewQuest() {
    const auto& config = LoadedGameConfigurations::Instance().questConfig;
    if (!config || LocalDataManager::Instance().UserData.CurrentMatchThreeLevel < config->UnlockLevel) return;
    Load();
    if (IsEventValid()) return;
    if (eventData) Ending();
    for (const QuestData& quest : config->Quests)
        if (const auto end = EndOfDays(quest.StartDay, quest.EndDay, Utility::PstNow())) return Begin(quest, *end);
}

void QuestManager::Load() {
    const auto& quests = LoadedGameConfigurations::Instance().questConfig->Quests;
    const auto quest = std::ranges::find(quests, activeQuestId.Get(), &QuestData::Id);
    if (quest == quests.end()) return ClearData();
    eventData = *quest;
}

void QuestManager::Begin(const QuestData& quest, LocalMoment end) {
    const SavedTogether start;
    eventData = quest;
    if (window.Enter(end) && activeQuestId.Get() == quest.Id) return;
    activeQuestId = quest.Id;
    MilestoneIndex = CollectedTarget = PendingCollectedTarget = RewardCollectedMilestone = 0;
    QuestIntroduced = false;
}

bool QuestManager::IsEventValid() const { return eventData && window.IsRunning(); }

// --- its milestones

bool QuestManager::IsFinished() const { return MilestoneIndex >= MilestoneCount(); }

const QuestMilestoneData* QuestManager::Milestone() const {
    if (MilestoneCount() == 0) return nullptr;
    return &eventData->Milestones[static_cast<std::size_t>(std::clamp(MilestoneIndex.Get(), 0, MilestoneCount() - 1))];
}

void QuestManager::CollectFromLevel() {
    if (!IsEventValid()) return;
    // A quest of power-ups is one of propellers.
    const std::optional<int> collected = eventData->QuestType == eQuestItemType::COLOR_ELEMENT
                                             ? CountOf(MetaIngameDataBridge.ColorItemsDestroyed, eventData->ColorIndex)
                                             : CountOf(MetaIngameDataBridge.PowerupGenerated, ItemsTypes::PROPELLER);
    if (collected) PendingCollectedTarget = *collected;
}

int QuestManager::UpdateCollectedTarget() {
    if (PendingCollectedTarget <= 0 || MilestoneCount() == 0) return 0;
    std::vector<int> targets;
    for (const QuestMilestoneData& milestone : eventData->Milestones) targets.push_back(milestone.TargetQuantity);
    const int before = std::clamp(MilestoneIndex.Get(), 0, MilestoneCount());
    StepProgress progress{before, CollectedTarget, PendingCollectedTarget};
    progress.Fill(targets);

    const SavedTogether together;
    MilestoneIndex = progress.step;
    // Behind the last one nothing more is collected.
    CollectedTarget = progress.step < MilestoneCount() ? progress.collected : targets.back();
    PendingCollectedTarget = 0;
    return progress.step - before;
}

std::vector<GenericRewardData> QuestManager::UnpaidRewards() const {
    std::vector<GenericRewardData> rewards;
    const int reached = std::min(MilestoneIndex.Get(), MilestoneCount());
    for (int milestone = std::max(0, RewardCollectedMilestone.Get()); milestone < reached; ++milestone)
        rewards.push_back(eventData->Milestones[static_cast<std::size_t>(milestone)].Reward);
    return rewards;
}

void QuestManager::UpdateMilestone(int index) {
    const SavedTogether together;
    MilestoneIndex = RewardCollectedMilestone = std::clamp(index, 0, MilestoneCount());
    CollectedTarget = 0;
}

Sprite QuestPicture(const QuestData& quest) {
    return GetTargetSprite(quest.QuestType == eQuestItemType::COLOR_ELEMENT ? GetItemTarget(quest.ColorIndex)
                                                                            : GetPowerupTarget(ItemsTypes::PROPELLER));
}

}  // namespace brisklane
