#pragma once

#include <optional>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"
#include "game/config/records/QuestConfigData.h"
#include "game/profile/Saved.h"
#include "game/timers/EventWindow.h"

namespace brisklane {

using namespace engine;

// The quest of these days: won levels collect for it, the home screen puts that into its milestones.
class QuestManager : public Singleton<QuestManager> {
public:
    // Goes on with the saved quest, or begins that of today.
    void CheckNewQuest();
    // Its time is up, and the next one may begin behind this call: what it owes is due now.
    Event<> Ending;
    bool IsEventValid() const;
    // None before the player has come that far; stays when its time is up, until the next begins.
    const std::optional<QuestData>& EventData() const { return eventData; }
    LocalMoment QuestEndTime() const { return window.End(); }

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
    std::vector<GenericRewardData> UnpaidRewards() const;
    // For the developer menu.
    void UpdateMilestone(int index);

    // Forgets the player; the profile is left alone.
    void ClearData() { eventData.reset(); }

private:
    void Load();
    void Begin(const QuestData& quest, LocalMoment end);
    int MilestoneCount() const { return eventData ? static_cast<int>(eventData->Milestones.size()) : 0; }

    std::optional<QuestData> eventData;
    Saved<std::string> activeQuestId{"ActiveQuestId"};
    EventWindow window{"QuestEndTime",
                       std::chrono::days(7),
                       {"ActiveQuestId", "MilestoneIndex", "CollectedTarget", "PendingCollectedTarget",
                        "RewardCollectedMilestone", "QuestIntroduced"}};
};

// Of what it collects.
Sprite QuestPicture(const QuestData& quest);

}  // namespace brisklane
