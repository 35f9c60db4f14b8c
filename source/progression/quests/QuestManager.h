#pragma once

#include <optional>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/profile/Saved.h"
#include "game/rewards/OwedRewards.h"
#include "game/timers/RecurringEvent.h"
#include "progression/quests/QuestConfigData.h"

namespace brisklane {

using namespace engine;

// The quest of these days: won levels collect for it, the home screen puts that into its milestones.
class QuestManager : public Singleton<QuestManager>, public RecurringEvent, public WeeklyQuest {
public:
    QuestManager();

    // Reads the quest anew from its document; the player has come home.
    void CheckNewQuest();
    bool IsEventValid() { return UpdateRound(); }
    // While one is running.
    const std::optional<QuestData>& EventData() const { return eventData; }
    LocalMoment QuestEndTime() const { return EndTime(); }

    // The milestone that is being filled, then the last one. None for a quest without any.
    const QuestMilestoneData* Milestone() const;
    bool IsFinished() const;

    Saved<int> MilestoneIndex{"MilestoneIndex"};  // their number once all are reached
    Saved<int> CollectedTarget{"CollectedTarget"};
    Saved<int> PendingCollectedTarget{"PendingCollectedTarget"};      // won, and not yet in a milestone
    Saved<int> RewardCollectedMilestone{"RewardCollectedMilestone"};  // how many have paid
    Saved<bool> QuestIntroduced{"QuestIntroduced"};

    // After a win, before what the level destroyed is forgotten.
    void CollectFromLevel();
    // Puts what is pending into the milestones. Answers how many were reached.
    int UpdateCollectedTarget();
    // Of the milestones that were reached and have not paid yet.
    std::vector<EarnedReward> UnpaidRewards() const;
    // Those rewards, merged into one. They count as paid now, and the caller gives them to the player.
    std::optional<OwedReward> TakeRewards();
    // Rewards of quests that are over, under the ids of their titles.
    OwedRewards Owed{"QuestRewardsOwed"};
    // --- what the rooms below ask
    std::optional<LevelQuest> Current() override;
    std::optional<QuestProgress> Progress() override;
    std::optional<QuestMilestone> NextMilestone() override;
    Sprite Icon() override;

    void UpdateMilestone(int index);  // for developers
    // Forgets the player; the profile is left alone.
    void ClearData() { eventData.reset(); }

private:
    bool IsOpen() const override;
    bool HasRound() override;
    bool IsOfNow() override { return eventData && RecurringEvent::IsOfNow(); }
    std::optional<EventRound> RoundAt(LocalMoment now) override;
    void Close(bool) override;
    void Clear() override;
    void Begin(const EventRound& round, bool isBack) override;
    int Fold();
    int MilestoneCount() const { return eventData ? static_cast<int>(eventData->Milestones.size()) : 0; }

    std::optional<QuestData> eventData;
    Saved<std::string> activeQuestId{"ActiveQuestId"};
};

// A picture of what the quest collects.
Sprite QuestPicture(const QuestData& quest);

}  // namespace brisklane
