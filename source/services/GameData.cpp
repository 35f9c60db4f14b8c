/*
 * Publishes changed game data and serves it to clients, all from one folder on disk. There
 * `files/KEY` holds single files under the hash of their bytes, `sets/KEY` holds finished
 * documents with a manifest, and `references/VARIANT` holds the key of the set that counts for a
 * variant. Publish and TakeBack work out a variant's new list of files and hand it to Replace,
 * which has MakeSet write a set and switch the reference last. The routes follow the chain the
 * other way, from reference to set to files. Where nothing is published, readers fall back to the
 * data built into the game.
 */
#include "services/GameData.h"

#include <boost/algorithm/string/case_conv.hpp>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Bundles.h"
#include "engine/data/Files.h"
#include "engine/scene/Markup.h"
#include "services/frame/Time.h"

namespace services {

namespace {

using Texts = std::map<std::string, std::string>;
using Files = GameData::Files;

constexpr Reason noName{404, "no file has such a name"};
constexpr Reason noFile{404, "no such file"};
constexpr Reason noBundle{404, "no such bundle"};
constexpr Reason otherGame{403, "another game, or a wrong secret"};
constexpr Reason noVariant{404, "nothing is published for this variant"};

// What a path of the web may name in our folder.
void CheckName(const std::string& name) {
    // The parameter is an unsigned char because std::isalnum is undefined for negative values,
    // which a plain char can have for bytes above 127.
    const auto isFine = [](unsigned char letter) {
        return std::isalnum(letter) || letter == '.' || letter == '_' || letter == '-';
    };
    // A slash is not among the allowed letters, so a name stays a single step of a path, and the
    // ban on a leading dot keeps out `..` as well as hidden files.
    if (name.empty() || name[0] == '.' || !std::all_of(name.begin(), name.end(), isFine)) throw Refusal(noName);
}

Answer Send(const std::filesystem::path& file) {
    const std::optional<std::string> bytes = ReadFile(file);
    if (!bytes) throw Refusal(noFile);
    const std::string type = file.extension() == ".json"  ? "application/json"
                             : file.extension() == ".png" ? "image/png"
                                                          : "application/octet-stream";
    return WebAnswer{.body = *bytes, .type = type};
}

// What the game was built with: the manifest of its client, which names the set that is packaged.
Value::Map PackagedClient() {
    const auto text = Content::Read("pylon/client/manifest.json");
    if (!text) throw Exception("The game is packaged without game data");
    return ParseObject(*text);
}

// Maps file names to contents, without going into subfolders. A missing folder gives an empty map,
// which callers take as "nothing there". Notes in `.md` files and hidden files are left out, so
// they are neither published nor packed.
Texts ReadFolder(const std::filesystem::path& folder) {
    Texts texts;
    if (!std::filesystem::is_directory(folder)) return texts;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string name = entry.path().filename();
        if (entry.is_regular_file() && entry.path().extension() != ".md" && !name.starts_with('.'))
            texts[name] = ReadFile(entry.path()).value();
    }
    return texts;
}

constexpr const char* lessons = "APFTUE_SCRIPT_CONFIG.json";  // travel with the levels
constexpr const char* passDocument = "CORVANE_PASS_CONFIG.json";
// The field of the pass document that holds the address of the season's bundle.
constexpr const char* passAddress = "DefaultAndroidAssetURL";
// Both the subfolder that Publish looks for and the key under which the packed season stands among
// a variant's files. It is no document, so loops over documents have to pass it by.
constexpr const char* pass = "season_pass";
constexpr const char* passBundle = "season_pass.bundle";
constexpr const char* everybody = "default";  // the variant of who takes part in no experiment

// Of this document the texts that change are enough.
constexpr const char* textDocument = "LANGUAGES_CONFIG.json";
struct TextOfId {
    std::string text_id, text_val;
};
// Reflection sees just the members listed in these macros, so a new field must be added to its
// list too.
BOOST_DESCRIBE_STRUCT(TextOfId, (), (text_id, text_val))
struct TextTable {
    std::string language;
    std::vector<TextOfId> keys;
};
BOOST_DESCRIBE_STRUCT(TextTable, (), (language, keys))
struct TextTables {
    std::vector<TextTable> languages;
};
BOOST_DESCRIBE_STRUCT(TextTables, (), (languages))

// The path of a published file in the game's content.
std::string PathInContent(const std::string& path) { return path.find('/') == path.npos ? "configs/" + path : path; }

// A file that the build doesn't have gives an empty text instead of an error. Publications store
// the hash of this result, which is how Compare later tells new files from changed ones.
std::string Built(const std::string& path) { return Content::Read(PathInContent(path)).value_or(""); }

// The name of the bundle to which a season pass's document points.
std::string BundleIn(const Value::Map& document) {
    const std::string address = Fields(document).TextOr(passAddress, "");
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole text counts as the
    // name. An address ending in `/files/KEY/a.bundle` gives `a.bundle`.
    return address.substr(address.rfind('/') + 1);
}

std::string AddressOf(const std::string& name, const std::string& key, const std::string& host) {
    return "https://" + host + "/files/" + key + "/" + name;
}

// The game's documents name bundles by three texts.
std::string Point(const std::string& document, const std::string& fieldsBegin, const std::string& address,
                  const std::string& bundle) {
    Value::Map fields = ParseObject(document);
    fields.Set(fieldsBegin + "URL", address);
    fields.Set(fieldsBegin + "CRC", std::to_string(Bundles::Checksum(bundle)));
    fields.Set(fieldsBegin + "Version", "1");  // each content has an address of its own
    return WriteJson(fields, JsonLayout::Indented);
}

// Stops Publish at a broken document before any reference has changed. The name goes in front of
// the message because a folder can hold many documents.
void CheckDocument(const std::string& name, const std::string& text) {
    try {
        ParseObject(text);
    } catch (const JsonError& error) {
        throw JsonError(name + ": " + error.what());
    }
}

using TextsById = std::map<std::string, std::string>;
std::map<std::string, TextsById> ReadTexts(const std::string& document) {
    std::map<std::string, TextsById> languages;
    for (const TextTable& table : FromJson<TextTables>(document).languages)
        for (const TextOfId& text : table.keys) languages[table.language][text.text_id] = text.text_val;
    return languages;
}

// The first document's texts and those of the second, which count where both have one.
std::string JoinTexts(const std::string& first, const std::string& second) {
    std::map<std::string, TextsById> languages = ReadTexts(second);
    // map::merge moves over only the ids that the target lacks, which is why the second document
    // is loaded first. With a=1, b=2 in the first and b=3 in the second, the result is a=1, b=3.
    for (auto& [language, texts] : ReadTexts(first)) languages[language].merge(texts);
    TextTables joined;
    for (const auto& [language, texts] : languages) {
        TextTable& table = joined.languages.emplace_back(TextTable{language, {}});
        for (const auto& [id, text] : texts) table.keys.push_back({id, text});
    }
    return ToJson(joined, JsonLayout::Indented);
}

// The document's texts as this build has them.
std::string AsBuilt(const std::string& document) {
    // Looking up an unknown language with [] adds an empty table, so nothing is found there and
    // the document's text stays. Ids that the build lacks keep their texts in the same way.
    std::map<std::string, TextsById> built = ReadTexts(Built(textDocument));
    TextTables own = FromJson<TextTables>(document);
    for (TextTable& table : own.languages)
        for (TextOfId& text : table.keys)
            if (const auto found = built[table.language].find(text.text_id); found != built[table.language].end())
                text.text_val = found->second;
    return ToJson(own);
}

// What players notice of it.
std::vector<std::string> Compare(const Files& before, const Files& after) {
    std::vector<std::string> changes;
    for (const auto& [path, file] : after) {
        const auto old = before.find(path);
        // The time of publication is not compared, so publishing the same bytes again over the
        // same built-in file is no change.
        if (old != before.end() && old->second.key == file.key && old->second.replaces == file.replaces) continue;
        // A path is new only if it was neither published before nor part of the build. The first
        // publication of a document that the build already has is reported as changed.
        changes.push_back(path + (old == before.end() && file.replaces == Sha1("") ? ": new" : ": changed"));
    }
    for (const auto& [path, file] : before)
        if (!after.contains(path)) changes.push_back(path + ": back to as the game was built");
    return changes;
}

}  // namespace

