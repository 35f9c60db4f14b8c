#pragma once

#include <optional>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/profile/Saved.h"
#include "game/rewards/UndeliveredRewards.h"
#include "game/timers/RecurringEvent.h"
#include "game/timers/RoundTerms.h"
#include "progression/quests/QuestConfigData.h"

namespace brisklane {

using namespace engine;

// The current quest. Completed levels collect items for it, which the hub adds to its milestones.
class QuestManager : public Singleton<QuestManager>, public RecurringEvent, public WeeklyQuest {
public:
    QuestManager();

    // Loads the quest from its document again. Call this when the player returns to the hub.
    void CheckNewQuest();
    bool IsEventValid() { return UpdateRound(); }
    const std::optional<QuestData>& EventData() const { return eventData; }
    LocalTime QuestEndTime() const { return EndTime(); }

    // The milestone that is being filled, or the last one if all are complete. `nullptr` if the quest has none.
    const QuestMilestoneData* Milestone() const;
    bool IsFinished() const;

    Saved<int> MilestoneIndex{"MilestoneIndex"};  // the number of milestones when all are complete
    Saved<int> CollectedTarget{"CollectedTarget"};
    Saved<int> PendingCollectedTarget{"PendingCollectedTarget"};      // collected, but not added to a milestone yet
    Saved<int> RewardCollectedMilestone{"RewardCollectedMilestone"};  // the number of milestones that have paid
    Saved<bool> QuestIntroduced{"QuestIntroduced"};

    // Call this after a win, before the level's results are cleared.
    void CollectFromLevel();
    // Adds the pending items to the milestones. Returns how many milestones were completed.
    int UpdateCollectedTarget();
    std::vector<EarnedReward> UnpaidRewards() const;
    // Merges the unpaid rewards into one and marks them as paid. The caller must give them to the player.
    std::optional<UndeliveredReward> TakeRewards();
    // Rewards of finished quests, under the text ids of their titles.
    UndeliveredRewards Owed{"QuestRewardsOwed"};
    // --- interfaces of lower layers
    std::optional<LevelQuest> Current() override;
    std::optional<QuestProgress> Progress() override;
    std::optional<QuestMilestone> NextMilestone() override;
    Sprite Icon() override;

    void UpdateMilestone(int index);  // for developers
    // Forgets the quest without changing the profile.
    void ClearData() { eventData.reset(); }

private:
    bool IsOpen() const override;
    bool HasRound() override;
    bool IsRoundCurrent() override { return eventData && RecurringEvent::IsRoundCurrent(); }
    std::optional<EventRound> RoundAt(LocalTime now) override;
    void Close(bool) override;
    void Clear() override;
    void Begin(const EventRound& round, bool isBack) override;
    void LoadQuest(const std::string& id);
    int ApplyPending();
    int MilestoneCount() const { return eventData ? static_cast<int>(eventData->Milestones.size()) : 0; }

    std::optional<QuestData> eventData;
    RoundTerms<QuestData> terms{"QuestTerms"};
    Saved<std::string> activeQuestId{"ActiveQuestId"};
};

inline QuestManager& Quests() { return QuestManager::Instance(); }

Sprite QuestSprite(const QuestData& quest);

}  // namespace brisklane
