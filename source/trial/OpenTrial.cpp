/*
 * Starts the game directly on a level text from a file, with data kept in a folder of its own.
 * KeepTrialApart goes first, because OpenTrial writes to whichever preferences are loaded.
 * OpenTrial then hands the text to LevelManager and prepares texts, configuration and sound before
 * it loads the scenes that use them.
 */
#include "trial/OpenTrial.h"

#include <charconv>

#include "board/LevelFaults.h"
#include "board/LevelManager.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/config/ConfigManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr int levelOfDrafts = 100;
constexpr const char* languageKey = "UserLanguage";
constexpr const char* volumeKeys[] = {"Sound", "Music"};

// Takes the digits at the start of the file name: "12b.txt" gives 12. A name that starts
// otherwise, a number below 1 or one too large for an int gives levelOfDrafts.
int NumberOf(const std::filesystem::path& file) {
    const std::string name = file.stem().string();
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return number > 0 ? number : levelOfDrafts;
}

}  // namespace

void KeepTrialApart() {
    // Language and volumes must be read before the folder changes, since Reload replaces the
    // preferences they come from. A volume that was never set is not carried over.
    const std::string language = Preferences::GetText(languageKey);
    std::map<const char*, float> volumes;
    for (const char* key : volumeKeys)
        if (Preferences::Has(key)) volumes[key] = Preferences::GetFloat(key);

    DataFolder::SetRoot(DataFolder::Root() / "trial");
    Preferences::Reload();
    if (!language.empty()) Preferences::SetText(languageKey, language);
    for (const auto& [key, volume] : volumes) Preferences::SetFloat(key, volume);
}

// Leads back to the folder that was the root before KeepTrialApart, so it is only meaningful after
// that call.
std::filesystem::path DataFolderOfTrial() { return DataFolder::Root().parent_path(); }

void OpenTrial(const std::string& file) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) throw Exception("There is no level text " + file);
    // There is no home to which a broken text could lead.
    TellLevelFaults(file, *text);
    LevelManager::GivenText = *text;
    Preferences::SetInt("OpenLevel", NumberOf(file));
    // The first scenes would have done all this.
    SetLogEnabled(false);
    LanguageManager::Instance().LoadBuiltInTexts();
    ConfigManager::Instance().InitConfigManager();
    SoundBase::Init();
    MusicBase::Init();
    Scenes::LoadAlone("game");
    Scenes::LoadInBackground("trial");
}

}  // namespace brisklane
