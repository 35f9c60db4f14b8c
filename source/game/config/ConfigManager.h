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

// Where the text of each configuration document comes from: downloaded game data, the levels bundle, or the
// documents that the game ships with.
class ConfigManager : public engine::Singleton<ConfigManager> {
public:
    // The text of a bundle's asset by its name; none when it has no such asset.
    using TextAssets = std::function<std::optional<std::string>(std::string_view name)>;

    // A hand-over of downloaded game data: clear, add each document, then InitConfigManager the first time and
    // LoadGameConfigData from then on. A stream is read once, by the next load.
    void ClearGameData();
    void AddGameData(std::string name, std::unique_ptr<std::istream> dataStream);
    void InitConfigManager();
    void LoadDefaultData();
    void LoadGameConfigData();

    // Downloaded text first; from the bundle first. Both end at the built-in text.
    std::string ConfigStringGameData(const std::string& key);
    std::string ConfigStringData(const std::string& key) const;
    // Throws ArgumentException for a document that the game does not ship with.
    const std::string& GetDefaultConfig(const std::string& key) const;
    const std::string& GetDefaultConfig(eGameConfigurations config) const;

    // Parses nothing anew; empty for none.
    void SetAssetBundle(TextAssets bundle) { configAsset = std::move(bundle); }

    bool ConfigLoaded = false;  // the first full load has ended

private:
    std::map<std::string, std::string> defaults;
    std::map<std::string, std::unique_ptr<std::istream>> gameData;
    TextAssets configAsset;
};

}  // namespace brisklane
