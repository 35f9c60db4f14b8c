#include "app/FirstQuestions.h"

#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "game/profile/ProfileFile.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"

namespace brisklane {

// Of the home screens' lessons, all but the last one: to win a level.
constexpr const char* stagesDone = "3";

void AnswerFirstQuestions(int age) {
    const std::filesystem::path profile = engine::DataFolder::Root() / "data.bin";
    if (std::filesystem::exists(profile)) return;
    engine::ReplaceFile(profile, WriteProfile({{{"PlayerSelectedAge", std::to_string(age)},
                                                {TermsConditionsPopup::acceptedKey, "OK"},
                                                {"GDPRConsent", "True"},
                                                {"FtueStagesCompleted", stagesDone}}}));
}

}  // namespace brisklane
