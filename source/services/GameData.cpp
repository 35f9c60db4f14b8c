#include "services/GameData.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <fmt/format.h>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Bundles.h"
#include "engine/data/Files.h"
#include "services/frame/Time.h"

namespace services {
namespace {

using Files = std::map<std::string, std::string>;
// Keeps a file, and answers the address that it has from now on.
using Keeper = std::function<std::string(const std::string& name, const std::string& bytes)>;

// What a path of the web may name in our folder.
void CheckName(const std::string& name) {
    const auto isFine = [](unsigned char letter) {
        return std::isalnum(letter) || letter == '.' || letter == '_' || letter == '-';
    };
    if (name.empty() || name[0] == '.' || !std::all_of(name.begin(), name.end(), isFine))
        throw Refusal(404, "no such name");
}

Answer Send(const std::filesystem::path& file) {
    const std::optional<std::string> bytes = ReadFile(file);
    if (!bytes) throw Refusal(404, "no such file");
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

// Takes the files of a folder over those that are there already.
void Overlay(Files& files, const std::filesystem::path& folder) {
    if (!std::filesystem::is_directory(folder)) return;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_regular_file() && entry.path().extension() != ".md")
            files[entry.path().filename().string()] = ReadFile(entry.path()).value();
}

// The game's documents name bundles by three texts.
void Point(std::string& document, const std::string& fieldsBegin, const std::string& address,
           const std::string& bundle) {
    Value::Map fields = ParseObject(document);
    fields.Set(fieldsBegin + "URL", address);
    fields.Set(fieldsBegin + "CRC", std::to_string(Bundles::Checksum(bundle)));
    fields.Set(fieldsBegin + "Version", "1");  // each content has an address of its own
    document = WriteJson(fields, JsonLayout::Indented);
}

constexpr const char* passDocument = "CORVANE_PASS_CONFIG.json";
constexpr const char* passAddress = "DefaultAndroidAssetURL";

// The name of the bundle to which a season pass's document points.
std::string BundleOf(const std::string& document) {
    const std::string address = Fields(ParseObject(document)).TextOr(passAddress, "");
    return address.substr(address.rfind('/') + 1);
}

// The season pass of the folder, or else the one that the game ships with: games of other builds don't have it. Those
// of this build know it by its name, and find it among their own files.
void PublishSeasonPass(const std::filesystem::path& folder, std::string& document, const Keeper& keep) {
    const std::string packaged = BundleOf(Content::Read(fmt::format("configs/{}", passDocument)).value());
    const bool isOwn = std::filesystem::is_directory(folder);
    if (const std::string named = BundleOf(document); !isOwn && !named.empty() && named != packaged) return;
    Files files;
    Overlay(files, isOwn ? folder : Content::Root() / "bundles" / packaged);
    Value::Map fields = ParseObject(document);
    fields.Set(passAddress, keep(isOwn ? "season_pass.bundle" : packaged, Bundles::Pack(files)));
    document = WriteJson(fields, JsonLayout::Indented);
}

}  // namespace

void GameData::AddRoutes(Router& router) const {
    router.AddOpen("GET /v1.0/{}/{}/{}/{}/manifest.json",
                   [this](const Request& request) { return ClientManifest(request, "default"); });
    router.AddOpen("GET /v1.0/{}/{}/{}/{}/{}/manifest.json",
                   [this](const Request& request) { return ClientManifest(request, request.parts[4]); });
    router.AddOpen("GET /v1.0/{}/{}/{}", [this](const Request& request) {
        for (const std::string& part : request.parts) CheckName(part);
        return File(request.parts[1], request.parts[2]);
    });
    router.AddOpen("GET /v1.0/{}/{}", [this](const Request& request) {
        CheckName(request.parts[1]);
        return Send(folder / "references" / request.parts[1]);
    });
    router.AddOpen("GET /files/{}/{}", [this](const Request& request) {
        for (const std::string& part : request.parts) CheckName(part);
        return Send(folder / "files" / request.parts[0] / request.parts[1]);
    });
    router.AddOpen("GET /packaged/{}/{}", [](const Request& request) -> Answer {
        CheckName(request.parts[1]);
        Files files;
        if (const auto packaged = Content::Locate("bundles/" + request.parts[1])) Overlay(files, *packaged);
        if (files.empty()) throw Refusal(404, "no such bundle");
        return WebAnswer{.body = Bundles::Pack(files), .type = "application/octet-stream"};
    });
}

Answer GameData::ClientManifest(const Request& request, const std::string& variant) const {
    Value::Map manifest = PackagedClient();
    const Fields packaged(manifest);
    if (request.parts[0] != packaged.Text("game") || request.parts[3] != packaged.Text("secret"))
        throw Refusal(403, "not for you");
    CheckName(variant);
    const auto key = ReadFile(folder / "references" / variant);
    if (!key && variant != "default") throw Refusal(404, "nothing is published for this variant");
    manifest.Set("version", request.parts[1]);
    manifest.Set("platform", request.parts[2]);
    manifest.Set("gamedata", key.value_or(packaged.Text("gamedata")));
    return manifest;
}

Answer GameData::File(const std::string& set, const std::string& name) const {
    if (set == Fields(PackagedClient()).Text("gamedata"))
        return Send(Content::Root() / "pylon/gamedata" / boost::algorithm::to_lower_copy(name));
    return Send(folder / "sets" / set / name);
}

Value::Map GameData::Document(const std::string& name) const {
    const auto key = ReadFile(folder / "references/default");
    const auto published = key ? ReadFile(folder / "sets" / *key / (name + ".json")) : std::nullopt;
    try {
        if (published) return ParseObject(*published);
    } catch (const JsonError& error) {
        LogWarning("{} gives way to the built-in document: {}", name, error.what());
    }
    const auto builtIn = Content::Read("configs/" + name + ".json");
    if (!builtIn) throw Exception("The game data lacks " + name);
    return ParseObject(*builtIn);
}

std::string GameData::Publish(const std::filesystem::path& from, const std::string& variant,
                              const std::string& host) const {
    if (!std::filesystem::is_directory(from)) throw ArgumentException("There is no folder " + from.string());
    CheckName(variant);
    const Keeper keep = [&](const std::string& name, const std::string& bytes) {
        const std::string key = Sha1(bytes);
        ReplaceFile(folder / "files" / key / name, bytes);
        return "https://" + host + "/files/" + key + "/" + name;
    };
    Files documents;
    Overlay(documents, Content::Root() / "configs");
    Overlay(documents, from);

    const std::string script = "APFTUE_SCRIPT_CONFIG.json";  // travels with the levels
    for (const auto& [name, document, begin] :
         {std::tuple("levels", "LEVEL_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidLevelAssetBundle"),
          std::tuple("stages", "STAGE_ASSET_BUNDLE_INFO_CONFIG.json", "AndroidStageAssetBundle")}) {
        const bool isLevels = std::string_view(name) == "levels";
        if (!std::filesystem::is_directory(from / name) && !(isLevels && std::filesystem::exists(from / script)))
            continue;
        Files texts;
        Overlay(texts, Content::Root() / name);
        Overlay(texts, from / name);
        if (isLevels) texts[script] = documents[script];
        const std::string bundle = Bundles::Pack(texts);
        Point(documents[document], begin, keep(std::string(name) + ".bundle", bundle), bundle);
    }
    PublishSeasonPass(from / "season_pass", documents[passDocument], keep);
    documents.erase(script);
    std::erase_if(documents, [](const auto& document) { return !document.first.ends_with(".json"); });

    Value::Map objects;
    for (const auto& [name, text] : documents) {
        try {
            ParseObject(text);
        } catch (const JsonError& error) {
            throw JsonError(name + ": " + error.what());
        }
        objects.Set(name.substr(0, name.size() - 5), Value::Map{{"filename", name}, {"key", Sha1(text)}});
    }
    const std::string manifest = WriteJson(Value::Map{
        {"game", "brisklane"}, {"spec", "1"}, {"version", ToIso(Now())}, {"variant", variant}, {"objects", objects}});
    const std::string key = Sha1(manifest);
    for (const auto& [name, text] : documents) ReplaceFile(folder / "sets" / key / name, text);
    ReplaceFile(folder / "sets" / key / "manifest.json", manifest);
    ReplaceFile(folder / "references" / variant, key);  // from here on it counts
    return key;
}

}  // namespace services