// The parts of a request are the path's capitalised placeholders in order, counted from 0: in the
// second route, GAME is part 0 and VARIANT is part 4. Most handlers capture `this`, so this object
// must outlive their use by the router. Parts that become file names go through CheckName first.
void GameData::AddRoutes(Router& router) const {
    router.AddOpen("GET /v1.0/GAME/VERSION/PLATFORM/SECRET/manifest.json",
                   {"Which set of game data counts for this build: `gamedata` is the content of `references/default`.",
                    {otherGame, noName}},
                   [this](const Request& request) { return ClientManifest(request, everybody); });
    router.AddOpen(
        "GET /v1.0/GAME/VERSION/PLATFORM/SECRET/VARIANT/manifest.json",
        {"The same for players of an experiment: the content of `references/VARIANT`.", {otherGame, noName, noVariant}},
        [this](const Request& request) { return ClientManifest(request, request.parts[4]); });
    router.AddOpen("GET /v1.0/GAME/KEY/FILE", {"A file of the set: `sets/KEY/FILE`.", {noName, noFile}},
                   [this](const Request& request) {
                       for (const std::string& part : request.parts) CheckName(part);
                       return SetFile(request.parts[1], request.parts[2]);
                   });
    router.AddOpen("GET /v1.0/GAME/REFERENCE", {"A reference by its name: `references/REFERENCE`.", {noName, noFile}},
                   [this](const Request& request) {
                       CheckName(request.parts[1]);
                       return Send(folder / "references" / request.parts[1]);
                   });
    router.AddOpen("GET /files/KEY/FILE", {"What documents of the set name: `files/KEY/FILE`.", {noName, noFile}},
                   [this](const Request& request) {
                       for (const std::string& part : request.parts) CheckName(part);
                       return Send(folder / "files" / request.parts[0] / request.parts[1]);
                   });
    router.AddOpen("GET /packaged/VERSION/FILE", {"A bundle that the game was built with.", {noName, noBundle}},
                   [](const Request& request) -> Answer {
                       CheckName(request.parts[1]);
                       const auto packaged = Content::Locate("bundles/" + request.parts[1]);
                       if (!packaged) throw Refusal(noBundle);
                       // The bundle is packed anew for each request from its folder in the
                       // content. The version in the path is not looked at.
                       return WebAnswer{.body = Bundles::Pack(ReadFolder(*packaged)),
                                        .type = "application/octet-stream"};
                   });
}

