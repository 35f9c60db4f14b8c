/*
 * Assembles a `DefaultPylonService` from its settings. `FromLoadSettings` only fills in the
 * arguments for `FromSettings`, which does the work: it picks one root folder, creates the
 * storages below it, connects the packaged and remote readers, and moves the finished managers
 * into the service. `sources` decides whether manifests and game data may come from the server,
 * and `storage` decides where files go and whether they are kept at all.
 */
#include "game_data/DefaultPylonBuilder.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Guid.h"
#include "engine/data/DataFolder.h"
#include "foundation/Settings.h"
#include "foundation/storage/EncryptedFileStorage.h"
#include "foundation/storage/NullStorage.h"
#include "game_data/sets/EncryptedAssetsReader.h"

namespace brisklane {
namespace {

// Limits the reader to the gamedata folder of the package. For encrypted content, a second reader
// wraps the first one and takes ownership of it.
std::unique_ptr<IAssetReader> PackagedGamedata(const DefaultPylonSettings& settings, const AssetReader& package) {
    auto reader = std::make_unique<AssetReader>(package.ScopeTo("gamedata"));
    if (!settings.EncryptStreamingAssets) return reader;
    return std::make_unique<EncryptedAssetsReader>(std::move(reader));
}

// With an empty `base`, `Persistent` gives the data folder plus the path from the settings,
// `Ephemeral` the temporary folder plus a new GUID, and `None` the data folder plus a new GUID. A
// given `base` replaces only the first part. Except for `Persistent`, each call returns a
// different folder.
std::string RootOf(const DefaultPylonSettings& settings, std::string base, GamedataStorage storage) {
    if (base.empty())
        base = storage == GamedataStorage::Ephemeral ? std::filesystem::temp_directory_path().string()
                                                     : DataFolder::Root().string();
    return Paths::Join({base, storage == GamedataStorage::Persistent ? settings.PersistantPath : NewGuid()});
}

// Creates the storages below one root, so that the rules for `None` and for encryption are in one
// place.
class Folders {
public:
    Folders(const DefaultPylonSettings& settings, const Log& log, std::string root, GamedataStorage storage)
        : log(log), root(std::move(root)), isKept(storage != GamedataStorage::None), encrypts(settings.UseEncryption) {}

    std::unique_ptr<IStorage> Plain(const std::string& folder) const {
        // Callers get a storage object even for `None`, so they need no special case.
        if (!isKept) return std::make_unique<NullStorage>();
        return FileStorageFactory(log, root).Create({folder});
    }
    // Encrypted objects have their own root, "enc". Changing the setting therefore never mixes
    // plain and encrypted files in one folder.
    std::unique_ptr<IStorage> Objects() const {
        if (!isKept || !encrypts) return Plain("gamedata/objects");
        return EncryptedFileStorageFactory(log, Paths::Join({root, "enc"})).Create({"gamedata/objects"});
    }
    // Also stores files if `GamedataStorage` is `None`.
    std::unique_ptr<IStorage> Configuration() const { return FileStorageFactory(log, root).Create({"configuration"}); }

private:
    const Log log;
    const std::string root;
    const bool isKept, encrypts;
};

}  // namespace

std::shared_ptr<DefaultPylonService> DefaultPylonBuilder::FromLoadSettings(Log log,
                                                                           std::shared_ptr<IHttpRequester> requester) {
    // The fetched settings live until the end of this statement, which is long enough because
    // `FromSettings` uses the pointer only during the call.
    return FromSettings(Settings::Fetch<DefaultPylonSettings>().get(), std::move(log), std::move(requester), {},
                        GamedataSources::All, GamedataStorage::Persistent);
}

std::shared_ptr<DefaultPylonService> DefaultPylonBuilder::FromSettings(const DefaultPylonSettings* given, Log log,
                                                                       std::shared_ptr<IHttpRequester> requester,
                                                                       std::string baseDataPath,
                                                                       GamedataSources sources,
                                                                       GamedataStorage storage) {
    // Must come before the pointer is dereferenced below. Both checks run before any folder or
    // storage is chosen.
    if (!given) throw ArgumentException("settings: DefaultPylonSettings cannot be null");
    if (!requester) throw ArgumentException("requester: IHttpRequester cannot be null");
    const DefaultPylonSettings& settings = *given;
    // Shared by the manifest manager, the remote reader and the reference resolver.
    const auto downloader = std::make_shared<const HttpDownloader>(log, std::move(requester));
    const bool isOnline = sources != GamedataSources::StreamingAssets;
    // `RootOf` may create a new GUID, so it is called only once. A second call would spread the
    // files of one service over two folders.
    const Folders folders(settings, log, RootOf(settings, std::move(baseDataPath), storage), storage);
    const AssetReader package(settings.BuiltinPath);

    // Passing no downloader makes `Pull` return the packaged manifest, so the update steps also
    // work offline.
    DefaultClientManifestManager manifests(log, folders.Plain("client/manifest"),
                                           std::make_unique<AssetReader>(package.ScopeTo("client")),
                                           isOnline ? downloader : nullptr, settings.HostnameManifests);
    DefaultGamedataManager::Readers readers{
        StoredGamedataReadWriter(folders.Plain("gamedata/manifest"), folders.Objects()),
        StreamingAssetsGamedataReader(log, PackagedGamedata(settings, package)), std::nullopt};
    // Without this reader, the game data comes only from the storage and the package.
    if (isOnline) readers.remote.emplace(downloader, settings.HostnameGamedata);
    DefaultGamedataManager gamedata(log,
                                    ReferenceGamedataResolver(log, downloader, settings.HostnameGamedataReferences),
                                    std::move(readers), AnalyticsWrapper::PostGameData);
    // The managers are moved, as the manifest manager owns its storages and can't be copied. They
    // must not be used after this.
    return std::make_shared<DefaultPylonService>(log, settings.MakeClientIdentifier(), std::move(manifests),
                                                 std::move(gamedata), DefaultStateManager(log, folders.Configuration()),
                                                 settings.MakeForcedGamedataIdentifier());
}

}  // namespace brisklane
