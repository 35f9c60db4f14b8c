#include "app/NewProfile.h"

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "game/profile/ProfileFile.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "progression/areas/TaskData.h"

namespace brisklane {

// All tutorials of the home screens except the last one, in which the player wins a level.
constexpr const char* finishedStages = "4";

namespace {

// Marks the first area's dialogue as finished and opens its first tasks, so that the player can tap at once.
void SkipFirstDialogue(DataContainer& profile) {
    const auto areas = engine::FromJson<TaskData>(engine::Content::Text("configs/TASK_CONFIG").value()).Projects;
    if (areas.empty() || areas[0].TaskSets.empty()) return;
    std::string names;
    for (const AreaTask& task : areas[0].TaskSets[0].Tasks) names += (names.empty() ? "" : ",") + task.Name;
    profile.DataItemList.push_back({"CurrentTaskNames", names});
    profile.DataItemList.push_back({"IsPreSpeechCompleted", "1"});
}

}  // namespace

bool CreateNewProfile(int age, const std::vector<DataItem>& more) {
    const std::filesystem::path file = engine::DataFolder::Root() / "data.bin";
    if (std::filesystem::exists(file)) return false;
    DataContainer profile{more};  // these win over the values below
    if (!profile.ContainsKey("CurrentAreaIndex") && !profile.ContainsKey("CurrentTaskSetIndex"))
        SkipFirstDialogue(profile);
    for (const DataItem& item : {DataItem{"PlayerSelectedAge", std::to_string(age)},
                                 {TermsConditionsPopup::acceptedKey, "OK"},
                                 {"GDPRConsent", "True"},
                                 {"FtueStagesCompleted", finishedStages}})
        if (!profile.ContainsKey(*item.DataKey)) profile.DataItemList.push_back(item);
    engine::ReplaceFile(file, WriteProfile(profile));
    return true;
}

}  // namespace brisklane
