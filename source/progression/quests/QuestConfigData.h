/*
 * Describes the quest configuration: the weekdays on which each quest runs, the kind of item it is
 * about, and the milestones with their rewards.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "game/ItemsTypes.h"
#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// The macro also describes the enum to Boost.Describe, so the names of its values can be looked
// up. Renaming a value changes that name too.
BOOST_DEFINE_ENUM_CLASS(eQuestItemType, COLOR_ELEMENT, POWERUP)

struct QuestMilestoneData {
    // The icon at the hub draws its bar against this number.
    int TargetQuantity = 0;
    GenericRewardData Reward;
};
BOOST_DESCRIBE_STRUCT(QuestMilestoneData, (), (TargetQuantity, Reward))

struct QuestData {
    std::string Id;
    std::string TitleTextId;
    std::string InfoTextId;
    eQuestItemType QuestType = eQuestItemType::COLOR_ELEMENT;
    int ColorIndex = 0;
    ItemsTypes PowerType = ItemsTypes::NONE;
    std::string StartDay;  // weekdays on the Pacific clock
    std::string EndDay;
    int BonusPerMoveLeft = 0;
    // The order matters: the icon tells its reward slot whether the current milestone is the last
    // one here.
    std::vector<QuestMilestoneData> Milestones;
};
BOOST_DESCRIBE_STRUCT(QuestData, (),
                      (Id, TitleTextId, InfoTextId, QuestType, ColorIndex, PowerType, StartDay, EndDay,
                       BonusPerMoveLeft, Milestones))

struct QuestConfigData {
    std::vector<QuestData> Quests;
    int UnlockLevel = 0;
};
BOOST_DESCRIBE_STRUCT(QuestConfigData, (), (Quests, UnlockLevel))

extern OwnDocument<QuestConfigData> questConfig;

}  // namespace brisklane
