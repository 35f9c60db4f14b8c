#include "game_data/DefaultPylonBuilder.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/data/DataFolder.h"
#include "foundation/Settings.h"
#include "foundation/storage/EncryptedFileStorage.h"
#include "game_data/DefaultPylonSettings.h"
#include "game_data/sets/EncryptedAssetsReader.h"

namespace brisklane {
namespace {

std::unique_ptr<IAssetReader> PackagedGamedata(const DefaultPylonSettings& settings, const AssetReader& package) {
    auto reader = std::make_unique<AssetReader>(package.ScopeTo("gamedata"));
    if (!settings.EncryptStreamingAssets) return reader;
    return std::make_unique<EncryptedAssetsReader>(std::move(reader));
}

std::unique_ptr<IStorage> ObjectStorage(const DefaultPylonSettings& settings, const Log& log, const std::string& root) {
    if (!settings.UseEncryption) return FileStorageFactory(log, root).Create({"gamedata/objects"});
    return EncryptedFileStorageFactory(log, Paths::Join({root, "enc"})).Create({"gamedata/objects"});
}

}  // namespace

std::shared_ptr<DefaultPylonService> DefaultPylonBuilder::FromLoadSettings(Log log,
                                                                           std::shared_ptr<IHttpRequester> requester) {
    const DefaultPylonSettings& settings = *Settings::Fetch<DefaultPylonSettings>();
    const auto downloader = std::make_shared<const HttpDownloader>(log, std::move(requester));
    const std::string root = Paths::Join({DataFolder::Root().string(), settings.PersistantPath});
    FileStorageFactory storages(log, root);
    const AssetReader package(settings.BuiltinPath);

    DefaultClientManifestManager manifests(log, storages.Create({"client/manifest"}),
                                           std::make_unique<AssetReader>(package.ScopeTo("client")), downloader,
                                           settings.HostnameManifests);
    DefaultGamedataManager::Places places{
        StoredGamedataReadWriter(storages.Create({"gamedata/manifest"}), ObjectStorage(settings, log, root)),
        StreamingAssetsGamedataReader(log, PackagedGamedata(settings, package)),
        RemoteGamedataReader(downloader, settings.HostnameGamedata)};
    DefaultGamedataManager gamedata(log,
                                    ReferenceGamedataResolver(log, downloader, settings.HostnameGamedataReferences),
                                    std::move(places), AnalyticsWrapper::PostGameData);
    return std::make_shared<DefaultPylonService>(
        log, settings.MakeClientIdentifier(), std::move(manifests), std::move(gamedata),
        DefaultStateManager(log, storages.Create({"configuration"})), settings.MakeForcedGamedataIdentifier());
}

}  // namespace brisklane
