#include "app/FirstQuestions.h"

#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "game/profile/ProfileFile.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"

namespace brisklane {

// Of the home screens' lessons, all but the last one: to win a level.
constexpr const char* stagesDone = "3";

void AnswerFirstQuestions(int age, const std::vector<DataItem>& more) {
    const std::filesystem::path file = engine::DataFolder::Root() / "data.bin";
    if (std::filesystem::exists(file)) return;
    DataContainer profile{more};  // the first of a key counts
    for (const DataItem& item : {DataItem{"PlayerSelectedAge", std::to_string(age)},
                                 {TermsConditionsPopup::acceptedKey, "OK"},
                                 {"GDPRConsent", "True"},
                                 {"FtueStagesCompleted", stagesDone}})
        if (!profile.ContainsKey(*item.DataKey)) profile.DataItemList.push_back(item);
    engine::ReplaceFile(file, WriteProfile(profile));
}

}  // namespace brisklane
