#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(eSpeechAlignment, Left, Right)

struct NarrationSpeechInfo {
    std::string LeftNPCName;
    std::string LeftNPCExpression;
    std::string RightNPCName;
    std::string RightNPCExpression;
    eSpeechAlignment SpeechAlignment = eSpeechAlignment::Left;  // the speaker
    std::string SpeechTextId;                                   // text id, or the text itself
};
BOOST_DESCRIBE_STRUCT(NarrationSpeechInfo, (),
                      (LeftNPCName, LeftNPCExpression, RightNPCName, RightNPCExpression, SpeechAlignment, SpeechTextId))

BOOST_DEFINE_ENUM_CLASS(eTaskType, PlaceWithOption, Place, Replace, Remove)
BOOST_DEFINE_ENUM_CLASS(eTaskVAlignment, None, Top, Middle, Bottom)
BOOST_DEFINE_ENUM_CLASS(eTaskHAlignment, None, Left, Center, Right)

// A decoration that the player can build. (`Task` is the coroutine type of the engine.)
struct AreaTask {
    std::string Name;
    std::string AssetName;
    std::string TextId;         // text id of the name, or the name itself
    std::string ThumbnailPath;  // if empty, derived from the area and AssetName
    int Cost = 0;               // in supplies
    int PopularityPoints = 0;
    int Reward = 0;
    bool IsThisGaffiti = false;
    bool IsThisColoring = false;
    eTaskType TaskType = eTaskType::PlaceWithOption;
    eTaskVAlignment VerticalAignment = eTaskVAlignment::None;  // misspelt in the documents, too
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

}  // namespace brisklane
