/*
 * Checks a folder of season pass files and returns the faults as texts, with an empty list if
 * there are none. The season pass that was built into the game serves as the model for which files
 * must exist. Each known file is then checked by its type: templates, images or texts. The texts
 * are loaded first, because the templates may use them.
 */
#include "progression/season_pass/SeasonPassCheck.h"

#include <fmt/core.h>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/core/SourceFiles.h"
#include "engine/data/Files.h"
#include "engine/draw/ImageFile.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextErrors.h"
#include "playtest/ScreenCheck.h"

namespace brisklane {

using namespace engine;

namespace {

using Paths = std::map<std::string, std::filesystem::path>;

// Takes the first bundle whose name has the prefix. Without one there is nothing to compare with,
// so this throws instead of returning a fault.
std::filesystem::path BuiltIn() {
    for (const auto& bundle : std::filesystem::directory_iterator(Content::Root() / "bundles"))
        if (bundle.path().filename().string().starts_with("season_pass_")) return bundle;
    throw Exception("The game was built without a season pass");
}

Paths FilesOf(const std::filesystem::path& folder) {
    Paths files;
    // Files are identified by name alone, without their subfolder. Of two files with the same
    // name, the later one replaces the earlier.
    for (const auto& entry : SourceFiles(folder))
        if (entry.path().extension() != ".md") files[entry.path().filename()] = entry;
    return files;
}

// Loads the texts that the templates may use: those of the pass and those that players already have.
void LoadTexts(const std::filesystem::path& ofPass) {
    LanguageManager& texts = LanguageManager::Instance();
    texts.LoadBuiltInTexts();
    try {
        texts.AppendLangData(FromJson<LanguagesData>(ReadFile(ofPass).value_or("")));
    } catch (const Exception&) {  // reported when the file is checked
    }
}

std::vector<std::string> CheckFile(const std::string& name, const std::filesystem::path& file) {
    // An unreadable file counts as empty, so it goes through the same checks as a damaged one.
    const std::string bytes = ReadFile(file).value_or("");
    if (name.ends_with(".xml")) return CheckTemplate(bytes, name);
    if (name.ends_with(".png")) {
        // A width of 0 is how a failed decoding shows.
        if (DecodeImage(bytes).width == 0) return {name + ": this is not a valid image"};
        return {};
    }
    // Everything that is neither a template nor an image is read as a file of texts.
    try {
        LanguagesData texts;
        ReadInto(texts, JsonSource(name, bytes).value);
        if (texts.languages.empty()) return {name + ": it contains no languages"};
        std::vector<std::string> errors = FindTextErrors(texts);
        for (std::string& error : errors) error.insert(0, name + ": ");
        return errors;
    } catch (const Exception& error) {
        return {name + ": " + error.what()};
    }
}

std::vector<std::string> CheckFolder(const std::filesystem::path& folder) {
    const Paths actual = FilesOf(folder), expected = FilesOf(BuiltIn());
    // A single source file ends the check with one message, since the folder was then copied from
    // the wrong place and a list of single faults would hide that.
    for (const auto& [name, path] : actual)
        if (name.ends_with(".svg"))
            return {fmt::format("season_pass: these are sources; copy the built files from {} instead",
                                BuiltIn().string())};
    // Must come before the templates are checked. It changes the shared LanguageManager, and those
    // texts stay loaded afterwards.
    LoadTexts(folder / "BATLLE_PASS_LANG.json");
    std::vector<std::string> errors;
    for (const auto& [name, path] : expected)
        if (!actual.contains(name)) errors.push_back(name + " is missing");
    for (const auto& [name, path] : actual) {
        if (!expected.contains(name)) {
            // An unknown file is reported but not checked, since its content doesn't matter to the
            // game.
            errors.push_back("the game doesn't use " + name);
            continue;
        }
        for (std::string& error : CheckFile(name, path)) errors.push_back(std::move(error));
    }
    // Added at the end, so that missing, unknown and faulty files all get the same prefix.
    for (std::string& error : errors) error.insert(0, "season_pass: ");
    return errors;
}

}  // namespace

std::vector<std::string> CheckSeasonPass(const std::filesystem::path& gameData) {
    const std::filesystem::path folder = gameData / "season_pass";
    // The folder is optional, so its absence isn't a fault.
    return std::filesystem::is_directory(folder) ? CheckFolder(folder) : std::vector<std::string>();
}

// Here the folder is compared with itself, so no file can be missing or unknown and only the
// contents are really checked.
std::vector<std::string> CheckBuiltInSeasonPass() { return CheckFolder(BuiltIn()); }

}  // namespace brisklane