Answer GameData::ClientManifest(const Request& request, const std::string& variant) const {
    Value::Map manifest = PackagedClient();
    const Fields packaged(manifest);
    // The answer starts as the packaged manifest, so a client must name the same game and secret
    // as the build on this side. Version and platform are not compared but handed back as they
    // came.
    if (request.parts[0] != packaged.Text("game") || request.parts[3] != packaged.Text("secret"))
        throw Refusal(otherGame);
    CheckName(variant);
    const auto key = ReadFile(folder / "references" / variant);
    // Everybody's variant may lack a reference, and then the packaged set counts. For an
    // experiment there is no such fallback.
    if (!key && variant != everybody) throw Refusal(noVariant);
    manifest.Set("version", request.parts[1]);
    manifest.Set("platform", request.parts[2]);
    manifest.Set("gamedata", key.value_or(packaged.Text("gamedata")));
    return manifest;
}

Answer GameData::SetFile(const std::string& set, const std::string& name) const {
    // The packaged set lies in the content rather than under `sets`, with file names in lower
    // case, so the requested name is lowered for it alone.
    if (set == Fields(PackagedClient()).Text("gamedata"))
        return Send(Content::Root() / "pylon/gamedata" / boost::algorithm::to_lower_copy(name));
    return Send(folder / "sets" / set / name);
}

// Looks only at everybody's set, never at an experiment's. A published text that doesn't parse is
// logged and the built-in one is used, but an error in the built-in document reaches the caller.
Value::Map GameData::Document(const std::string& name) const {
    const std::string file = name + ".json";
    const Set set = Current(everybody);
    const auto published = set.objects.find(name);
    if (published != set.objects.end() && published->second.Counts("configs/" + file)) {
        try {
            return ParseObject(ReadFile(folder / "sets" / set.key / file).value_or(""));
        } catch (const JsonError& error) {
            LogWarning("{} gives way to the built-in document: {}", name, error.what());
        }
    }
    return ParseObject(Built(file));
}

// Collects published documents by name without `.json`; built-in ones are not filled in.
// Everybody's come first, so that the variant's own replace them. Paths with a slash, such as
// levels, are left out.
Texts GameData::Documents(const std::string& variant) const {
    Texts texts;
    for (const std::string& whose : {std::string(everybody), variant})
        for (const auto& [path, file] : Current(whose).files)
            if (path.ends_with(".json") && path.find('/') == path.npos && file.Counts(PathInContent(path)))
                texts[path.substr(0, path.rfind('.'))] = ReadFile(folder / "files" / file.key / path).value_or("");
    return texts;
}

// Follows the reference to a set and reads its manifest; if either is missing, the result is an
// empty set. The key is filled in afterwards because it is the hash of the manifest, which
// therefore can't contain it.
GameData::Set GameData::Current(const std::string& variant) const {
    const auto key = ReadFile(folder / "references" / variant);
    const auto manifest = key ? ReadFile(folder / "sets" / *key / "manifest.json") : std::nullopt;
    if (!manifest) return {};
    Set set = FromJson<Set>(*manifest);
    set.key = *key;
    return set;
}

