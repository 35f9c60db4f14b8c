/*
 * Collects the texts of the configuration documents and starts their loading. InitConfigManager
 * refills the built-in texts, then LoadGameConfigData passes this manager to
 * LoadedGameConfigurations and lets it load. Downloaded streams must be added before that, because
 * ConfigStringGameData uses each one up and returns the built-in text from then on.
 */
#include "game/config/ConfigManager.h"

#include <boost/describe.hpp>
#include <boost/mp11/algorithm.hpp>
#include <istream>
#include <iterator>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "game/config/LoadedGameConfigurations.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

// The built-in text of these two is used even if a download contains them.
bool IsNeverDownloaded(std::string_view key) { return key == "ASSET_VERSION" || key == "DOWNLOADABLE_ASSETS_CONFIG"; }

std::string ReadWhole(std::istream& stream) {
    std::string text((std::istreambuf_iterator<char>(stream)), std::istreambuf_iterator<char>());
    // A text that consists of the mark alone becomes empty, so it counts as not downloaded.
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
    return text;
}

}  // namespace

void ConfigManager::ClearGameData() { gameData.clear(); }

void ConfigManager::AddGameData(std::string name, std::unique_ptr<std::istream> dataStream) {
    gameData.insert_or_assign(std::move(name), std::move(dataStream));
}

void ConfigManager::InitConfigManager() {
    // `emplace` keeps an existing entry, so without this a second call would leave the old texts
    // in place.
    defaults.clear();
    LoadDefaultData();
}

void ConfigManager::LoadDefaultData() {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eGameConfigurations>>([this](auto document) {
        // The enumerator's name is both the file name and the key. A document without a file is
        // skipped here, and GetDefaultConfig throws when it is requested.
        if (auto text = Content::Text(std::string("configs/") + document.name))
            defaults.emplace(document.name, std::move(*text));
    });
    LoadGameConfigData();
    ConfigLoaded = true;
}

void ConfigManager::LoadGameConfigData() {
    LogInfo("LoadGameConfigData");
    LoadedGameConfigurations::Instance().SetConfigManager(this);
    LoadedGameConfigurations::Instance().LoadConfigs();
}

std::string ConfigManager::ConfigStringGameData(const std::string& key) {
    if (const auto entry = gameData.find(key); entry != gameData.end() && !IsNeverDownloaded(key)) {
        // Takes over the stream before its entry is erased, which would otherwise destroy it.
        const std::unique_ptr<std::istream> stream = std::move(entry->second);
        gameData.erase(entry);
        std::string text = ReadWhole(*stream);
        if (stream->bad()) {
            LogWarning("{} could not be read from gameData", key);
        } else if (!text.empty()) {
            LogInfo("{} loaded from gameData", key);
            return text;
        }
    }
    LogInfo("{} loaded from defaults", key);
    return GetDefaultConfig(key);
}

std::string ConfigManager::ConfigStringData(const std::string& key) const {
    if (configAsset) {
        // An empty text from the bundle is returned as it is. Only a missing value leads to the
        // built-in text.
        if (auto text = configAsset(key)) return std::move(*text);
        LogInfo("ConfigStringData for {} not available in config asset bundle!", key);
    }
    return GetDefaultConfig(key);
}

// The reference points into `defaults`, so it is invalid after the next InitConfigManager.
const std::string& ConfigManager::GetDefaultConfig(const std::string& key) const {
    const auto text = defaults.find(key);
    if (text == defaults.end()) throw ArgumentException("There is no configuration document " + key);
    return text->second;
}

const std::string& ConfigManager::GetDefaultConfig(eGameConfigurations config) const {
    return GetDefaultConfig(boost::describe::enum_to_string(config, ""));
}

}  // namespace brisklane
