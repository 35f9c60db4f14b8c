/*
 * Collects the errors of a content folder as plain strings in one list, so that a single run can
 * show many of them. CheckContent runs the checks in turn; the helpers here append to its list,
 * and some checks are skipped when the folder they need is missing. Names are compared from two
 * sides: CheckCode takes names quoted in the source and looks for them in the content, while
 * CheckNumberedImages and CheckPosters build names from the game's tables and ask for their
 * images. A folder without any of the expected subfolders causes an exception instead of an entry
 * in the list.
 */
#include "app/ContentCheck.h"

#include <algorithm>
#include <boost/regex.hpp>
#include <fmt/core.h>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "board/CellKinds.h"
#include "board/PieceColors.h"
#include "board/level_text/LevelConfig.h"
#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Records.h"
#include "engine/core/SourceFiles.h"
#include "engine/core/Suggest.h"
#include "engine/data/Files.h"
#include "engine/data/RemoteContent.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/AnimationClip.h"
#include "game/config/DocumentErrors.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/Languages.h"
#include "game/texts/TextErrors.h"
#include "playtest/LevelCheck.h"
#include "playtest/ScreenCheck.h"
#include "progression/quests/QuestConfigData.h"
#include "progression/season_pass/SeasonPassCheck.h"
#include "social/teams/TeamDisplay.h"

