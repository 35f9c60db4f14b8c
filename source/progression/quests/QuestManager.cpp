/*
 * Tracks the player's progress through the weekly quest. CollectFromLevel stores what a won level
 * yielded as a pending count, ApplyPending later moves it into the milestones, and TakeRewards
 * pays for those completed but not yet paid. The saved fields hold the progress, while `eventData`
 * holds a copy of the quest they refer to, so both must describe the same quest. The overrides of
 * RecurringEvent load, settle and replace that quest; queries about the current quest call
 * UpdateRound() before they read `eventData`.
 */
#include "progression/quests/QuestManager.h"

#include <algorithm>
#include <fmt/core.h>

#include "board/goals/GoalKinds.h"
#include "board/panel/GoalIcon.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/DocumentErrors.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "progression/MergeRewards.h"
#include "progression/StepProgress.h"

namespace brisklane {

namespace {

std::optional<QuestData> FindQuest(const std::string& id) {
    const auto& quests = questConfig->Quests;
    const auto quest = std::ranges::find(quests, id, &QuestData::Id);
    return quest == quests.end() ? std::nullopt : std::optional(*quest);
}

// Tells a missing key from a count of zero, which lets CollectFromLevel leave the pending count
// alone when there is no entry.
template <class Key>
std::optional<int> CountOf(const std::map<Key, int>& counts, Key key) {
    const auto found = counts.find(key);
    return found == counts.end() ? std::nullopt : std::optional(found->second);
}

// The colour and milestone checks only log, so a quest with such a problem can still become the
// current one.
const DocumentCheck check("QUEST_CONFIG", [] {
    CheckDays(questConfig->Quests);
    for (const QuestData& quest : questConfig->Quests) {
        const bool isOfColor = quest.QuestType == eQuestItemType::COLOR_ELEMENT;
        if (isOfColor && GetItemTarget(quest.ColorIndex) == TargetType::NONE)
            LogWarning("{}: unknown colour {}", quest.Id, quest.ColorIndex);
        for (const QuestMilestoneData& milestone : quest.Milestones) {
            if (milestone.TargetQuantity < 1) LogWarning("{}: a milestone has no target", quest.Id);
            if (RewardItems(milestone.Reward).empty()) LogWarning("{}: a milestone has no reward", quest.Id);
        }
        if (quest.Milestones.empty()) LogWarning("{} has no milestones", quest.Id);
        CheckText(LoseTextOf(quest.Id));
    }
});

const NamedEvent named("Quest", []() -> RecurringEvent& { return Quests(); });

}  // namespace

// --- the current quest

QuestManager::QuestManager()
    : RecurringEvent(EventWindow("QuestEndTime", std::chrono::days(7),
                                 {"ActiveQuestId", "MilestoneIndex", "CollectedTarget", "PendingCollectedTarget",
                                  "RewardCollectedMilestone", "QuestIntroduced"})) {
    Register();
}

// With `eventData` empty, IsRoundCurrent() is false and HasRound() loads the quest from the
// document again, even if its id is unchanged.
void QuestManager::CheckNewQuest() {
    eventData.reset();
    UpdateRound();
}

bool QuestManager::IsOpen() const { return questConfig && IsUnlocked(questConfig->UnlockLevel); }

bool QuestManager::HasRound() {
    const bool hasRound = RecurringEvent::HasRound();
    const std::string id = hasRound ? activeQuestId.Get() : "";
    // Loads only if nothing is loaded or the saved id names another quest, so repeated calls don't
    // search the document again.
    if (!eventData || eventData->Id != id) LoadQuest(id);
    return hasRound;
}

// If the document has changed, first pays what the player has earned by the old one. Leaves `eventData` empty if the
// quest has been removed.
void QuestManager::LoadQuest(const std::string& id) {
    const std::optional<QuestData> latest = FindQuest(id);
    terms.Update(latest, [this](const QuestData& old) {
        // Close() works on `eventData`, so the old quest has to be in place while pending items
        // and rewards are settled by its targets.
        eventData = old;
        Close(false);
    });
    // Must come after the update, because the callback leaves the old quest here.
    eventData = latest;
}

std::optional<EventRound> QuestManager::RoundAt(LocalTime now) {
    // If the days of two quests overlap, the one that comes first in the document wins.
    for (const QuestData& quest : questConfig->Quests)
        if (const auto end = EndOfDays(quest.StartDay, quest.EndDay, now)) return EventRound{quest.Id, *end};
    return {};
}

// Pending items are applied first, since they may complete another milestone. The rewards wait in
// `Owed`, which Clear() doesn't touch, until PayMilestones() hands them out.
void QuestManager::Close(bool) {
    ApplyPending();
    if (const auto reward = TakeRewards()) Owed.Add(*reward);
}

void QuestManager::Clear() {
    eventData.reset();
    terms.Clear();
    activeQuestId = "";
    MilestoneIndex = CollectedTarget = PendingCollectedTarget = RewardCollectedMilestone = 0;
    QuestIntroduced = false;
}

void QuestManager::Begin(const EventRound& round, bool isBack) {
    // The document may contain another quest for the same days now.
    if (isBack && activeQuestId.Get() != round.id) Clear();
    activeQuestId = round.id;
    LoadQuest(round.id);
}

// --- milestones

bool QuestManager::IsFinished() const { return MilestoneIndex >= MilestoneCount(); }

const QuestMilestoneData* QuestManager::Milestone() const {
    if (MilestoneCount() == 0) return nullptr;
    // With three milestones, a finished quest has index 3, which is clamped to 2, the last one.
    // The check above keeps the upper bound from becoming -1.
    return &eventData->Milestones[static_cast<std::size_t>(std::clamp(MilestoneIndex.Get(), 0, MilestoneCount() - 1))];
}

void QuestManager::CollectFromLevel() {
    if (!IsEventValid()) return;
    // The level that unlocks quests doesn't count, because they are only announced after it.
    if (Player().CurrentMatchThreeLevel <= questConfig->UnlockLevel) return;
    // Quests for power-ups always count propellers.
    const std::optional<int> collected =
        eventData->QuestType == eQuestItemType::COLOR_ELEMENT
            ? CountOf(MetaIngameDataBridge::Instance().ColorItemsDestroyed, eventData->ColorIndex)
            : CountOf(MetaIngameDataBridge::Instance().PowerupGenerated, ItemsTypes::PROPELLER);
    // Replaces the count instead of adding to it, so a second call with the same results doesn't
    // double it.
    if (collected) PendingCollectedTarget = *collected;
}

int QuestManager::UpdateCollectedTarget() { return UpdateRound() ? ApplyPending() : 0; }

// Needs `eventData`, but doesn't update the round itself, because Close() also calls it while a
// round is being settled. If three milestones exist and the step goes from 1 to 3, the quest is
// finished, CollectedTarget becomes the last target, and the result is 2.
int QuestManager::ApplyPending() {
    if (PendingCollectedTarget <= 0 || MilestoneCount() == 0) return 0;
    std::vector<int> targets;
    for (const QuestMilestoneData& milestone : eventData->Milestones) targets.push_back(milestone.TargetQuantity);
    const int before = std::clamp(MilestoneIndex.Get(), 0, MilestoneCount());
    StepProgress progress{before, CollectedTarget, PendingCollectedTarget};
    progress.Fill(targets);

    // These writes belong together: if the new index were saved with the old pending count, the
    // same items would be added again.
    const SaveTransaction together;
    MilestoneIndex = progress.step;
    // After the last milestone, nothing more is collected.
    CollectedTarget = progress.step < MilestoneCount() ? progress.collected : targets.back();
    PendingCollectedTarget = 0;
    return progress.step - before;
}

// Covers the milestones from RewardCollectedMilestone up to, but not including, MilestoneIndex.
// With 1 paid and 3 reached, it returns those at indexes 1 and 2, whose names end in "_2" and
// "_3". The bounds are clamped, so a saved index beyond the quest's list can't read past its end.
std::vector<EarnedReward> QuestManager::UnpaidRewards() const {
    std::vector<EarnedReward> rewards;
    const int reached = std::min(MilestoneIndex.Get(), MilestoneCount());
    for (int milestone = std::max(0, RewardCollectedMilestone.Get()); milestone < reached; ++milestone)
        rewards.push_back({fmt::format("{}_{}", eventData->Id, milestone + 1),
                           eventData->Milestones[static_cast<std::size_t>(milestone)].Reward});
    return rewards;
}

std::optional<UndeliveredReward> QuestManager::TakeRewards() {
    std::vector<EarnedReward> rewards = UnpaidRewards();
    if (rewards.empty()) return {};
    // Only now, after the list has been made, may the milestones be marked; the other way round,
    // the list would be empty. A second call returns nothing.
    RewardCollectedMilestone = MilestoneIndex.Get();
    return MergeEarned(eventData->TitleTextId, std::move(rewards));
}

// --- interfaces of lower layers

std::optional<LevelQuest> QuestManager::Current() {
    if (!UpdateRound()) return {};
    const bool isOfColor = eventData->QuestType == eQuestItemType::COLOR_ELEMENT;
    // Only one kind of target is passed on: a colour quest has no power type, and any other quest
    // has colour -1.
    return LevelQuest{.ColorIndex = isOfColor ? eventData->ColorIndex : -1,
                      .PowerType = isOfColor ? ItemsTypes::NONE : eventData->PowerType,
                      .BonusPerMoveLeft = eventData->BonusPerMoveLeft};
}

std::optional<QuestProgress> QuestManager::Progress() {
    if (!UpdateRound()) return {};
    return QuestProgress{eventData->Id, MilestoneIndex, PendingCollectedTarget, MilestoneCount()};
}

std::optional<QuestMilestone> QuestManager::NextMilestone() {
    // Milestone() falls back to the last one when all are complete, so IsFinished() is needed to
    // return nothing then.
    const QuestMilestoneData* milestone = UpdateRound() && !IsFinished() ? Milestone() : nullptr;
    if (!milestone) return {};
    // IsLast compares addresses, which works because Milestone() points into the list in
    // `eventData`.
    return QuestMilestone{.Collected = CollectedTarget,
                          .Target = milestone->TargetQuantity,
                          .Reward = milestone->Reward,
                          .IsLast = milestone == &eventData->Milestones.back()};
}

Sprite QuestManager::Icon() { return eventData ? QuestSprite(*eventData) : Sprite(); }

void QuestManager::UpdateMilestone(int index) {
    const SaveTransaction together;
    // Both counters move together, so the skipped milestones count as paid and give no reward.
    MilestoneIndex = RewardCollectedMilestone = std::clamp(index, 0, MilestoneCount());
    CollectedTarget = 0;
}

Sprite QuestSprite(const QuestData& quest) {
    return GetTargetSprite(quest.QuestType == eQuestItemType::COLOR_ELEMENT ? GetItemTarget(quest.ColorIndex)
                                                                            : GetPowerupTarget(ItemsTypes::PROPELLER));
}

}  // namespace brisklane
