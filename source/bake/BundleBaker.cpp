/*
 * Packs each folder of content/bundles into a folder whose name depends on its contents. Convert
 * collects the finished files in memory, Write hashes and saves them, and BakeBundles then deletes
 * the bundles whose names didn't come up in this run. For the season pass, the new name also goes
 * into a configuration document.
 */
#include "bake/BundleBaker.h"

#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <string>

#include "bake/ImageBaker.h"
#include "bake/Output.h"
#include "bake/TextBaker.h"
#include "engine/core/Digest.h"
#include "engine/core/SourceFiles.h"

namespace {

namespace files = std::filesystem;
using Json = nlohmann::ordered_json;

constexpr const char* addressOfBundles = "https://files.brisklane.example/packaged/1/";

// Images are drawn into a folder outside the bundle, which survives between runs, so DrawImage can
// skip those whose SVG file didn't change. The map sorts by file name, which makes the hash in
// Write independent of the order of the folder.
std::map<std::string, std::string> Convert(const files::path& folder, const files::path& images) {
    files::create_directories(images);
    std::map<std::string, std::string> bundle;
    for (const auto& entry : engine::SourceFiles(folder)) {
        files::path name = entry.path().filename();
        if (name.extension() == ".svg") {
            name.replace_extension(".png");
            DrawImage(entry, images / name);
            bundle[name.string()] = ReadWholeFile(images / name);
        } else if (name.extension() == ".json") {
            bundle[name.string()] = MergeTexts({entry.path()});
        } else if (name.extension() != ".md") {
            bundle[name.string()] = ReadValidFile(entry);
        }
    }
    return bundle;
}

// Returns the name of the bundle.
std::string Write(const std::string& name, const std::map<std::string, std::string>& bundle,
                  const files::path& output) {
    std::string everything;
    // File names are part of the hash, so renaming a file also gives the bundle a new name.
    for (const auto& [file, bytes] : bundle) everything += file + '\n' + bytes + '\n';
    const std::string full = name + "_" + engine::Sha1(everything).substr(0, 12);
    for (const auto& [file, bytes] : bundle) WriteIfChanged(output / full / file, bytes);
    return full;
}

}  // namespace

void BakeBundles(const files::path& content, const files::path& output) {
    const files::path baked = output / "bundles";
    std::set<std::string> kept;
    files::create_directories(baked);
    for (const auto& folder : engine::SourceFiles(content / "bundles")) {
        if (!folder.is_directory()) continue;
        const std::string name = folder.path().filename().string();
        const std::string full = Write(name, Convert(folder, output / "cache/bundles" / name), baked);
        kept.insert(full);
        if (name != "season_pass") continue;
        const files::path document = "configs/CORVANE_PASS_CONFIG.json";
        Json config = Json::parse(ReadValidFile(content / document));
        config["DefaultAndroidAssetURL"] = addressOfBundles + full;
        WriteIfChanged(output / document, config.dump(2));
    }
    // Collected first and removed afterwards, because deleting folders while iterating over their
    // parent may or may not affect the iteration.
    std::set<files::path> stale;
    for (const auto& folder : files::directory_iterator(baked))
        if (!kept.contains(folder.path().filename().string())) stale.insert(folder);
    for (const files::path& folder : stale) files::remove_all(folder);
}
