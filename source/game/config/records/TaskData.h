#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(eSpeechAlignment, Left, Right)

struct NarrationSpeechInfo {
    std::string LeftNPCName;
    std::string LeftNPCExpression;
    std::string RightNPCName;
    std::string RightNPCExpression;
    eSpeechAlignment SpeechAlignment = eSpeechAlignment::Left;  // who speaks
    std::string SpeechTextId;                                   // of the line, or the line itself
};
BOOST_DESCRIBE_STRUCT(NarrationSpeechInfo, (),
                      (LeftNPCName, LeftNPCExpression, RightNPCName, RightNPCExpression, SpeechAlignment, SpeechTextId))

BOOST_DEFINE_ENUM_CLASS(eTaskType, PlaceWithOption, Place, Replace, Remove)
BOOST_DEFINE_ENUM_CLASS(eTaskVAlignment, None, Top, Middle, Bottom)
BOOST_DEFINE_ENUM_CLASS(eTaskHAlignment, None, Left, Center, Right)

// One decoration to build. (`Task` is what the engine calls a service at work.)
struct AreaTask {
    std::string Name;
    std::string AssetName;
    std::string TextId;         // of the shown name, or the name itself
    std::string ThumbnailPath;  // empty: found by area and asset name
    int Cost = 0;               // supplies
    int PopularityPoints = 0;
    int Reward = 0;
    bool IsThisGaffiti = false;
    bool IsThisColoring = false;
    eTaskType TaskType = eTaskType::PlaceWithOption;
    eTaskVAlignment VerticalAignment = eTaskVAlignment::None;  // spelled as in the documents
    eTaskHAlignment HorizontalAlignment = eTaskHAlignment::None;
};
BOOST_DESCRIBE_STRUCT(AreaTask, (),
                      (Name, AssetName, TextId, ThumbnailPath, Cost, PopularityPoints, Reward, IsThisGaffiti,
                       IsThisColoring, TaskType, VerticalAignment, HorizontalAlignment))

struct TaskSet {
    std::vector<NarrationSpeechInfo> PreSpeech;
    std::vector<AreaTask> Tasks;
    std::vector<NarrationSpeechInfo> PostSpeech;
};
BOOST_DESCRIBE_STRUCT(TaskSet, (), (PreSpeech, Tasks, PostSpeech))

// One area of the town. Its name is also the text id of its title.
struct Project {
    std::string Name;
    std::string TextId;
    int TotalPopularityPoints = 0;
    GenericRewardData Rewards;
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

// Converts saves of an older progression.
struct MigrationData {
    std::vector<KeyPairInt> TotalSupplyEarnOnLevel;
    std::vector<int> PreviousMuralsSupplyRequirement;
};
BOOST_DESCRIBE_STRUCT(MigrationData, (), (TotalSupplyEarnOnLevel, PreviousMuralsSupplyRequirement))

struct TaskData {
    std::vector<Project> Projects;
    std::vector<KeyPair> AdditionalData;
    brisklane::MigrationData MigrationData;
};
BOOST_DESCRIBE_STRUCT(TaskData, (), (Projects, AdditionalData, MigrationData))

}  // namespace brisklane