namespace brisklane {

using namespace engine;

namespace fs = std::filesystem;

namespace {

using Errors = std::vector<std::string>;

// The try block is the whole body, so a JsonError while reading the file becomes one entry in
// `errors`, and the caller goes on with the next file.
void CheckTexts(const fs::path& file, Errors& errors) try {
    const JsonSource source("texts/" + file.filename().string(), ReadFile(file).value_or(""));
    std::map<std::string, std::map<std::string, std::string>> texts;  // by id and language
    ReadInto(texts, source.value);
    LanguagesData tables;
    for (const Language& language : languages) {
        // Turns the texts from id and language into one table per language, the form that
        // FindTextErrors takes. A language gets its table even if the file has no text in it; a
        // missing translation is an id that its table lacks.
        LangTextData& table = tables.languages.emplace_back();
        table.language = language.name;
        for (const auto& [id, translations] : texts)
            if (const auto text = translations.find(std::string(language.code)); text != translations.end())
                table.keys.push_back({id, text->second});
    }
    for (const std::string& error : FindTextErrors(tables)) errors.push_back(source.Locate(error));
} catch (const JsonError& error) {
    errors.emplace_back(error.what());
}

// Finds texts, images and templates that the code uses, but that were renamed or deleted.
void CheckCode(const fs::path& source, const fs::path& content, Errors& errors) {
    // Names are relative to art or templates and have no extension: art/events/bolt_1.svg becomes
    // events/bolt_1, and `folders` gets events. The set has to be sorted for the search in
    // `findError`.
    std::set<std::string> names, folders;
    for (const fs::path kind : {"art", "templates"})
        for (const auto& file : SourceFiles(content / kind, Subfolders::Include)) {
            const fs::path name = file.path().lexically_relative(content / kind).replace_extension();
            names.insert(name);
            folders.insert(*name.begin());
        }
    // Returns an empty string if the name is fine. `end` is what follows the name in the code: a
    // quote or ">" directly after it means that the name is complete, anything else that it is
    // only a beginning.
    const auto findError = [&](const std::string& name, const std::string& end) -> std::string {
        const bool isComplete = end == "\"" || end == ">";
        if (name.starts_with("str"))  // the code may add a number
            return LanguageManager::Instance().HasText(name + "1") ? "" : FindUnknownText(name);
        // In a sorted set, the names with a common beginning follow directly from lower_bound, so
        // one look is enough. For "events/bolt_{}", `name` is events/bolt and `end` is "_{"; the
        // search arrives at events/bolt_1, which starts with `name`.
        const auto next = names.lower_bound(name);
        const bool exists = next != names.end() && (isComplete ? *next == name : next->starts_with(name));
        // Other strings can contain a slash, too, such as "image/png". A string is only judged if
        // the part before its first slash is a folder in art or templates.
        const bool isOther = !folders.contains(name.substr(0, name.find('/')));
        if (exists || isOther || AnimationClip::Find(name) || Content::Text(name)) return "";
        return fmt::format("there is no image or template {}; {}", name, Suggest(name, {names.begin(), names.end()}));
    };
    // The code completes names that end with "_" or "{".
    const boost::regex quoted(R"re(["=](str[A-Z]\w*|[a-z_]+/[a-z0-9_/]*[a-z0-9])(_?\{|_?"|>))re");
    for (const auto& file : SourceFiles(source, Subfolders::Include)) {
        std::istringstream text(file.is_regular_file() ? ReadFile(file).value_or("") : "");
        int number = 1;
        for (std::string line; std::getline(text, line); ++number) {
            // Without a "//", find returns npos, which min turns into the full length.
            line.resize(std::min(line.find("//"), line.size()));  // comments may contain examples
            for (boost::sregex_iterator found(line.begin(), line.end(), quoted), end; found != end; ++found)
                if (const std::string error = findError(found->str(1), found->str(2)); !error.empty())
                    errors.push_back(fmt::format("source/{}:{}: {}", file.path().lexically_relative(source).string(),
                                                 number, error));
        }
    }
}

// Finds missing images whose names the code puts together.
void CheckNumberedImages(Errors& errors) {
    const auto need = [&errors](const std::string& name) {
        if (!Sprite::Find(name))
            errors.push_back(fmt::format("art/{}.svg: the game needs an image of this name", name));
    };
    for (const PieceColor& color : pieceColors) need(fmt::format("pieces/{}", color.name));
    // The number follows the image's name directly and starts at 1, so a kind with a count of 0
    // needs no image here.
    for (const CellKind& kind : cellKinds)
        for (int layer = 1; layer <= kind.images.count; ++layer) need(fmt::format("{}{}", kind.images.image, layer));
    for (const int moves : plusNVals) need(fmt::format("board/plus_{}", moves));
    for (const char* direction : {"h", "v"}) {
        need(fmt::format("board/wall_{}", direction));
        for (int step = 1; step <= maxPartitionSteps; ++step)
            need(fmt::format("board/wall_break_{}_{}", direction, step));
    }
    for (int place = 1; place <= 3; ++place) {
        need(fmt::format("social/medal_{}", place));
        need(fmt::format("events/bolt_{}", place));
    }
    for (int badge = 1; badge <= teamBadges; ++badge) need("Images/ClanLogo/" + TeamBadgeName(badge));
}

// Only for built-in quests, because a release must bring the posters. A published quest may have none.
void CheckPosters(Errors& errors) {
    if (!questConfig) return;  // a document has errors
    // Either image will do: a sprite in quests/ or a .png that RemoteContent has under the quest's
    // id.
    for (const QuestData& quest : questConfig->Quests)
        if (!Sprite::Find("quests/" + quest.Id) && !RemoteContent::Contains(quest.Id, ".png"))
            errors.push_back(fmt::format("art/quests/{0}.svg: the quest {0} needs a poster of this name", quest.Id));
}

}  // namespace

Errors CheckContent(const fs::path& folder) {
    const auto contains = [&folder](const char* name) { return fs::is_directory(folder / name); };
    // Without this, a mistyped path would silently skip the checks of texts, code and documents.
    if (!contains("configs") && !contains("levels") && !contains("stages"))
        throw Exception("Can't check " + folder.string() +
                        ": it has none of the folders \"configs\", \"levels\" and \"stages\"");
    Errors errors = CheckScreens();  // first, because many errors are only logged once
    std::ranges::move(CheckBuiltInSeasonPass(), std::back_inserter(errors));
    if (contains("texts"))
        for (const auto& file : SourceFiles(folder / "texts"))
            if (file.path().extension() == ".json") CheckTexts(file, errors);
    // The source is expected next to the content folder. Content that stands alone is checked
    // without it.
    if (contains("art") && contains("../source")) CheckCode(folder / "../source", folder, errors);
    CheckNumberedImages(errors);
    if (contains("configs"))
        for (const std::string& error : FindDocumentErrors(folder / "configs", {}))
            errors.push_back("configs/" + error);
    CheckPosters(errors);
    std::ranges::move(FindErrorsInOtherFiles(folder), std::back_inserter(errors));
    std::ranges::move(CheckLevelFolders(folder), std::back_inserter(errors));
    return errors;
}

}  // namespace brisklane
