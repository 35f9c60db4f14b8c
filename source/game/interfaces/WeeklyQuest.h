#pragma once

#include <optional>
#include <string>

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"
#include "game/ItemsTypes.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// The pieces or power-ups that count for the current weekly quest.
struct LevelQuest {
    // The colour to collect, or -1 if the quest is about power-ups.
    int ColorIndex = -1;
    // NONE if the quest is about a colour. Otherwise the quest counts propellers, and the moves that are left after
    // winning turn into power-ups of this type.
    ItemsTypes PowerType = ItemsTypes::NONE;
    // Added to the quest's progress for each move that is left when the level is won.
    int BonusPerMoveLeft = 0;
};

// Returns the id of the text that players see when they lose a level during this quest.
inline std::string LoseTextOf(const std::string& quest) { return quest + "_lose_msg"; }

struct QuestProgress {
    std::string Id;
    int MilestoneIndex = 0;
    int PendingCollectedTarget = 0;  // from the last level
    int MilestoneCount = 0;
};

struct QuestMilestone {
    int Collected = 0;
    int Target = 0;
    GenericRewardData Reward;
    bool IsLast = false;
};

class WeeklyQuest : public engine::ServiceInterface<WeeklyQuest> {
public:
    virtual std::optional<LevelQuest> Current() { return {}; }
    virtual std::optional<QuestProgress> Progress() { return {}; }
    // No value if the quest is finished.
    virtual std::optional<QuestMilestone> NextMilestone() { return {}; }
    virtual engine::Sprite Icon() { return {}; }
};

}  // namespace brisklane
