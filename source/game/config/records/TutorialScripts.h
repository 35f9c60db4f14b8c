/*
 * Describes tutorials as data, in two similar families: FTUE records for the home screens and
 * APFTUE records for levels. In both, a script holds stages, a stage holds steps in a list, and a
 * step has a type, a list of strings and the opacity of a dark layer. The home script also has
 * stages that are tied to an event, while a level stage names its level.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

namespace brisklane {

// The steps of tutorials on the home screens. The type of a step decides what its `Data` means.
BOOST_DEFINE_ENUM_CLASS(eStepType, None, Narration, ClickButton, WaitForLevelWin, WaitPopupClose, WaitPopupOpen,
                        GetUserName, Wait, MapUnlock, WaitNarrationComplete)

BOOST_DEFINE_ENUM_CLASS(eUnforcedFtueEvent, None, OnPreBoosterIntro, OnThemeCompleted, OnMapVisit, OnTrashFill,
                        OnQuestScreenVisit, OnBattlePassIntro1, OnBattlePassIntro2)

struct FTUEStepData {
    eStepType StepType = eStepType::None;
    // The strings have no meaning without StepType, so a change of the type usually needs other
    // data too. Numbers also have to be given as text.
    std::vector<std::string> Data;
    float DarkLayerOpacity = 0;
};
BOOST_DESCRIBE_STRUCT(FTUEStepData, (), (StepType, Data, DarkLayerOpacity))

struct FTUEStage {
    std::vector<FTUEStepData> StepsData;
};
BOOST_DESCRIBE_STRUCT(FTUEStage, (), (StepsData))

struct UnforcedScriptData {
    eUnforcedFtueEvent FtueEvent = eUnforcedFtueEvent::None;
    FTUEStage StageData;
};
BOOST_DESCRIBE_STRUCT(UnforcedScriptData, (), (FtueEvent, StageData))

struct FTUEScriptData {
    std::vector<FTUEStage> StagesData;
    // A plain list and not a map, so the type itself does not stop two entries from naming the
    // same event.
    std::vector<UnforcedScriptData> UnforcedScript;
};
BOOST_DESCRIBE_STRUCT(FTUEScriptData, (), (StagesData, UnforcedScript))

// The steps of tutorials in levels.
BOOST_DEFINE_ENUM_CLASS(eAPStepType, None, NarrationWithPoint, NarrationWithTap, NarrationWithDoubleTap,
                        NarrationWithSwap, NarrationWithPowerupSelect, WaitForLevelComplete)

struct APFTUEStepData {
    eAPStepType StepType = eAPStepType::None;
    std::vector<std::string> Data;
    float DarkLayerOpacity = 0;
};
BOOST_DESCRIBE_STRUCT(APFTUEStepData, (), (StepType, Data, DarkLayerOpacity))

struct APFTUEStage {
    std::vector<APFTUEStepData> StepsData;
    int level = 0;
};
BOOST_DESCRIBE_STRUCT(APFTUEStage, (), (StepsData, level))

struct APFTUEScriptData {
    int MaxLevels = 0;  // the last normal level
    std::vector<APFTUEStage> StagesData;
};
BOOST_DESCRIBE_STRUCT(APFTUEScriptData, (), (MaxLevels, StagesData))

}  // namespace brisklane
