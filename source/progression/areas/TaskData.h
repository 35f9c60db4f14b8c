/*
 * Describes the areas in the order in which the player completes them, each with its task sets,
 * and the tables that `TaskManager` needs to convert older saves.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/config/records/TaskSet.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// An area of the town. Its name is also the text id of its title.
struct Project {
    // Also the first half of the save key of each built task, so a new name hides what players
    // have built.
    std::string Name;
    std::string TextId;
    int TotalPopularityPoints = 0;
    GenericRewardData Rewards;
    // Saves refer to a set by its position in this list.
    std::vector<TaskSet> TaskSets;
    std::vector<std::string> NPCCharacters;
};
BOOST_DESCRIBE_STRUCT(Project, (), (Name, TextId, TotalPopularityPoints, Rewards, TaskSets, NPCCharacters))

struct KeyPair {
    std::string key;
    std::string value;
};
BOOST_DESCRIBE_STRUCT(KeyPair, (), (key, value))

struct KeyPairInt {
    int key = 0;
    int value = 0;
};
BOOST_DESCRIBE_STRUCT(KeyPairInt, (), (key, value))

// Tables for converting saves from an older progression.
struct MigrationData {
    // From level to the total supplies earned by then. Keep the levels ascending, because the last
    // entry that fits wins.
    std::vector<KeyPairInt> TotalSupplyEarnOnLevel;
    std::vector<int> PreviousMuralsSupplyRequirement;
};
BOOST_DESCRIBE_STRUCT(MigrationData, (), (TotalSupplyEarnOnLevel, PreviousMuralsSupplyRequirement))

struct TaskData {
    std::vector<Project> Projects;
    std::vector<KeyPair> AdditionalData;
    // Qualified because the field has the same name as its type.
    brisklane::MigrationData MigrationData;
};
BOOST_DESCRIBE_STRUCT(TaskData, (), (Projects, AdditionalData, MigrationData))

extern OwnDocument<TaskData> taskConfig;

}  // namespace brisklane
