/*
 * Fills the shared records from the texts that ConfigManager chooses, and retries with the
 * built-in text when one can't be read. A full load takes the languages first, then the shared
 * documents, then those registered by other modules, and finally raises AllLoaded.
 * SetConfigManager must have been called before, because the manager pointer is used without a
 * test. A levels bundle that arrives later causes just the level tutorial to be parsed again.
 */
#include "game/config/LoadedGameConfigurations.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "game/config/Documents.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

namespace {

// Calls `use` with the document's text. If that throws, calls it again with the built-in text.
template <class Use>
void WithFallback(const ConfigManager& manager, const std::string& key, const std::string& text, Use use) {
    // `use` may run twice, so its second call must be able to replace whatever the first one left
    // behind.
    try {
        use(text);
    } catch (const Exception& error) {
        const std::string& builtIn = manager.GetDefaultConfig(key);
        // The built-in text has just failed, so a second attempt would fail in the same way. The
        // new error names the document.
        if (text == builtIn) throw FormatException("configs/" + key + ": " + error.what());
        LogWarning("Can't read {}, using the built-in version: {}", key, error.what());
        // An error from this call isn't caught here and ends the whole load.
        use(builtIn);
    }
}

class DocumentReader {
public:
    explicit DocumentReader(ConfigManager& manager) : manager(manager) {}

    template <class T>
    ConfigRecord<T> Read() {
        ConfigRecord<T> record;
        const std::string key = documentOf<T>.key;
        // The record is assigned after parsing has succeeded. If both texts fail, the error leaves
        // Read, and the caller's field keeps its old data.
        WithFallback(manager, key, manager.ConfigStringGameData(key),
                     [&](const std::string& text) { record = ConfigRecord(documentOf<T>.Read(text)); });
        return record;
    }

private:
    ConfigManager& manager;
};

}  // namespace

std::vector<DocumentLoader>& DocumentLoader::All() {
    // A local static is created on first use, so global objects in other source files can register
    // themselves whatever the order of their initialization.
    static std::vector<DocumentLoader> all;
    return all;
}

std::multimap<std::string, std::function<void()>>& DocumentCheck::All() {
    // A multimap, so one document can have several checks.
    static std::multimap<std::string, std::function<void()>> all;
    return all;
}

void LoadedGameConfigurations::LoadConfigs() {
    DocumentReader documents(*configManager);

    const std::string languages = documentOf<LanguagesData>.key;
    WithFallback(*configManager, languages, configManager->ConfigStringGameData(languages),
                 [&](const std::string& text) {
                     const std::string& builtIn = configManager->GetDefaultConfig(languages);
                     LanguageManager& manager = LanguageManager::Instance();
                     // Parsing the document again would take 5 ms.
                     const bool isLoaded = text == builtIn && manager.HasOnlyBuiltInTexts();
                     // The downloaded text is parsed before the manager is changed. If it is
                     // unreadable, the error comes before any text has been replaced.
                     LanguagesData data = isLoaded ? *manager.LanguageData() : documentOf<LanguagesData>.Read(text);
                     if (text == builtIn) return manager.SetLangData(std::move(data));
                     // The download may contain only some of the texts, so load the built-in ones first.
                     manager.SetLangData(documentOf<LanguagesData>.Read(builtIn));
                     // Must come after SetLangData, so that the download is added to the built-in
                     // texts.
                     manager.AppendLangData(data);
                 });
    ftueConfig = documents.Read<FTUEScriptData>();
    miscellaneousConfigs = documents.Read<MiscellaneousData>();
    rewardConfig = documents.Read<RewardsData>();
    boosterConfig = documents.Read<BoostersList>();
    storeIAPConfig = documents.Read<StoreIAPData>();
    appUpdateData = documents.Read<AppUpdateData>();
    assetBundleConfig = documents.Read<AssetBundleInfoData>();
    LoadLevelTutorial();
    appAnnouncementData = documents.Read<AppAnnouncementData>();
    stageAssetBundleConfig = documents.Read<StageAssetBundleInfoData>();
    // These come after the shared documents, so a registered reader can rely on the records above
    // being loaded.
    for (const DocumentLoader& document : DocumentLoader::All())
        WithFallback(*configManager, document.key, configManager->ConfigStringGameData(document.key), document.read);
    // During the first load, subscribers still see configsLoaded as false.
    AllLoaded();
    configsLoaded = true;
}

void LoadedGameConfigurations::SetAssetBundle(ConfigManager::TextAssets bundle) {
    // Also done for an empty bundle, so that the manager doesn't keep the previous one.
    configManager->SetAssetBundle(bundle);
    if (!bundle) return;
    // Needs the manager to have the new bundle already, because the tutorial script may be in it.
    LoadLevelTutorial();
    LocalDataManager::Instance().LoadLevelAssets(std::move(bundle));
}

void LoadedGameConfigurations::SetStageAssetBundle(ConfigManager::TextAssets bundle) {
    LocalDataManager::Instance().LoadStageAssets(std::move(bundle));
}

void LoadedGameConfigurations::LoadLevelTutorial() {
    const std::string key = documentOf<APFTUEScriptData>.key;
    WithFallback(*configManager, key, configManager->ConfigStringData(key), [this](const std::string& text) {
        apFtueConfig = ConfigRecord(documentOf<APFTUEScriptData>.Read(text));
    });
}

}  // namespace brisklane