std::vector<std::string> GameData::Publish(const std::filesystem::path& from, const std::string& variant,
                                           const std::string& host) const {
    if (!std::filesystem::is_directory(from)) throw ArgumentException("There is no folder " + from.string());
    // Starting from what is already published means that files absent from the folder stay as they
    // are. Only TakeBack removes them.
    Files files = Current(variant).files;
    for (const std::string within : {"", "levels/", "stages/"}) {
        for (auto& [name, text] : ReadFolder(from / within)) {
            if (within.empty() && !name.ends_with(".json")) continue;
            if (within.empty()) CheckDocument(name, text);
            if (name == textDocument) {
                const auto old = files.find(name);
                // Texts add up over several publications, so a folder needs only the ones that
                // change. If the earlier document no longer counts for this build, its texts first
                // take the build's wording, and then the new ones go on top.
                std::string known = old == files.end() ? "{}" : Read(name, old->second);
                if (old != files.end() && !old->second.Counts(PathInContent(name))) known = AsBuilt(known);
                text = JoinTexts(known, text);
            }
            // Remembers which built-in content this file replaces, by its hash, and where its
            // bytes are kept. Keep writes the bytes now, but players don't get them until Replace
            // has switched the reference.
            files[within + name] = {{Sha1(Built(within + name)), Now()}, Keep(name, text)};
        }
    }
    // The season's files become one bundle. It is recorded as replacing the pass document, since
    // that document's address is what leads to it.
    if (const Texts whole = ReadFolder(from / pass); !whole.empty())
        files[pass] = {{Sha1(Built(passDocument)), Now()}, Keep(passBundle, Bundles::Pack(whole))};
    return Replace(variant, files, host);
}

std::vector<std::string> GameData::TakeBack(const std::string& path, const std::string& variant,
                                            const std::string& host) const {
    Files files = Current(variant).files;
    std::vector<std::string_view> published;
    // These views point into the keys of `files`. They are used only if nothing was erased, so
    // they are still valid then.
    for (const auto& file : files) published.push_back(file.first);
    if (std::erase_if(files, [&](const auto& file) { return path == "all" || file.first == path; }) == 0)
        throw ArgumentException(fmt::format("Nothing is published as {}; {}", path, Suggest(path, published)));
    return Replace(variant, files, host);
}

std::vector<std::string> GameData::Replace(const std::string& variant, const Files& files,
                                           const std::string& host) const {
    CheckName(variant);
    // Has to come before MakeSet, which changes what Current returns.
    const std::vector<std::string> changes = Compare(Current(variant).files, files);
    // Players of an experiment get what everybody gets, and over it what is their variant's own.
    const Files everybodys = variant == everybody ? files : Current(everybody).files;
    MakeSet(variant, files, everybodys, host);
    if (variant != everybody) return changes;
    // An experiment's set contains everybody's files too, so a change for everybody means building
    // each experiment's set again from its own files.
    for (const auto& [other, key] : ReadFolder(folder / "references"))
        if (other != everybody) MakeSet(other, Current(other).files, everybodys, host);
    return changes;
}

// A folder whose texts players get in one bundle; a document points to it.
struct GameData::BundleKind {
    // `folder` selects files by the start of their paths, `document` is the one that points to the
    // bundle, and `fieldsBegin` is completed by Point, for example to
    // `AndroidLevelAssetBundleURL`.
    const char *folder, *document, *fieldsBegin;
    const char* besides = "";  // a document that travels along
};

// Lays the variant's own files over `files`, which are everybody's. Other files replace their
// namesakes, but the text document is joined, so an experiment that changes one text keeps
// everybody's other texts.
void GameData::MakeSet(const std::string& variant, const Files& own, Files files, const std::string& host) const {
    for (auto [path, file] : own) {
        if (path == textDocument && files.contains(path))
            file.key = Keep(path, JoinTexts(Read(path, files[path]), Read(path, file)));
        files[path] = file;
    }
    Draft draft{std::move(files), host};
    for (const auto& [path, file] : draft.files)
        if (path.find('/') == path.npos && path != pass && path != lessons)
            draft.documents[path] = {TextOf(path, draft), file};
    // These steps must follow the loop above, because they overwrite the entries of documents that
    // it has stored as published, now with addresses filled in.
    AddBundle({"levels", "LEVEL_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidLevelAssetBundle", lessons}, draft);
    AddBundle({"stages", "STAGE_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidStageAssetBundle"}, draft);
    AddPass(draft);

    // The manifest records only the variant's own files, not the merged ones. Otherwise Current
    // would later take everybody's files for the variant's, and they would stay after being taken
    // back for everybody.
    Set set{.game = "brisklane", .spec = "1", .version = ToIso(Now()), .variant = variant, .files = own};
    for (const auto& [name, document] : draft.documents)
        set.objects[name.substr(0, name.rfind('.'))] = {document.second, name, Sha1(document.first)};
    const std::string manifest = ToJson(set), key = Sha1(manifest);
    // The reference is written last, so until then clients are led to the former set, and a
    // failure on the way leaves that one in force.
    for (const auto& [name, document] : draft.documents) Put(folder / "sets" / key / name, document.first);
    Put(folder / "sets" / key / "manifest.json", manifest);
    Put(folder / "references" / variant, key);  // from here on it counts
}

