/*
 * Publishes game data for all players or for an experiment, and serves it to games. `FilesAfter`
 * works out which files each affected variant has after a change, `WithSharedFiles` puts them on
 * top of those for all players, and `MakeSet` writes the resulting bundles, documents and
 * manifest. Files are stored under hashes of their content, and a small reference file per variant
 * holds the key of the set in use. A game first asks for the client manifest, which contains this
 * key, then loads documents of the set, and from there the bundles they refer to. The published
 * state is in files below `folder`, so the order in which they are read and written matters.
 */
#include "server/GameData.h"

#include <boost/algorithm/string/case_conv.hpp>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/SourceFiles.h"
#include "engine/data/Bundles.h"
#include "engine/data/Files.h"
#include "engine/scene/Markup.h"
#include "server/ChangedValues.h"
#include "server/Services.h"
#include "server/framework/Time.h"

namespace server {

namespace {

using Texts = std::map<std::string, std::string>;
using LoadedFiles = GameData::LoadedFiles;

constexpr std::size_t longestName = 255;  // that file systems allow

constexpr Reason noName{404, "invalid file name"};
constexpr Reason noFile{404, "no such file"};
constexpr Reason noBundle{404, "no such bundle"};
constexpr Reason otherGame{403, "wrong game or secret"};
constexpr Reason noVariant{404, "nothing is published for this variant"};

// Refuses hidden files and paths, because clients may only read files in our folder.
void CheckName(const std::string& name) {
    const auto isFine = [](unsigned char letter) {
        return std::isalnum(letter) || letter == '.' || letter == '_' || letter == '-';
    };
    if (name.empty() || name.size() > longestName || name[0] == '.' || !std::all_of(name.begin(), name.end(), isFine))
        throw RequestError(noName);
}

Response Send(const std::filesystem::path& file) {
    const std::optional<std::string> bytes = ReadFile(file);
    if (!bytes) throw RequestError(noFile);
    const std::string type = file.extension() == ".json"  ? "application/json"
                             : file.extension() == ".png" ? "image/png"
                                                          : "application/octet-stream";
    return WebResponse{.body = *bytes, .type = type};
}

// Returns the client manifest of this build, which names the built-in set of game data.
Value::Map PackagedClient() {
    const auto text = Content::Read("pylon/client/manifest.json");
    if (!text) throw Exception("This build has no game data: pylon/client/manifest.json is missing");
    return ParseObject(*text);
}

// Returns the texts by file name, without the folder. A missing folder gives an empty map, so
// callers needn't check whether an optional one such as "stages" exists.
Texts ReadFolder(const std::filesystem::path& folder) {
    Texts texts;
    if (!std::filesystem::is_directory(folder)) return texts;
    for (const auto& entry : SourceFiles(folder))
        if (entry.is_regular_file() && entry.path().extension() != ".md") {
            std::string& text = texts[entry.path().filename()] = ReadFile(entry.path()).value();
            // Remove the mark that some editors add, because older games can't read levels with it.
            if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
        }
    return texts;
}

constexpr const char* tutorialDocument = "APFTUE_SCRIPT_CONFIG.json";  // in the same bundle as the levels
constexpr const char* newsDocument = "APP_ANNOUNCEMENT_DATA.json";
constexpr const char* passDocument = "CORVANE_PASS_CONFIG.json";
constexpr const char* passAddress = "DefaultAndroidAssetURL";
// Stands for a whole folder of a publication, which becomes one bundle. It has no slash, so code
// that tells documents from other files by the slash must check for it separately.
constexpr const char* pass = "season_pass";
constexpr const char* passBundle = "season_pass.bundle";
constexpr const char* defaultVariant = "default";  // players who are in no experiment

// Only the changed texts of this document need to be published.
constexpr const char* textDocument = "LANGUAGES_CONFIG.json";
// A text without `replaces` hasn't been noted yet, which differs from an empty one.
// `NoteReplacedTexts` fills in the missing ones.
struct TextOfId {
    std::string text_id, text_val;
    // The built-in text that this one replaces, or "" if it is only for builds without this text. Builds with another
    // text ignore this one.
    std::optional<std::string> replaces;
};
// Boost.Describe only knows the members in this list, so a new member must be added here too.
BOOST_DESCRIBE_STRUCT(TextOfId, (), (text_id, text_val, replaces))
struct TextTable {
    std::string language;
    std::vector<TextOfId> keys;
};
BOOST_DESCRIBE_STRUCT(TextTable, (), (language, keys))
struct TextTables {
    std::vector<TextTable> languages;
};
BOOST_DESCRIBE_STRUCT(TextTables, (), (languages))

std::string PathInContent(const std::string& path) { return path.find('/') == path.npos ? "configs/" + path : path; }

// "levels/a.json" becomes "a.json". A path without a slash stays whole, because `npos` + 1 is 0.
std::string NameOf(const std::string& path) { return path == pass ? passBundle : path.substr(path.rfind('/') + 1); }

// Returns an empty text if this build has no such file. That is why a publication whose `replaces`
// is the hash of an empty text marks a file that this build doesn't have.
std::string BuiltInText(const std::string& path) { return Content::Read(PathInContent(path)).value_or(""); }

// Returns the name of the bundle that the season pass document refers to, or an empty string.
std::string BundleIn(const Value::Map& document) {
    const std::string address = Fields(document).TextOr(passAddress, "");
    return address.substr(address.rfind('/') + 1);
}

std::string AddressOf(const std::string& name, const std::string& key, const std::string& host) {
    return "https://" + host + "/files/" + key + "/" + name;
}

// Makes a document refer to a bundle: sets the three members for its address, checksum and version.
std::string SetBundle(const std::string& document, const std::string& fieldsBegin, const std::string& address,
                      const std::string& bundle) {
    Value::Map fields = ParseObject(document);
    fields.Set(fieldsBegin + "URL", address);
    // The checksum is that of the packed bytes, so `bundle` must be exactly what is stored at
    // `address`.
    fields.Set(fieldsBegin + "CRC", std::to_string(Bundles::Checksum(bundle)));
    fields.Set(fieldsBegin + "Version", "1");  // never changes, because new content gets a new address
    return WriteJson(fields, JsonLayout::Indented);
}

std::map<std::string, Texts> BuiltInTexts() {  // by language and id
    std::map<std::string, Texts> texts;
    for (const TextTable& table : FromJson<TextTables>(BuiltInText(textDocument)).languages)
        for (const TextOfId& text : table.keys) texts[table.language][text.text_id] = text.text_val;
    return texts;
}

// Notes for each published text which built-in text it replaces, and adds it for older builds, which may lack this
// text. Texts that were published by older builds have no such note. They get this build's text if the document counts
// for this build (`counts`), otherwise an empty one.
std::string NoteReplacedTexts(const std::string& document, bool counts = true) {
    std::map<std::string, Texts> builtIn = BuiltInTexts();
    TextTables tables = FromJson<TextTables>(document);
    for (TextTable& table : tables.languages) {
        std::vector<TextOfId> forOlderBuilds;
        for (TextOfId& text : table.keys) {
            // Skipping noted texts makes it harmless to call this again on its own result.
            if (text.replaces) continue;
            // If this build has "Play" and "Start" is published, the result has "Start" twice:
            // once replacing "Play" and once replacing "". The second one waits in a list of its
            // own, because adding to `table.keys` would invalidate the loop over it.
            forOlderBuilds.push_back({text.text_id, text.text_val, ""});
            // A text that this build lacks is looked up as "", so both entries become equal.
            // `ReadPublication` therefore passes the result through `JoinTexts`, which keeps one
            // of them.
            text.replaces = counts ? builtIn[table.language][text.text_id] : "";
        }
        std::ranges::move(forOlderBuilds, std::back_inserter(table.keys));
    }
    return ToJson(tables, JsonLayout::Indented);
}

// Merges the texts of two documents. If both replace the same text, the second document wins.
std::string JoinTexts(const std::string& first, const std::string& second) {
    std::map<std::string, std::map<std::string, std::vector<TextOfId>>> languages;  // by language and id
    for (const std::string& document : {first, second})
        for (const TextTable& table : FromJson<TextTables>(document).languages)
            for (const TextOfId& text : table.keys) {
                std::vector<TextOfId>& texts = languages[table.language][text.text_id];
                // Two texts for "Play" exclude each other, so the earlier one goes. A text that
                // replaces "Play" and one that replaces "Begin" both stay, because they are for
                // different builds.
                std::erase_if(texts, [&text](const TextOfId& other) { return other.replaces == text.replaces; });
                // Builds without this text use the first one, so put the latest one for them there.
                texts.insert(text.replaces == "" ? texts.begin() : texts.end(), text);
            }
    TextTables joined;
    for (const auto& [language, ids] : languages) {
        TextTable& table = joined.languages.emplace_back(TextTable{language, {}});
        // The maps sort languages and ids, so their order in the published files has no influence
        // on the result.
        for (const auto& [id, texts] : ids) std::ranges::copy(texts, std::back_inserter(table.keys));
    }
    return ToJson(joined, JsonLayout::Indented);
}

// Adds a file to the published ones. Replaces the old version, but merges the texts of `textDocument`.
void Add(LoadedFiles& files, const std::string& path, GameData::LoadedFile file) {
    // Only the bytes are merged. What the file replaces and its time come from the new version.
    if (const auto old = files.find(path); path == textDocument && old != files.end())
        file.bytes = JoinTexts(old->second.bytes, file.bytes);
    files[path] = std::move(file);
}

std::string TextOf(const std::string& path, const LoadedFiles& files) {
    const auto file = files.find(path);
    return file == files.end() ? BuiltInText(path) : file->second.bytes;
}

// Reads a publication: documents at the top, everything in "levels" and "stages", and the folder
// of the season pass as one bundle. Other files at the top are ignored. The paths in the result
// are also those under which files are taken back.
LoadedFiles ReadPublication(const std::filesystem::path& folder) {
    if (!std::filesystem::is_directory(folder))
        throw ArgumentException("Can't publish a folder that doesn't exist: " + folder.string());
    LoadedFiles files;
    for (const std::string within : {"", "levels/", "stages/"})
        for (const auto& [name, text] : ReadFolder(folder / within))
            if (!within.empty() || name.ends_with(".json"))
                files[within + name] = {{Sha1(BuiltInText(within + name)), Now()}, text};
    for (auto& [path, file] : files) {
        if (path.find('/') != path.npos) continue;
        // Parse the documents now, so that a broken one stops the change before anything is
        // written, with its path in the message. Files in "levels" and "stages" aren't parsed.
        try {
            ParseObject(file.bytes);
            // Leave `replaces` of the document empty, because each text in it has its own.
            if (path == textDocument) file = {{"", Now()}, JoinTexts("{}", NoteReplacedTexts(file.bytes))};
        } catch (const JsonError& error) {
            throw JsonError(path + ": " + error.what());
        }
    }
    // The bundle is noted as replacing the built-in pass document, not a built-in bundle, because
    // `AddPass` gives this note to the document that refers to it.
    if (const Texts whole = ReadFolder(folder / pass); !whole.empty())
        files[pass] = {{Sha1(BuiltInText(passDocument)), Now()}, Bundles::Pack(whole)};
    return files;
}

std::string BuiltInPass() {
    return Bundles::Pack(ReadFolder(Content::Root() / "bundles" / BundleIn(ParseObject(BuiltInText(passDocument)))));
}

// Tells whether a published file has the same content as the built-in version, so that publishing
// it changes nothing for players of this build.
bool IsBuiltIn(const std::string& path, const std::string& bytes) {
    if (path == pass) return bytes == BuiltInPass();
    if (path == textDocument) {
        // The document only lists changed texts, so it is enough that those it has are equal to
        // ours. What it leaves out doesn't matter, nor does `replaces`.
        std::map<std::string, Texts> own = BuiltInTexts();
        return std::ranges::all_of(FromJson<TextTables>(bytes).languages, [&own](const TextTable& table) {
            return std::ranges::all_of(table.keys, [&texts = own[table.language]](const TextOfId& text) {
                return texts[text.text_id] == text.text_val;
            });
        });
    }
    const std::string builtIn = BuiltInText(path);
    if (!path.ends_with(".json") || builtIn.empty()) return bytes == builtIn;
    const Value::Map given = ParseObject(bytes);  // may have another layout
    Value::Map own = ParseObject(builtIn);
    if (path == passDocument && BundleIn(given).empty()) own.Set(passAddress, "");  // as in the sources
    return given == own;
}

// Returns a document as players of this build get it. Texts are members of their language, so that they can be
// compared.
Value::Map ForThisBuild(const std::string& path, const LoadedFiles& files) {
    const auto file = files.find(path);
    // A published version that was made to replace another built-in version doesn't count for this
    // build. Its players keep the built-in one.
    const bool isPublished = file != files.end() && file->second.ReplacesBuiltIn(PathInContent(path));
    const std::string text = isPublished ? file->second.bytes : BuiltInText(path);
    // A document that doesn't exist counts as empty, so that a new one is described as added
    // members.
    Value::Map document = text.empty() ? Value::Map() : ParseObject(text);
    if (path == passDocument) document.Erase(passAddress);  // differs between the sources and the build
    if (path != textDocument) return document;

    std::map<std::string, Texts> texts, builtIn = BuiltInTexts();
    if (isPublished)
        for (const TextTable& table : FromJson<TextTables>(text).languages)
            for (const TextOfId& one : table.keys) {
                // If our text is "Play", an entry that replaces "" is skipped and one that
                // replaces "Play" is used. If we have no such text, the first entry is used,
                // whatever it replaces. `emplace` keeps the first one that fits.
                const auto own = builtIn[table.language].find(one.text_id);
                // Like the game, use the first text that fits.
                if (own == builtIn[table.language].end() || !one.replaces || *one.replaces == own->second)
                    texts[table.language].emplace(one.text_id, one.text_val);
            }
    // `merge` doesn't overwrite, so it only adds the built-in texts that no published one has
    // replaced.
    for (auto& [language, own] : builtIn) texts[language].merge(own);
    return *ToValue(texts).As<Value::Map>();
}

// Returns the changed values of a document, each in a line of its own.
std::string DescribeChange(const std::string& path, const LoadedFiles& before, const LoadedFiles& after) {
    // Levels, stages and the season pass are reported by name only.
    if (path.find('/') != path.npos || path == pass) return "";
    const Value::Map old = ForThisBuild(path, before), now = ForThisBuild(path, after);
    std::string lines;
    for (const std::string& change : ChangedValues(old, now)) lines += "\n  " + change;
    const Fields was(old), is(now);
    // Only warn if the message is shown and something in it has changed. A missing Version counts
    // as an empty one, so two documents without it also get the warning.
    if (path == newsDocument && !lines.empty() && is.Has("ShowPopup") && is.Flag("ShowPopup") &&
        is.TextOr("Version", "") == was.TextOr("Version", ""))
        lines += "\n  Warning: players who have seen a message with this Version don't get the new one";
    return lines;
}

// Compares the files that are published for a variant. `allBefore` and `allAfter` also have those for all players.
std::vector<std::string> Compare(const GameData::Set& before, const LoadedFiles& after, const LoadedFiles& allBefore,
                                 const LoadedFiles& allAfter) {
    std::vector<std::string> changes;
    for (const auto& [path, file] : after) {
        const auto old = before.files.find(path);
        const bool wasPublished = old != before.files.end();
        // `key` is the hash of the stored bytes. The same bytes are still reported if they now
        // replace another built-in version, because they then reach players of another build.
        if (wasPublished && old->second.key == Sha1(file.bytes) && old->second.replaces == file.replaces) continue;
        // True if players of this build had the built-in version until now, either because nothing
        // was published or because it was meant for another build.
        const bool wasBuiltIn = !wasPublished || !old->second.ReplacesBuiltIn(PathInContent(path));
        changes.push_back(path +
                          (wasBuiltIn && IsBuiltIn(path, file.bytes)    ? ": unchanged, but new for older releases"
                           : !wasPublished && file.replaces == Sha1("") ? ": new"
                                                                        : ": changed") +
                          DescribeChange(path, allBefore, allAfter));
    }
    // Reports a path that is no longer published for this variant. What players get instead is the
    // version for all players if there is one, otherwise the built-in one, otherwise nothing.
    const auto drop = [&](const std::string& path) {
        if (after.contains(path)) return;
        // The season pass is built in as a folder, so `BuiltInText` finds nothing for it.
        const bool isBuiltIn = path == pass || !BuiltInText(path).empty();
        changes.push_back(path +
                          (allAfter.contains(path) ? ": version for all players restored"
                           : isBuiltIn             ? ": built-in version restored"
                                                   : ": removed") +
                          DescribeChange(path, allBefore, allAfter));
    };
    for (const auto& file : before.files) drop(file.first);
    // Older builds published all documents at once and didn't note which of them had changed.
    if (before.files.empty())
        for (const auto& [name, object] : before.objects)
            if (object.key != Sha1(BuiltInText(object.filename))) drop(object.filename);
    return changes;
}

}  // namespace

// The handlers pass names from a request through `CheckName` before they become part of a path.
// Keep this in new routes, because the methods that read files don't check again. Most handlers
// use this object, so it must outlive the router's use of them.
void GameData::AddRoutes(Router& router) const {
    router.AddOpen(
        "GET /v1.0/GAME/VERSION/PLATFORM/SECRET/manifest.json",
        {"Returns which set of game data this build uses: `gamedata` is the content of `references/default`.",
         {otherGame, noName}},
        [this](const Request& request) { return ClientManifest(request, defaultVariant); });
    router.AddOpen("GET /v1.0/GAME/VERSION/PLATFORM/SECRET/VARIANT/manifest.json",
                   {"Like `manifest.json` without VARIANT, but for players in an experiment: `gamedata` is the content "
                    "of `references/VARIANT`.",
                    {otherGame, noName, noVariant}},
                   [this](const Request& request) { return ClientManifest(request, request.parts[4]); });
    router.AddOpen("GET /v1.0/GAME/KEY/FILE", {"Returns the file `sets/KEY/FILE` of a set.", {noName, noFile}},
                   [this](const Request& request) {
                       for (const std::string& part : request.parts) CheckName(part);
                       return SetFile(request.parts[1], request.parts[2]);
                   });
    router.AddOpen("GET /v1.0/GAME/REFERENCE", {"Returns the file `references/REFERENCE`.", {noName, noFile}},
                   [this](const Request& request) {
                       CheckName(request.parts[1]);
                       return Send(folder / "references" / request.parts[1]);
                   });
    router.AddOpen("GET /files/KEY/FILE",
                   {"Returns the file `files/KEY/FILE`. Documents of a set refer to these files.", {noName, noFile}},
                   [this](const Request& request) {
                       for (const std::string& part : request.parts) CheckName(part);
                       return Send(folder / "files" / request.parts[0] / request.parts[1]);
                   });
    router.AddOpen("GET /packaged/VERSION/FILE", {"Returns a bundle that is built into the game.", {noName, noBundle}},
                   [](const Request& request) -> Response {
                       CheckName(request.parts[1]);
                       // A built-in bundle is a folder in the content, which is packed for each
                       // request. The version in the path has no influence.
                       const auto packaged = Content::Locate("bundles/" + request.parts[1]);
                       if (!packaged) throw RequestError(noBundle);
                       return WebResponse{.body = Bundles::Pack(ReadFolder(*packaged)),
                                          .type = "application/octet-stream"};
                   });
}

Response GameData::ClientManifest(const Request& request, const std::string& variant) const {
    Value::Map manifest = PackagedClient();
    const Fields packaged(manifest);
    if (request.parts[0] != packaged.Text("game") || request.parts[3] != packaged.Text("secret"))
        throw RequestError(otherGame);
    CheckName(variant);
    // The reference file contains nothing but the key of a set. Without one, players in no
    // experiment get the key of the built-in set, while an unknown variant is refused.
    const auto key = ReadFile(folder / "references" / variant);
    if (!key && variant != defaultVariant) throw RequestError(noVariant);
    manifest.Set("version", request.parts[1]);
    manifest.Set("platform", request.parts[2]);
    manifest.Set("gamedata", key.value_or(packaged.Text("gamedata")));
    return manifest;
}

Response GameData::SetFile(const std::string& set, const std::string& name) const {
    // The key of the built-in set leads to the content of this build instead of `folder`. Names
    // are looked up there in lower case, but in published sets as they are.
    if (set == Fields(PackagedClient()).Text("gamedata"))
        return Send(Content::Root() / "pylon/gamedata" / boost::algorithm::to_lower_copy(name));
    return Send(folder / "sets" / set / name);
}

// Returns a document, named without ".json", for the server's own use. It takes the version for
// all players, not that of an experiment, and only if it replaces the one of this build. A
// published document that can't be parsed is logged and the built-in one is used.
Value::Map GameData::Document(const std::string& name) const {
    const std::string file = name + ".json";
    try {
        const Set set = Current(defaultVariant);
        const auto published = set.objects.find(name);
        if (published != set.objects.end() && published->second.ReplacesBuiltIn("configs/" + file))
            return ParseObject(ReadFile(folder / "sets" / set.key / file).value_or(""));
    } catch (const JsonError& error) {
        LogWarning("Can't read {}, using the built-in version: {}", name, error.what());
    }
    return ParseObject(BuiltInText(file));
}

// Returns an empty set if nothing is published for the variant or its manifest is missing. Callers
// recognize this by its empty `files` and `objects`.
GameData::Set GameData::Current(const std::string& variant) const {
    const auto key = ReadFile(folder / "references" / variant);
    const auto manifest = key ? ReadFile(folder / "sets" / *key / "manifest.json") : std::nullopt;
    if (!manifest) return {};
    Set set = FromJson<Set>(*manifest);
    // The key is the hash of the manifest, so the manifest can't contain it.
    set.key = *key;
    return set;
}

std::string GameData::HostOf(const std::string& variant) const {
    const Set set = Current(variant);
    const std::string begin = "https://";
    for (const auto& object : set.objects) {
        const std::string document = ReadFile(folder / "sets" / set.key / object.second.filename).value_or("");
        const std::size_t end = document.find("/files/"), start = document.rfind(begin, end);
        if (end != document.npos && start != document.npos)
            return document.substr(start + begin.size(), end - start - begin.size());
    }
    return "";
}

GameData::LoadedFiles GameData::Load(const Set& set) const {
    LoadedFiles files;
    for (const auto& [path, file] : set.files) {
        // A stored file that is missing stops the change with an exception, rather than silently
        // dropping it from the next set.
        std::string bytes = ReadFile(folder / "files" / file.key / NameOf(path)).value();
        // Documents from older builds get their notes here, so that the rest of the code can rely
        // on them. Those that have notes stay as they are.
        if (path == textDocument)
            files[path] = {{"", file.at}, NoteReplacedTexts(bytes, file.ReplacesBuiltIn(PathInContent(path)))};
        else
            files[path] = {file, std::move(bytes)};
    }
    return files;
}

// Returns the own files of each variant whose set must be made again, without those it shares with
// all players. Writes nothing, so that `Preview` can use it too.
std::map<std::string, LoadedFiles> GameData::FilesAfter(const GameDataChange& change) const {
    CheckName(change.variant);
    const Set current = Current(change.variant);
    std::map<std::string, LoadedFiles> after{{change.variant, Load(current)}};
    // Stays valid when other variants are added to the map below.
    LoadedFiles& files = after.begin()->second;

    // Taking back comes before publishing, so one change can do both to the same path. Naming a
    // path twice fails, because it is already gone the second time.
    for (const std::string& path : change.takeBack) {
        // Checks `objects` instead of `files`, because sets of older builds only have the former.
        // They can thus be taken back as a whole, but not by path.
        if (path == "all" && !current.objects.empty()) {
            files.clear();
        } else if (current.files.empty()) {
            throw ArgumentException(fmt::format("Can't take back {}, because nothing is published", path));
        } else if (files.erase(path) == 0) {
            std::vector<std::string_view> published;
            for (const auto& file : current.files) published.push_back(file.first);
            throw ArgumentException(
                fmt::format("Can't take back {}, because it isn't published; {}", path, Suggest(path, published)));
        }
    }
    if (!change.publish.empty())
        for (auto& [path, file] : ReadPublication(change.publish)) Add(files, path, std::move(file));

    // The sets of experiments also contain the files for all players. If a level for all changes,
    // their sets must be made again, or players in an experiment would keep the old level.
    if (change.variant == defaultVariant)
        for (const auto& [other, key] : ReadFolder(folder / "references"))
            if (other != defaultVariant) after[other] = Load(Current(other));
    return after;
}

// Puts a variant's own files on top of those for all players, so its own version wins, except that
// texts are merged. The shared files come from `after` if the change affects them, otherwise from
// what is published now.
LoadedFiles GameData::WithSharedFiles(const LoadedFiles& own, const std::map<std::string, LoadedFiles>& after) const {
    const auto changed = after.find(defaultVariant);
    LoadedFiles all = changed == after.end() ? Load(Current(defaultVariant)) : changed->second;
    for (const auto& [path, file] : own) Add(all, path, file);
    return all;
}

std::map<std::string, Texts> GameData::Preview(const GameDataChange& change) const {
    const std::map<std::string, LoadedFiles> after = FilesAfter(change);
    std::map<std::string, Texts> preview;
    for (const auto& [variant, own] : after)
        for (const auto& [path, file] : WithSharedFiles(own, after))
            if (file.ReplacesBuiltIn(PathInContent(path))) preview[variant][path] = file.bytes;
    return preview;
}

std::vector<std::string> GameData::Apply(const GameDataChange& change, const std::string& host) const {
    const std::map<std::string, LoadedFiles> after = FilesAfter(change);
    // Read the old set and its host before the first `MakeSet`, because that replaces the
    // reference through which they are found.
    const Set current = Current(change.variant);
    const LoadedFiles& published = after.at(change.variant);
    // The empty map makes the first call use the shared files from before the change, while the
    // second one uses those after it.
    std::vector<std::string> changes =
        Compare(current, published, WithSharedFiles(Load(current), {}), WithSharedFiles(published, after));
    const std::string hostBefore = HostOf(change.variant);
    for (const auto& [variant, own] : after) MakeSet(variant, own, WithSharedFiles(own, after), host);
    // Stay silent if there was no host before or there is none now, because then no address has
    // moved.
    if (!hostBefore.empty() && hostBefore != host && !HostOf(change.variant).empty())
        changes.push_back(
            fmt::format("Players now load levels and season passes from {}, not from {}", host, hostBefore));
    return changes;
}

// A kind of bundle. It contains all files of a folder, published and built in, and a document refers to it.
struct GameData::BundleKind {
    const char *folder, *document, *fieldsBegin;
    const char* extraDocument = "";  // a document that is also put into the bundle
    const char* user = "";           // a document that refers to these files, and is useless without them
};

void GameData::MakeSet(const std::string& variant, const LoadedFiles& own, const LoadedFiles& all,
                       const std::string& host) const {
    Draft draft{all, host};
    // Only documents go into the set as files of their own. Levels, stages and the tutorial
    // document end up in bundles, and `AddPass` handles the season pass.
    for (const auto& [path, file] : all)
        if (path.find('/') == path.npos && path != pass && path != tutorialDocument)
            draft.documents[path] = {file.bytes, file};
    // These steps must follow the loop above, because they overwrite documents there with versions
    // that contain the address of the new bundle.
    AddBundle({"levels", "LEVEL_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidLevelAssetBundle", tutorialDocument}, draft);
    AddBundle({"stages", "STAGE_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidStageAssetBundle", "", "LEAGUE_CONFIG.json"},
              draft);
    AddPass(draft);

    // The time is part of the manifest and so of its hash. The same files published at another
    // time therefore give a set with another key.
    Set set{.game = "brisklane", .spec = "1", .version = ToIso(Now()), .variant = variant};
    // Note only the variant's own files here, although the set contains the shared ones too.
    // `Load` reads this list for the next change, and shared files in it would look like the
    // variant's own and hide later versions for all players.
    for (const auto& [path, file] : own) set.files[path] = {file, StoreFile(NameOf(path), file.bytes)};
    // Objects are listed without the file extension, which is how `Document` looks them up.
    for (const auto& [name, document] : draft.documents)
        set.objects[name.substr(0, name.rfind('.'))] = {document.second, name, Sha1(document.first)};
    const std::string manifest = ToJson(set), key = Sha1(manifest);
    // Write the documents and the manifest before the reference. If one of these steps fails, the
    // reference still names the previous set.
    for (const auto& [name, document] : draft.documents) Put(folder / "sets" / key / name, document.first);
    Put(folder / "sets" / key / "manifest.json", manifest);
    Put(folder / "references" / variant, key);  // players get the set from now on
}

void GameData::AddBundle(const BundleKind& kind, Draft& draft) const {
    Texts texts;
    std::map<std::string, Publication> publications;
    for (const auto& [path, file] : draft.files) {
        // A kind without an extra document has an empty name for it, which equals no path.
        if (!path.starts_with(std::string(kind.folder) + "/") && path != kind.extraDocument) continue;
        // Within the bundle, files have their bare names, but their notes are listed by the path
        // in the content.
        texts[NameOf(path)] = file.bytes;
        publications[PathInContent(path)] = file;
    }
    // Without published files, games can use their built-in ones and need no bundle. The exception
    // is a published document that refers to these files, because older releases may lack them.
    if (texts.empty() && !draft.files.contains(kind.user)) return;
    // Older releases may lack some of our own files, but need them to reach the published ones. Date them to 1970, so
    // that they replace no other version.
    for (const auto& [name, text] : ReadFolder(Content::Root() / kind.folder))
        if (texts.emplace(name, text).second) publications[std::string(kind.folder) + "/" + name] = {Sha1(text), 0};
    // Tells for each file in the bundle which built-in version it replaces and since when.
    texts["PUBLICATIONS.json"] = ToJson(publications);
    const std::string bundle = Bundles::Pack(texts), name = std::string(kind.folder) + ".bundle";
    const std::string address = AddressOf(name, StoreFile(name, bundle), draft.host);
    // Starts from the published version of the document if there is one, so its other members
    // survive. It is dated now even if only a level has changed, because its address is new.
    draft.documents[kind.document] = {SetBundle(TextOf(kind.document, draft.files), kind.fieldsBegin, address, bundle),
                                      {Sha1(BuiltInText(kind.document)), Now()}};
}

void GameData::AddPass(Draft& draft) const {
    const auto season = draft.files.find(pass), document = draft.files.find(passDocument);
    // Without a published season pass or document, players keep what is built into their game.
    if (season == draft.files.end() && document == draft.files.end()) return;
    Value::Map fields = ParseObject(TextOf(passDocument, draft.files));
    // There are three cases. A published season pass is used whatever the document names. If the
    // document names no bundle or the built-in one, that one is stored and referred to. If it
    // names another bundle, its address stays as it is.
    const std::string named = BundleIn(fields), packaged = BundleIn(ParseObject(BuiltInText(passDocument)));
    if (season != draft.files.end()) {
        fields.Set(passAddress, AddressOf(passBundle, StoreFile(passBundle, season->second.bytes), draft.host));
    } else if (named.empty() || named == packaged) {  // other builds lack the built-in bundle
        const std::string key = StoreFile(packaged, BuiltInPass());
        fields.Set(passAddress, AddressOf(packaged, key, draft.host));
    }
    // If both are published, the note of the season pass wins over that of the document. Both say
    // which built-in document they replace, so either fits.
    draft.documents[passDocument] = {WriteJson(fields, JsonLayout::Indented),
                                     (season == draft.files.end() ? document : season)->second};
}

// Returns the key under which the bytes are stored. The same bytes and name lead to the same file,
// so an existing one needn't be written again, and sets can share it.
std::string GameData::StoreFile(const std::string& name, const std::string& bytes) const {
    const std::string key = Sha1(bytes);
    const std::filesystem::path file = folder / "files" / key / name;
    if (!std::filesystem::exists(file)) Put(file, bytes);
    return key;
}

// Writes a file that other users of the system can read too. `file` must be within `folder`,
// because the loop below ends at the parent of `folder`.
void GameData::Put(const std::filesystem::path& file, const std::string& bytes) const {
    using enum std::filesystem::perms;
    ReplaceFile(file, bytes);
    permissions(file, group_read | others_read, std::filesystem::perm_options::add);
    // Opens each folder from the file up to and including `folder`. For "files/KEY/NAME" these are
    // KEY, "files" and `folder`. A single closed folder on the way would make the file unreachable
    // for others.
    for (auto place = file.parent_path(); place != folder.parent_path(); place = place.parent_path())
        permissions(place, group_read | group_exec | others_read | others_exec, std::filesystem::perm_options::add);
}

}  // namespace server
