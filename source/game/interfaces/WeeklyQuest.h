#pragma once

#include <optional>
#include <string>

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"
#include "game/ItemsTypes.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// What the running weekly quest wants from a level.
struct LevelQuest {
    // The colour it collects; -1 for a quest of power-ups.
    int ColorIndex = -1;
    // A quest of power-ups collects propellers, and the moves that are left turn into these. NONE for one of a colour.
    ItemsTypes PowerType = ItemsTypes::NONE;
    // Counted for every move that is left when the level is won.
    int BonusPerMoveLeft = 0;
};

// The id of the text that players read when they lose a level, by the quest's id.
inline std::string LoseTextOf(const std::string& quest) { return quest + "_lose_msg"; }

struct QuestProgress {
    std::string Id;
    int MilestoneIndex = 0;
    int PendingCollectedTarget = 0;  // in the level just played
    int MilestoneCount = 0;
};

// The step of the quest that is being filled.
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
    // None once the quest is finished.
    virtual std::optional<QuestMilestone> NextMilestone() { return {}; }
    // The picture of what it collects.
    virtual engine::Sprite Icon() { return {}; }
};

}  // namespace brisklane
