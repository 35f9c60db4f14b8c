/*
 * Turns the baked configuration documents into a package with two manifests that build on each
 * other: the first lists the hash of each document, the second contains the hash of the first. It
 * reads its settings, the documents and BuildDetails.json from the output folder, so it has to run
 * after BakeBuildFacts and whatever else writes them.
 */
#include "bake/GameDataBaker.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

#include "bake/Output.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Suggest.h"
#include "engine/device/Device.h"

namespace {

namespace files = std::filesystem;
using Json = nlohmann::ordered_json;

// Leave out the tutorial of the levels, because it comes with their bundle.
bool IsGameData(const files::path& document) {
    return document.extension() == ".json" && document.stem() != "APFTUE_SCRIPT_CONFIG";
}

// Returns a required text of the settings. A value of another type throws with its location. If
// the name is missing, or the settings aren't a map at all, this throws too.
std::string ReadText(const engine::JsonSource& settings, const std::string& name) {
    const auto* members = settings.value.As<engine::Value::Map>();
    if (const engine::Value* found = members ? members->Find(name) : nullptr) {
        if (const auto* text = found->As<std::string>()) return *text;
        throw std::runtime_error(settings.Locate(name + ": expected a text"));
    }
    // Before reporting a missing name, look for a member that resembles it. The wanted name is the
    // only choice given to Suggest, so unrelated members don't produce a "did you mean" and are
    // passed over.
    if (members)
        for (const auto& [other, value] : *members)
            if (const std::string hint = engine::Suggest(other, {name}); hint.starts_with("did you mean"))
                throw std::runtime_error(settings.Locate(other + ": the game doesn't read this; " + hint));
    throw std::runtime_error(settings.Locate("the document is incomplete: add " + name));
}

}  // namespace

void BakeGameData(const files::path& output) {
    const files::path settingsFile = "settings/quvo.pylon.default.json";
    const engine::JsonSource settings(settingsFile, ReadWholeFile(output / settingsFile));
    const std::string game = ReadText(settings, "Game"), secret = ReadText(settings, "Secret");
    const std::string version = engine::DeviceFacts().AppVersion;
    const files::path package = output / "pylon";

    std::vector<files::path> documents;
    for (const auto& file : files::directory_iterator(output / "configs"))
        if (IsGameData(file.path())) documents.push_back(file.path());
    // The directory iterator has no fixed order, and the ordered JSON keeps the order of
    // insertion. Without sorting, the same documents could give a manifest with other bytes and
    // another hash.
    std::ranges::sort(documents);

    Json objects;
    for (const files::path& document : documents) {
        const std::string name = document.filename().string();
        const std::string text = ReadWholeFile(document);
        // Only the name on disk is in lower case. The manifest keeps the original spelling:
        // A_CONFIG.json is saved as a_config.json but listed as A_CONFIG.json.
        WriteIfChanged(package / "gamedata" / boost::algorithm::to_lower_copy(name), text);
        // The document only replaces itself, so games of other releases keep their own one.
        const std::string key = engine::Sha1(text);
        objects[document.stem().string()] = {{"filename", name}, {"key", key}, {"replaces", key}};
    }
    // Kept as a text because the client manifest needs the hash of exactly the bytes that are
    // saved here.
    const std::string manifest = Json{{"game", game}, {"spec", "1"}, {"version", version}, {"objects", objects}}.dump();
    WriteIfChanged(package / "gamedata/manifest.json", manifest);
    const Json build = Json::parse(ReadWholeFile(output / "GeneratedBuildResources/BuildDetails.json"));
    // Links this package to the build through the identifier that BakeBuildFacts saved.
    const Json contents{{"buildIdentifier", build["BuildIdentifier"]}, {"contentTag", version}};
    WriteIfChanged(package / "client/manifest.json", Json{{"game", game},
                                                          {"secret", secret},
                                                          {"version", version},
                                                          {"platform", "android"},
                                                          {"lifecycle", "production"},
                                                          {"gamedata", engine::Sha1(manifest)},
                                                          {"addressables", Json::array({contents})}}
                                                         .dump());
}