// Files are kept under their bare name, so `levels/` or `stages/` is cut off. This doesn't work
// for the season pass, whose bundle is kept under another name than its path. A file that is gone
// makes value() throw.
std::string GameData::Read(const std::string& path, const File& file) const {
    return ReadFile(folder / "files" / file.key / path.substr(path.rfind('/') + 1)).value();
}

std::string GameData::TextOf(const std::string& path, const Draft& draft) const {
    const auto file = draft.files.find(path);
    return file == draft.files.end() ? Built(path) : Read(path, file->second);
}

void GameData::AddBundle(const BundleKind& kind, Draft& draft) const {
    Texts texts;
    std::map<std::string, Publication> publications;
    for (const auto& [path, file] : draft.files) {
        if (!path.starts_with(std::string(kind.folder) + "/") && path != kind.besides) continue;
        // Inside the bundle files have no folder, while PUBLICATIONS.json lists them by their path
        // in the content, such as `configs/` and the name for the lessons.
        texts[path.substr(path.rfind('/') + 1)] = TextOf(path, draft);
        publications[PathInContent(path)] = file;
    }
    // Without published files of this kind the document is not touched and goes on pointing where
    // it did.
    if (texts.empty()) return;
    texts["PUBLICATIONS.json"] = ToJson(publications);
    const std::string bundle = Bundles::Pack(texts), name = std::string(kind.folder) + ".bundle";
    const std::string address = AddressOf(name, Keep(name, bundle), draft.host);
    draft.documents[kind.document] = {Point(TextOf(kind.document, draft), kind.fieldsBegin, address, bundle),
                                      {Sha1(Built(kind.document)), Now()}};
}

// A published season takes precedence over any address in the document. Without one, a document
// that names no bundle or the packaged one gets a copy of the packaged bundle under `files`; a
// document that names another bundle keeps its address.
void GameData::AddPass(Draft& draft) const {
    const auto season = draft.files.find(pass), document = draft.files.find(passDocument);
    if (season == draft.files.end() && document == draft.files.end()) return;
    Value::Map fields = ParseObject(TextOf(passDocument, draft));
    const std::string named = BundleIn(fields), packaged = BundleIn(ParseObject(Built(passDocument)));
    if (season != draft.files.end()) {
        fields.Set(passAddress, AddressOf(passBundle, season->second.key, draft.host));
    } else if (named.empty() || named == packaged) {  // other builds don't have it
        const std::string key = Keep(packaged, Bundles::Pack(ReadFolder(Content::Root() / "bundles" / packaged)));
        fields.Set(passAddress, AddressOf(packaged, key, draft.host));
    }
    draft.documents[passDocument] = {WriteJson(fields, JsonLayout::Indented),
                                     (season == draft.files.end() ? document : season)->second};
}

// The key depends on the bytes alone, so keeping the same file twice gives the same path, and
// changed bytes never replace a file that an older set refers to.
std::string GameData::Keep(const std::string& name, const std::string& bytes) const {
    const std::string key = Sha1(bytes);
    Put(folder / "files" / key / name, bytes);
    return key;
}

// Other users of the system get the right to read the file and to enter each folder above it, up
// to and including `folder`. The file must lie below `folder`, since the loop ends only on
// reaching the parent of `folder`.
void GameData::Put(const std::filesystem::path& file, const std::string& bytes) const {
    using enum std::filesystem::perms;
    ReplaceFile(file, bytes);
    permissions(file, group_read | others_read, std::filesystem::perm_options::add);
    for (auto place = file.parent_path(); place != folder.parent_path(); place = place.parent_path())
        permissions(place, group_read | group_exec | others_read | others_exec, std::filesystem::perm_options::add);
}

}  // namespace services
