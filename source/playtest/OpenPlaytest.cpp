/*
 * Prepares the game to play a single level text from a file. UsePlaytestFolder moves the saved
 * data elsewhere, and OpenPlaytest then loads the text, sets the level number and opens the
 * scenes. LoadPlaytest also remembers the path of the file, from which NextPlaytest finds its
 * neighbours.
 */
#include "playtest/OpenPlaytest.h"

#include "board/LevelManager.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/config/ConfigManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "playtest/LevelCheck.h"

namespace brisklane {

namespace {

constexpr const char* languageKey = "UserLanguage";
constexpr const char* volumeKeys[] = {"Sound", "Music"};

std::filesystem::path currentFile;
const OnProcessReset forget([] { currentFile.clear(); });

}  // namespace

void UsePlaytestFolder() {
    // Read the settings before the root changes, because afterwards Preferences work with the new
    // folder. A volume that was never set isn't written there either.
    const std::string language = Preferences::GetText(languageKey);
    std::map<const char*, float> volumes;
    for (const char* key : volumeKeys)
        if (Preferences::Has(key)) volumes[key] = Preferences::GetFloat(key);

    DataFolder::SetRoot(DataFolder::Root() / "trial");
    Preferences::Reload();
    if (!language.empty()) Preferences::SetText(languageKey, language);
    for (const auto& [key, volume] : volumes) Preferences::SetFloat(key, volume);
}

// Goes up from the "trial" folder, so the result is right only after UsePlaytestFolder.
std::filesystem::path PlayersDataFolder() { return DataFolder::Root().parent_path(); }

void LoadPlaytest(const std::filesystem::path& file) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) throw Exception("Can't read the level text " + file.string());
    // Check the text before the level starts, because a playtest has no home screen to return to.
    LevelConfig level;
    try {
        level.ProcessGameDataFromString(*text, LevelNumberOf(file));
        level.CheckBoard();
    } catch (const LevelTextError& error) {
        // Add the file here, because the parser gets only the text and the number.
        throw LevelTextError(file.string() + ", " + error.what());
    }
    // These errors are logged but don't stop the level. Only an exception does.
    for (const std::string& error : level.errors) LogError("{}, {}", file.string(), error);
    // Change the shared state only after all checks, so that an exception leaves both values as
    // they were.
    LevelManager::GivenText = *text;
    currentFile = file;
}

std::filesystem::path NextPlaytest(int step) {
    const int number = LevelNumberOf(currentFile);
    // The name must be exactly the number. From 12.txt, a step of 1 leads to 13.txt, but names
    // such as 012.txt or 12b.txt have no neighbours.
    if (currentFile.stem() != std::to_string(number)) return {};
    const std::filesystem::path file = currentFile.parent_path() / fmt::format("{}.txt", number + step);
    return std::filesystem::exists(file) ? file : std::filesystem::path();
}

void OpenPlaytest(const std::string& file) {
    // A bad file throws here, before any preference or scene has changed.
    LoadPlaytest(file);
    Preferences::SetInt("OpenLevel", LevelNumberOf(file));
    // Do what the game's first scenes would have done.
    SetLogEnabled(false);
    LanguageManager::Instance().LoadBuiltInTexts();
    ConfigManager::Instance().InitConfigManager();
    Scenes::ReplaceAll("game");
    Scenes::LoadInBackground("playtest");
    SoundBase::Init();
    MusicBase::Init();
}

}  // namespace brisklane
