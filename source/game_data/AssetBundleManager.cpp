#include "game_data/AssetBundleManager.h"

#include <charconv>
#include <fmt/core.h>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Publication.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {
namespace {

// A kind of bundle: its texts for the log, and a function that passes a bundle to the game. Passing an empty bundle
// removes the previous one.
struct Kind {
    const char* operation;
    const char* missing;
    const char* loader;
    const char* loaded;
    void (*handOver)(const WeakRef<Bundle>& bundle);
};

// Returns a function that reads texts by name. If the bundle has a list of publications, it only replaces the files in
// this list, and only in builds for which they were published. Otherwise it replaces the whole folder.
ConfigManager::TextAssets TextsOf(const WeakRef<Bundle>& bundle, const std::string& folder) {
    if (!bundle) return {};
    const std::optional<std::string> list = bundle->Text("PUBLICATIONS");
    if (!list) return [bundle](std::string_view name) { return bundle->Text(name); };
    auto publications = FromJson<std::map<std::string, Publication>>(*list);
    return [bundle, folder, publications = std::move(publications)](std::string_view name) {
        for (const std::string& path : {folder + std::string(name) + ".txt", fmt::format("configs/{}.json", name)})
            if (const auto published = publications.find(path);
                published != publications.end() && published->second.ReplacesBuiltIn(path))
                return bundle->Text(name);
        return Content::Text(folder + std::string(name));
    };
}

void HandOverLevels(const WeakRef<Bundle>& bundle) {
    // Without a bundle, use the built-in levels again, with their own number of levels and their tutorials.
    const ConfigManager::TextAssets noTexts = [](std::string_view) { return std::optional<std::string>(); };
    LoadedGameConfigurations::Instance().SetAssetBundle(bundle ? TextsOf(bundle, "levels/") : noTexts);
    if (!bundle) LocalDataManager::Instance().LoadLevelAssets({});
}

void HandOverStages(const WeakRef<Bundle>& bundle) {
    LoadedGameConfigurations::Instance().SetStageAssetBundle(TextsOf(bundle, "stages/"));
}

void HandOverBattlePass(const WeakRef<Bundle>& bundle) {
    if (!bundle) return;
    const std::optional<std::string> texts = bundle->Text("BATLLE_PASS_LANG");
    if (!texts) throw Exception("The bundle has no BATLLE_PASS_LANG.");
    LanguageManager::Instance().AppendLangData(FromJson<LanguagesData>(*texts));
}

constexpr Kind levelKind{"LoadLevelAssetBundle", "url/crc/version missing", "LoadConfigBundleData",
                         "Levels AssetBundle Loaded", HandOverLevels};
constexpr Kind stageKind{"LoadStageAssetBundle", "url/crc/version missing", "LoadStageAssetBundleCor",
                         "Stages AssetBundle Loaded", HandOverStages};
constexpr Kind battlePassKind{"LoadBattlePassAssetBundle", "url missing", "LoadBattlePassAssetBundleCor",
                              "BattlePass AssetBundle Loaded", HandOverBattlePass};

std::uint32_t ToNumber(const std::string& text) {
    std::uint32_t number = 0;
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || stop != end) throw FormatException("Expected a whole number, not \"" + text + "\".");
    return number;
}

// `place` is never destroyed, so the coroutine can keep a reference to it.
Task<> Load(const Kind& kind, AssetBundleManager::Place& place, std::string url, std::string checksumText,
            std::string versionText) {
    const int number = ++place.loads;
    if (url.empty() || checksumText.empty() || versionText.empty()) {
        LogInfo("{} {}", kind.operation, kind.missing);
        co_return;
    }
    const char* step = kind.operation;
    try {
        const std::uint32_t checksum = ToNumber(checksumText);
        const std::uint32_t version = ToNumber(versionText);
        Bundles::Unload(place.bundle);
        kind.handOver({});

        step = kind.loader;
        LogInfo("{} {} {} {}", step, checksum, version, url);
        const WeakRef<Bundle> bundle = AWAIT(Bundles::Load(url, version, checksum));
        if (number != place.loads) {
            Bundles::Unload(bundle);
            co_return;
        }
        place.bundle = bundle;
        LogInfo("{} {}", kind.loaded, ToText(true));

        step = kind.operation;
        kind.handOver(bundle);
    } catch (const std::exception& error) {
        LogError("{} {}", step, error.what());
    }
}

}  // namespace

// Loading new documents replaces all texts, so add those of the season pass again.
AssetBundleManager::AssetBundleManager() {
    LoadedGameConfigurations::Instance().AllLoaded.Add([this] { HandOverBattlePass(battlePass.bundle); });
}

Task<> AssetBundleManager::LoadLevelAssetBundle() {
    const auto& info = LoadedGameConfigurations::Instance().assetBundleConfig;
    return Load(levelKind, levels, info->AndroidLevelAssetBundleURL, info->AndroidLevelAssetBundleCRC,
                info->AndroidLevelAssetBundleVersion);
}

Task<> AssetBundleManager::LoadStageAssetBundle() {
    const auto& info = LoadedGameConfigurations::Instance().stageAssetBundleConfig;
    return Load(stageKind, stages, info->AndroidStageAssetBundleURL, info->AndroidStageAssetBundleCRC,
                info->AndroidStageAssetBundleVersion);
}

Task<> AssetBundleManager::LoadBattlePassAssetBundle(std::string url) {
    // The address changes with the content, so the checksum and the version don't matter.
    return Load(battlePassKind, battlePass, std::move(url), "0", "2");
}

}  // namespace brisklane
