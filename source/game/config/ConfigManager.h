#pragma once

#include <functional>
#include <iosfwd>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"
#include "game/config/GameConfigurations.h"

namespace brisklane {

// Provides the text of each configuration document from one of three sources: downloaded game data, the levels bundle,
// or the built-in documents.
class ConfigManager : public engine::Singleton<ConfigManager> {
public:
    using TextAssets = std::function<std::optional<std::string>(std::string_view name)>;

    // To apply downloaded game data, call `ClearGameData`, then `AddGameData` for each document. Then call
    // `InitConfigManager` the first time, and `LoadGameConfigData` after that. Each stream is read only once, by the
    // next load.
    void ClearGameData();
    void AddGameData(std::string name, std::unique_ptr<std::istream> dataStream);
    void InitConfigManager();
    void LoadDefaultData();
    void LoadGameConfigData();

    // Both return the built-in text if there is no other. `ConfigStringGameData` looks in the downloaded data first,
    // `ConfigStringData` in the levels bundle.
    std::string ConfigStringGameData(const std::string& key);
    std::string ConfigStringData(const std::string& key) const;
    // Throws ArgumentException if the game has no such built-in document.
    const std::string& GetDefaultConfig(const std::string& key) const;
    const std::string& GetDefaultConfig(eGameConfigurations config) const;

    // Doesn't parse any document again. Pass an empty function to remove the bundle.
    void SetAssetBundle(TextAssets bundle) { configAsset = std::move(bundle); }

    bool ConfigLoaded = false;

private:
    std::map<std::string, std::string> defaults;
    std::map<std::string, std::unique_ptr<std::istream>> gameData;
    TextAssets configAsset;
};

}  // namespace brisklane
